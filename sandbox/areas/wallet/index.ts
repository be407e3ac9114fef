import { checkCode } from '../../core/codes'
import type { Handlers } from '../../core/handlers'
import { ledger, balanceOf, yuan } from '../../core/money'
import { refuse } from '../../core/refuse'

const income = (user: number, since: number, before = 0) =>
  yuan(
    ledger
      .filter(line => line.user === user && line.currency === 'promotion' && line.amount > 0 && line.at >= since)
      .reduce((sum, line) => sum + line.amount, before),
  )
const midnight = () => new Date().setHours(0, 0, 0, 0)
const firstOfMonth = () => new Date(new Date().setDate(1)).setHours(0, 0, 0, 0)

export const wallet = {
  'user_money/home': (_, { user }) => ({
    balance: yuan(balanceOf(user, 'balance')),
    promotion: yuan(balanceOf(user, 'promotion')),
    promotion_freeze_income_amount: '0.00',
    promotion_today_income_amount: income(user.id, midnight()),
    promotion_month_income_amount: income(user.id, firstOfMonth()),
    total_income_amount: income(user.id, 0, user.newcomer ? 0 : 1286040),
    today_income_amount: income(user.id, midnight()),
    month_income_amount: income(user.id, firstOfMonth()),
    cheng_coin: String(balanceOf(user, 'coin') / 100),
    balance_cate_list: [],
  }),
  'user_money/withdrawMoney': (_, { user }) => ({ is_set_paypwd: user.payPassword ? 1 : 0 }),
  'user_money/getUserMoneyInfo': (_, { user }) => ({ money_integral: balanceOf(user, 'points') }),
  'user/resetpaypwd': ({ password, captcha }, { user }) => {
    checkCode(user.mobile || user.email, 'resetpaypwd', captcha)
    if (!/^\d{6}$/.test(password)) refuse('支付密码为6位数字')
    user.payPassword = password
    return null
  },
} satisfies Partial<Handlers>
