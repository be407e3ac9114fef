import type { Preview, PreviewRequest } from '@/areas/order/api'
import { sum } from '../../core/rows'
import { couponActions, couponsFor, discountOf, isUnused, useCoupon } from './coupons'
import { findItem, stockOf } from '../agent/warehouse/stock'
import { removeFromCart } from '../mall/cart'
import { isDeliveredTo, parcelFreight } from '../mall/freight'
import { goods, skuName, skuOf, type Goods, type Sku } from '../mall/goods'
import { isOnSale } from '../mall/listing'
import { takeStock } from '../mall/stock'
import { redPacketGoods } from '../promotion/redPacket/packets'
import { shops } from '../mall/shops'
import type { Context, Handlers, Texts } from '../../core/handlers'
import { table } from '../../core/tables'
import { picture, type Person } from '../../core/people'
import { balanceOf, yuan } from '../../core/money'
import { refuse } from '../../core/refuse'
import { regionPath } from '../../core/regions'
import { isChosenGift } from '../promotion/membership/gifts'
import { isMember } from '../promotion/membership/members'
import { deliverTo, addressRecord } from './addresses'
import { orderLine } from './lines'
import { orders } from './orders'

/** Priced snapshots, so that the buyer orders exactly what was shown. Each can be submitted once. */
const previews = table<{ id: string; user: number; source: string; priced: Priced; used: boolean }>('previews')
type Priced = ReturnType<typeof price>

/** What the goods page of that source shows: the partners' zone has no member price. */
function unitPrice(user: Person, source: string, one: Goods, sku: Sku) {
  if (source === 'rhl') return (redPacketGoods.get(one.id) ?? refuse('该商品未参加红包壕礼', 10100)).price
  return isMember(user) && one.source !== 'daili' ? sku.price : sku.fullPrice
}

function price(user: Person, sent: Texts<PreviewRequest>) {
  const wanted: PreviewRequest['goods_arr'] = JSON.parse(sent.goods_arr)
  const forPoints = sent.source === 'integral'
  const lines = wanted.map(({ goods_id, sku_id, count }) => {
    const one = goods.get(goods_id) ?? refuse('商品已下架', 10100)
    if (!isOnSale(one) || (one.source === 'integral') !== forPoints) refuse('商品已下架', 10100)
    const sku = skuOf(one, sku_id)
    const pieces = Number(count)
    if (!Number.isInteger(pieces) || pieces < 1) refuse('购买数量需为正整数', 10100)
    if (sku.stock < pieces) refuse(`${one.title} 库存不足`, 10100)
    const isGift = sent.source === 'mall' && pieces === 1 && isChosenGift(user, one, sku_id)
    return orderLine(one, sku, pieces, isGift ? 0 : unitPrice(user, sent.source, one, sku))
  })
  const to = deliverTo(user, sent.address_id)
  const province = to && regionPath(to.district)[0]
  const parcels = [...new Set(lines.map(line => line.goods.shop))].map(shop => {
    const own = lines.filter(line => line.goods.shop === shop)
    return {
      shop: shops.get(shop)!,
      lines: own,
      cash: forPoints ? 0 : sum(own, line => line.price * line.count),
      points: forPoints ? sum(own, line => line.sku.points * line.count) : 0,
      freight: parcelFreight(own, province),
      refused: own.some(line => !isDeliveredTo(line.goods, province)),
    }
  })
  const cash = sum(parcels, parcel => parcel.cash)
  const stocked = lines.length === 1 ? findItem(user, lines[0]!.sku.id) : undefined
  const mayTake = !!stocked && stockOf(stocked) >= lines[0]!.count && sent.source !== 'cloud_store_in'
  const fromStock = mayTake && sent.use_cloud_store === '1'
  const fitting = forPoints || fromStock ? [] : couponsFor(user, cash)
  const chosen = sent.coupon_user_id ? fitting.find(({ id }) => String(id) === sent.coupon_user_id) : fitting[0]
  const discount = chosen ? discountOf(chosen, cash) : 0
  /** Only partners order partner goods themselves, unless the goods come from the buyer's own warehouse. */
  const byTutor = lines.some(line => line.goods.source === 'daili') && user.id !== 3 && !fromStock
  const fromCart = sent.buy_type === 'cart'
  return { parcels, cash, to, fitting, coupon: chosen, discount, stocked, mayTake, fromStock, byTutor, fromCart }
}

function preview(key: string, user: Person, priced: Priced, origin: string): Preview {
  const { parcels, cash, to, fitting, coupon, discount, stocked, mayTake, fromStock, byTutor } = priced
  return {
    order_key: key,
    cash_amount: yuan(cash),
    freight_amount: yuan(sum(parcels, parcel => parcel.freight)),
    integral_amount: sum(parcels, parcel => parcel.points),
    no_deliver: parcels.some(({ refused }) => refused) ? 1 : 0,
    show_daili_popup: byTutor ? 1 : 0,
    address: to ? { name: to.name, phone: to.phone, detail_address: addressRecord(to).address } : null,
    coupon_use: {
      coupon_user_id: coupon?.id ?? 0,
      coupon_amount: yuan(discount),
      can_use_coupon: fitting.length ? 1 : 0,
      have_use_count: coupon ? 1 : 0,
      can_use_count: fitting.length,
    },
    user_money: {
      money_balance: yuan(balanceOf(user, 'balance')),
      promotion: yuan(balanceOf(user, 'promotion')),
      integral: balanceOf(user, 'points'),
    },
    cloud_store_use: {
      use_cloud_store: fromStock ? 1 : 0,
      can_use_cloud_store: mayTake ? 1 : 0,
      can_use_cloud_store_count: stocked ? stockOf(stocked) : 0,
      cloud_store_id: stocked?.warehouse ?? 0,
      csg_id: stocked?.id ?? 0,
    },
    shop_list: parcels.map(parcel => ({
      id: parcel.shop.id,
      name: parcel.shop.name,
      thumb: picture(parcel.shop.picture, origin),
      cash_amount: yuan(parcel.cash),
      integral_amount: parcel.points,
      no_deliver: parcel.refused ? 1 : 0,
      freight_amount: yuan(parcel.freight),
      goods_list: parcel.lines.map(line => ({
        thumb: picture(line.sku.picture, origin),
        name: line.goods.title,
        sku_name: skuName(line),
        source_price: yuan(line.price),
        integral_price: line.sku.points,
        buy_count: line.count,
      })),
    })),
  }
}

function submit(
  user: Person,
  { order_key, messages, live_history_id, share_code }: Parameters<Handlers['order/confirmSubmit']>[0],
) {
  const snapshot = previews.get(order_key)
  if (!snapshot || snapshot.user !== user.id) return refuse('订单信息已失效，请重新下单')
  if (snapshot.used) refuse('订单已提交，请勿重复提交')
  const { parcels, to, coupon, discount, cash, fromStock, byTutor, fromCart } = snapshot.priced
  if (fromStock) refuse('该订单从云仓发货')
  if (byTutor) refuse('请联系服务助教下单')
  if (!to) return refuse('请先选择收货地址')
  if (parcels.some(({ refused }) => refused)) refuse('当前地址不支持配送')
  if (coupon && (!isUnused(coupon) || coupon.user !== user.id)) refuse('福利券已使用或已过期，请重新选择')
  const lines = parcels.flatMap(parcel => parcel.lines)
  takeStock(lines)
  if (fromCart)
    removeFromCart(
      user,
      lines.map(line => line.sku.id),
    )
  snapshot.used = true
  if (coupon) useCoupon(coupon.id, true)
  const buyerMessages = new Map(
    (JSON.parse(messages) as { shop_id: number; message: string }[]).map(one => [one.shop_id, one.message]),
  )
  const main = 80000 + previews.all.indexOf(snapshot)
  let left = discount
  const made = parcels.map((parcel, i) => {
    // The discount is split between the shops by amount; the last one takes the rounding remainder.
    const share = i === parcels.length - 1 ? left : Math.floor((discount * parcel.cash) / cash)
    left -= share
    return orders.add({
      main,
      user: user.id,
      shop: parcel.shop.id,
      source: snapshot.source,
      status: 0,
      refund: 0,
      lines: parcel.lines,
      cash: parcel.cash,
      freight: parcel.freight,
      discount: share,
      points: parcel.points,
      coupon: i === 0 ? coupon?.id : undefined,
      to: { name: to.name, phone: to.phone, address: addressRecord(to).address },
      message: buyerMessages.get(parcel.shop.id) ?? '',
      paidBy: '',
      shareCode: share_code,
      madeAt: Date.now(),
      // A stock purchase has its warehouse's id in this field.
      historyId: (snapshot.source !== 'cloud_store_in' && Number(live_history_id)) || undefined,
    })
  })
  const total = parcels.reduce((sum, parcel) => sum + parcel.freight, cash) - discount
  return { orderInfo_ids: made.map(({ id }) => id), main_orderid: main, total: yuan(total), order_sn: `CX${main}` }
}

export const checkoutActions = {
  'order/confirmShow': (sent, { user, origin }: Context) => {
    const priced = price(user, sent)
    const { id } = previews.add({ id: crypto.randomUUID(), user: user.id, source: sent.source, priced, used: false })
    return preview(id, user, priced, origin)
  },
  'order/confirmSubmit': (sent, { user }) => submit(user, sent),
  ...couponActions(key => previews.get(key)?.priced.fitting ?? []),
} satisfies Partial<Handlers>
