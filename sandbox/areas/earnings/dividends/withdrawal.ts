import { pageOf, type Handlers } from '../../../core/handlers'
import { changeBalance, yuan } from '../../../core/money'
import { refuse } from '../../../core/refuse'
import { dateTime } from '../../../core/time'
import { dividendWithdrawals, holdingsOf, leftIn, obstacle, piecesOf, salesIn } from './holdings'

export const dividendWithdrawal = {
  'dividend_stat/withdrawIndex': ({ page, keyword }, { user }) => {
    const rows = holdingsOf(user)
      .filter(({ name }) => name.includes(keyword))
      .map(held => {
        const reason = obstacle(user, held)
        return {
          sid: held.id,
          goods_name: held.name,
          dividend_amount: yuan(leftIn(user, held)),
          total_count: piecesOf(salesIn(user, [held])),
          can_withdraw: reason ? 0 : 1,
          withdraw_desc: reason ?? '',
        }
      })
    return pageOf(rows, page)
  },
  'dividend_stat/withdraw': ({ sid }, { user }) => {
    const held = holdingsOf(user).find(({ id }) => String(id) === sid) ?? refuse('参股记录不存在')
    const reason = obstacle(user, held)
    if (reason) refuse(reason)
    const cents = leftIn(user, held)
    changeBalance(user, 'balance', cents, '分红提取')
    dividendWithdrawals.add({ product: held.id, cents, at: Date.now() })
    return null
  },
  'dividend_stat/withdrawLog': ({ page }, { user }) => {
    const rows = dividendWithdrawals.all.toReversed().flatMap(({ product, cents, at }) => {
      const held = holdingsOf(user).find(({ id }) => id === product)
      return held ? [{ goods_name: held.name, created_at: dateTime(at), value_text: `+${yuan(cents)}` }] : []
    })
    return pageOf(rows, page)
  },
} satisfies Partial<Handlers>
