/*
 * Answers the statistics pages of red packets from two sides. The anchor of some goods sees how
 * many users hold a packet and what their friends' orders earn him; a user sees his own friends,
 * orders and withdrawals. Each figure is derived on request from the packet of one user for one
 * goods, so nothing here has to be kept up to date. Amounts stay in cents until they are formatted
 * for the answer.
 */
import { pageOf, type Handlers } from '../../../core/handlers'
import { yuan } from '../../../core/money'
import { refuse } from '../../../core/refuse'
import { sum, sumOfAmounts } from '../../../core/rows'
import { dateTime } from '../../../core/time'
import { participant } from '../crowd'
import { packetGoodsView } from '../redPacket/actions'
import { holdersOf, packetOf, requirePacketGoods, takenBy } from '../redPacket/amounts'
import { redPacketGoods, type RedPacketGoods } from '../redPacket/packets'

/** What the anchor earns from the paid orders of these users' friends. */
const anchorEarnings = (goods: RedPacketGoods, users: number[]) =>
  sum(
    users.flatMap(user => packetOf(user, goods).paid),
    ({ count }) => count * goods.anchorReward,
  )

export const redPacketStatistics = {
  'goods_redbag_hl_stat/anchorGoodsIndex': ({ page }, { user, origin }) =>
    pageOf(
      redPacketGoods
        .filter(({ anchor }) => anchor === user.id)
        .map(goods => ({
          ...packetGoodsView(goods, origin),
          total_user_count: holdersOf(goods).length,
          total_anchor_earn: yuan(anchorEarnings(goods, holdersOf(goods))),
        })),
      page,
    ),
  'goods_redbag_hl_stat/userGoodsIndex': ({ page }, { user, origin }) =>
    pageOf(
      takenBy(user.id).map(goods => {
        // Friends are counted by person over paid and unpaid orders together: one who paid once
        // and has two orders open counts as 1.
        const { paid, unpaid, withdrawals } = packetOf(user.id, goods)
        return {
          ...packetGoodsView(goods, origin),
          total_user_count: new Set([...paid, ...unpaid].map(({ friend }) => friend)).size,
          withdraw_amount: yuan(sumOfAmounts(withdrawals)),
        }
      }),
      page,
    ),
  'goods_redbag_hl_stat/anchorUserIndex': ({ goods_id, page }, { user, origin }) => {
    const goods = requirePacketGoods(goods_id)
    // Other users' amounts follow, so the goods' own anchor is the one user let through.
    if (goods.anchor !== user.id) refuse('您不是该商品的主播')
    // Earnings are computed for one holder at a time with the function that also gives the goods'
    // total, so these rows add up to it. At 80 cents a piece, paid orders of 1 and 2 pieces give
    // 240 cents.
    const rows = holdersOf(goods).map(holder => {
      const { withdrawable, withdrawals } = packetOf(holder, goods)
      return {
        user: participant(holder, origin),
        amount: yuan(withdrawable),
        withdraw_amount: yuan(sumOfAmounts(withdrawals)),
        anchor_earn: yuan(anchorEarnings(goods, [holder])),
      }
    })
    return pageOf(rows, page)
  },
  'goods_redbag_hl_stat/userOrderndex': ({ goods_id, status, page }, { user, origin }) => {
    const { paid, unpaid } = packetOf(user.id, requirePacketGoods(goods_id))
    // The status arrives as text. '1' selects the paid orders, and anything else, a missing status
    // included, lists the unpaid ones.
    const rows = (status === '1' ? paid : unpaid).map(({ friend, at, count, isPaid, amount }) => ({
      user: participant(friend, origin),
      order_created_at: dateTime(at),
      goods_count: count,
      goods_unit: '件',
      order_status_text: isPaid ? '已付款' : '待付款',
      earn_settle: yuan(amount),
    }))
    return pageOf(rows, page)
  },
  'goods_redbag_hl_stat/userWithdrawIndex': ({ goods_id, page }, { user }) =>
    pageOf(
      packetOf(user.id, requirePacketGoods(goods_id)).withdrawals.map(({ amount, at }) => ({
        intro: '提现到能量余额',
        created_at: dateTime(at),
        amount: yuan(amount),
      })),
      page,
    ),
} satisfies Partial<Handlers>
