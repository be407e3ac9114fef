/*
 * Serves the red packet promotion, in which orders from friends fill a packet that can be paid out
 * to the balance. Asking for the amount of some goods hands a signed-in visitor a first packet;
 * the other views of a packet and the withdrawal take their figures from packetOf, which works
 * them out anew. The handlers therefore write just two kinds of rows here, first packets and
 * withdrawals, and the sums follow from them.
 */
import type { PacketGoods } from '@/areas/promotion/redPacket/api'
import { pageOf, type Handlers } from '../../../core/handlers'
import { changeBalance, yuan } from '../../../core/money'
import { picture } from '../../../core/people'
import { refuse } from '../../../core/refuse'
import { newestFirst, sumOfAmounts } from '../../../core/rows'
import { dateOf, dateTime } from '../../../core/time'
import { liveOf } from '../../live/link/links'
import { goods } from '../../mall/goods'
import { participant } from '../crowd'
import { holdersOf, packetOf, requirePacketGoods, takenBy } from './amounts'
import {
  packetWithdrawals,
  redPacketGoods,
  redPackets,
  threshold,
  withdrawalLimit,
  type RedPacketGoods,
} from './packets'

/** More than ten, so that a ticker reaches the row at which it asks for more. */
const tickerPageSize = 15

const rules = `<ol><li>领取红包后，把活动分享给微信好友。</li><li>好友每下单一件，红包金额随之增加，好友付款后到账。</li><li>红包满${yuan(threshold)}元即可提现到能量余额。</li><li>好友退款的，对应的金额会从红包中扣除。</li></ol>`

export function packetGoodsView({ id }: RedPacketGoods, origin: string): PacketGoods {
  const { title, pictures } = goods.get(id)!
  return { g_id: id, g_name: title, goods_details: { gd_main_figure: picture(pictures[0]!, origin) } }
}

/**
 * Builds the handlers for paid and unpaid friend orders, which differ just in the list they read
 * and the words before the count.
 */
const friendLines =
  (list: 'paid' | 'unpaid', intro: string): Handlers['goods_redbag_hl/hasAmountIndex'] =>
  ({ goods_id, page }, { visitor, origin }) => {
    // Without a visitor the user is undefined, which matches no row and yields an empty page.
    const rows = packetOf(visitor?.id, requirePacketGoods(goods_id))[list].map(({ friend, count, amount }) => ({
      user: participant(friend, origin),
      intro: `${intro}${count}件`,
      amount: yuan(amount),
    }))
    return pageOf(rows, page, tickerPageSize)
  }

const isToday = ({ at }: { at: number }) => dateOf(at) === dateOf(Date.now())

export const redPacketActions = {
  'goods_redbag_hl/goodsAmount': ({ goods_id }, { visitor }) => {
    const offered = requirePacketGoods(goods_id)
    // Has to be worked out before the row is added, since holdersOf reads the same table. A
    // repeated call finds the visitor there and grants nothing more. A visitor who is not signed
    // in gets is_first 0 and no row.
    const isFirst = visitor && !holdersOf(offered).includes(visitor.id)
    if (isFirst) redPackets.add({ user: visitor.id, goods: offered.id, amount: offered.firstPacket })
    return { rhl_price: yuan(offered.price), is_first: isFirst ? 1 : 0, amount: yuan(offered.firstPacket) }
  },
  'goods/redbagHlIndex': ({ page, keyword }, { origin }) => {
    const rows = redPacketGoods.all.map(offered => ({
      ...packetGoodsView(offered, origin),
      g_price: yuan(offered.price),
      live_status: !!liveOf({ id: offered.anchor }),
    }))
    // An empty or blank keyword keeps all goods, as every string includes the empty one.
    return pageOf(
      rows.filter(({ g_name }) => g_name.includes(keyword.trim())),
      page,
    )
  },
  'goods_redbag_hl/joinIndex': ({ page }, { visitor, origin }) =>
    pageOf(
      takenBy(visitor?.id).map(taken => {
        const { withdrawable, missing } = packetOf(visitor?.id, taken)
        return { ...packetGoodsView(taken, origin), can_amount: yuan(withdrawable), diff_amount: yuan(missing) }
      }),
      page,
    ),
  'goods_redbag_hl/home': ({ goods_id }, { visitor }) => {
    const { collected, unpaid, missing, withdrawable } = packetOf(visitor?.id, requirePacketGoods(goods_id))
    // today_receive adds up today's withdrawals across users and goods, while has_amount,
    // plan_amount, diff_amount and can_amount belong to this visitor's packet for these goods.
    return {
      today_receive: yuan(sumOfAmounts(packetWithdrawals.filter(isToday))),
      withdraw_base: yuan(threshold),
      withdraw_limit: yuan(withdrawalLimit),
      has_amount: yuan(collected),
      plan_amount: yuan(sumOfAmounts(unpaid)),
      diff_amount: yuan(missing),
      can_amount: yuan(withdrawable),
      withdraw_desc: `提现到能量余额，单次最多${yuan(withdrawalLimit)}元`,
      activity_rule: rules,
    }
  },
  'goods_redbag_hl/withdrawCarouselIndex': ({ goods_id }, { origin }) => {
    const { id } = requirePacketGoods(goods_id)
    return newestFirst(packetWithdrawals.filter(row => row.goods === id)).map(({ user, amount, at }) => ({
      user: participant(user, origin),
      amount: yuan(amount),
      created_at: dateTime(at),
      intro: '红包已到账',
    }))
  },
  'goods_redbag_hl/hasAmountIndex': friendLines('paid', '已购买'),
  'goods_redbag_hl/planAmountIndex': friendLines('unpaid', '待付款'),
  'goods_redbag_hl/withdraw': ({ goods_id }, { user }) => {
    const taken = requirePacketGoods(goods_id)
    // Zero, as for a packet below the threshold, is refused. A packet above the limit pays out the
    // limit, and the rest stays in it.
    const amount = packetOf(user.id, taken).withdrawable || refuse('暂无可提现金额')
    // This row is what empties the packet, as packetOf subtracts it from then on. Without it the
    // same amount could be withdrawn again.
    packetWithdrawals.add({ user: user.id, goods: taken.id, amount, at: Date.now() })
    changeBalance(user, 'balance', amount, '红包壕礼提现')
    return null
  },
} satisfies Partial<Handlers>
