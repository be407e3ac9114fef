/*
 * Gathers the wallet's request handlers into one object and adds those for recharging, the payment
 * password and the points. A recharge takes two steps: the request opens a bill, and the balance
 * grows when the hook in `whenPaid` runs for it. Loading the module also registers the statistics
 * pictures and that hook.
 */
import { checkCode } from '../../core/codes'
import type { Handlers } from '../../core/handlers'
import { balanceOf, changeBalance, openBill, whenPaid } from '../../core/money'
import { people } from '../../core/people'
import { refuse } from '../../core/refuse'
import { emojiPictures } from '../../services/cdn'
import { commissionActions } from './commission'
import { logActions } from './logs'
import { typedAmount, withdrawalActions } from './withdrawals'

for (const [index, emoji] of ['money-bag', 'office-building', 'high-voltage', 'people-hugging'].entries())
  emojiPictures.set(`zozive_daz/static/statistics/nav${index + 1}.png`, `${emoji}?bare`)

// The log finds recharges by exactly this wording, 能量充值.
whenPaid.recharge = (_, { user, amount, by }) =>
  changeBalance(people.get(user)!, 'balance', amount, '能量充值', {
    facts: { 支付方式: by === 'alipay' ? '支付宝' : '微信支付' },
  })

export const wallet = {
  ...commissionActions,
  ...logActions,
  ...withdrawalActions,
  'user_money/recharge': ({ amount, payment_type }, { user }) => {
    const cents = typedAmount(amount)
    // The limit is in cents: 50000 yuan still pass, and one cent more is refused.
    if (cents > 5_000_000) refuse('单笔充值不能超过50000元')
    return openBill(user, cents, 'recharge', '', payment_type === 'alipay' ? 'alipay' : 'wxpay')
  },
  'user_money/withdrawMoney': (_, { user }) => ({ is_set_paypwd: user.payPassword ? 1 : 0 }),
  'user_money/getUserMoneyInfo': (_, { user }) => ({ money_integral: balanceOf(user, 'points') }),
  'user/resetpaypwd': ({ password, captcha }, { user }) => {
    checkCode(user.mobile || user.email, 'resetpaypwd', captcha)
    // The password is tested as text, so leading zeros count: 012345 fits.
    if (!/^\d{6}$/.test(password)) refuse('支付密码为6位数字')
    user.payPassword = password
    return null
  },
} satisfies Partial<Handlers>
