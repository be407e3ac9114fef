/*
 * Prices and places orders for services that are used at a shop, and for bills paid there. The
 * preview and the commit both run purchaseOf and then deductions, so equal choices give equal
 * amounts. The preview changes nothing; the commit takes stock, uses up the coupon, adds the order
 * and charges the balances. A bill skips stock, coupons and balances, and becomes an order for
 * goods made up on the spot. Calculations are in cents.
 */
import type { ServiceCoupon } from '@/areas/local/api'
import { toCents } from '../../core/fields'
import type { Handlers } from '../../core/handlers'
import { balanceOf, changeBalance, yuan } from '../../core/money'
import { picture, type Person } from '../../core/people'
import { refuse } from '../../core/refuse'
import { shops } from '../mall/shops'
import { takeStock } from '../mall/stock'
import { couponsFor, discountOf, useCoupon } from '../order/coupons'
import { orderLine, type OrderLine } from '../order/lines'
import { orders, toPay, type OrderRecord } from '../order/orders'
import { serviceOf, storeOf } from './nearby'
import { simpleGoods } from './services'

type UserCoupon = ReturnType<typeof couponsFor>[number]

/** A purchase before its deductions, in cents. A point is worth one cent. */
function purchaseOf(goodsId: string | undefined, num: string | undefined) {
  // A missing `num` becomes NaN, which passes the comparison with the stock and is caught by the
  // integer test after it.
  const service = serviceOf(goodsId)
  const [sku, count] = [service.skus[0]!, Number(num)]
  if (count > sku.stock || !sku.stock) refuse('库存不足')
  if (!Number.isInteger(count) || count < 1) refuse('购买数量需为正整数')
  const total = sku.price * count
  // Rounds down, so a cap never exceeds its percentage: 15 % of 9990 cents is 1498.
  const cap = (percent: number) => Math.floor((total * percent) / 100)
  const line = orderLine(service, sku, count)
  return { line, total, maxPoints: cap(service.caps.points), maxLucky: cap(service.caps.lucky) }
}

/** The coupon first, then points, then lucky bags, each from what is left. */
function deductions(
  user: Person,
  { total, maxPoints, maxLucky }: ReturnType<typeof purchaseOf>,
  uses: { coupon: UserCoupon | undefined; points: boolean; lucky: boolean },
) {
  // The caps are shares of the full total, not of what is left. With a total of 10000, a discount
  // of 2000, maxPoints 3000 and 5000 points, pointsOff is 3000. Of the remaining 5000, a maxLucky
  // of 1000 and a balance of 4000 allow a luckyOff of 1000.
  const discount = uses.coupon ? discountOf(uses.coupon, total) : 0
  const pointsOff = uses.points ? Math.min(total - discount, maxPoints, balanceOf(user, 'points')) : 0
  const luckyOff = uses.lucky ? Math.min(total - discount - pointsOff, maxLucky, balanceOf(user, 'lucky')) : 0
  return { discount, pointsOff, luckyOff }
}

/**
 * A coupon's `from` is in yuan while totals are in cents, hence the factor 100. Type 0 shows its
 * fixed value; other types depend on the total, and their discount in cents is divided by 100.
 */
const couponRow = (coupon: UserCoupon, total: number): ServiceCoupon => ({
  id: coupon.id,
  coupon_name: coupon.name,
  amount: coupon.type === 0 ? coupon.value : discountOf(coupon, total) / 100,
  type: coupon.from ? `满${coupon.from}元可用` : '无门槛',
  type_name: coupon.from ? 1 : 2,
  satisfy_money: yuan(coupon.from * 100),
  end_str: `有效期至 ${coupon.until.slice(0, 10)}`,
})

/**
 * `more` is spread last, so callers can override any default, such as the status.
 */
function addOrder(user: Person, line: OrderLine, more: Partial<OrderRecord>) {
  const order = orders.add({
    main: 0,
    user: user.id,
    shop: line.goods.shop,
    source: 'mall',
    status: 0,
    refund: 0,
    lines: [line],
    cash: line.price * line.count,
    freight: 0,
    discount: 0,
    points: 0,
    to: { name: user.nickname, phone: user.mobile, address: '' },
    message: '',
    paidBy: '',
    madeAt: Date.now(),
    ...more,
  })
  // The id is known only once the order is added, so the order is made its own main order
  // afterwards.
  order.main = order.id
  return order
}
const committed = (order: OrderRecord) => ({ data: { main_orderid: order.id, total: yuan(toPay(order)) } })

export const ordering = {
  'nearby_order/nearByConfirmOrder': ({ goods_id, num }, { user, origin }) => {
    const purchase = purchaseOf(goods_id, num)
    const { line, total } = purchase
    const shop = shops.get(line.goods.shop)!
    // The first usable coupon is the preview's choice. The Set below drops repeats by identity, so
    // couponsFor must return the same objects in both calls.
    const usable = couponsFor(user, total)
    const [coupon] = usable
    const { discount, pointsOff, luckyOff } = deductions(user, purchase, { coupon, points: true, lucky: true })
    const saved = discount + pointsOff + luckyOff
    return {
      total: yuan(total),
      total_amount: yuan(total - saved),
      save_amount: yuan(saved),
      userPoints: yuan(balanceOf(user, 'points')),
      userLucky: yuan(balanceOf(user, 'lucky')),
      shop_list: {
        shop_id: shop.id,
        shop_name: shop.name,
        shop_headimage: picture(shop.picture, origin),
        goods_list: {
          title: line.goods.title,
          thumb: picture(line.sku.picture, origin),
          price: yuan(line.sku.fullPrice),
          vip_price: yuan(line.price),
          goods_num: line.count,
        },
        // Those whose minimum isn't reached come last.
        coupon_arr: [...new Set([...usable, ...couponsFor(user, Number.MAX_SAFE_INTEGER)])].map(one =>
          couponRow(one, total),
        ),
        coupon_shop_choose: coupon ? couponRow(coupon, total) : { coupon_name: '' },
        user_points_money: yuan(pointsOff),
        user_fubao_money: yuan(luckyOff),
        max_points: yuan(purchase.maxPoints),
        max_fubao: yuan(purchase.maxLucky),
      },
    }
  },
  'nearby_order/nearByCommitOrder': ({ goods_id, num, coupon_id, is_points, is_fubao, pay_type }, { user }) => {
    const purchase = purchaseOf(goods_id, num)
    const coupon = couponsFor(user, purchase.total).find(({ id }) => String(id) === coupon_id)
    // A coupon that was asked for but doesn't fit this total refuses the order, instead of quietly
    // charging more. This comes before stock, coupon or balances are touched.
    if (coupon_id && !coupon) refuse('优惠券不可用')
    const taken = deductions(user, purchase, { coupon, points: is_points === '1', lucky: is_fubao === '1' })
    takeStock([purchase.line])
    if (coupon) useCoupon(coupon.id, true)
    // pay_type '0' starts the order at status 1 with atShop set; any other value leaves the
    // default status 0.
    const order = addOrder(user, purchase.line, {
      ...taken,
      points: taken.pointsOff,
      coupon: coupon?.id,
      ...(pay_type === '0' && { status: 1, atShop: true }),
    })
    // The balances are charged after the order is added because their entries quote its id.
    // Deductions of zero make no entry.
    const why = `到店服务抵扣（订单${order.id}）`
    if (taken.pointsOff) changeBalance(user, 'points', -taken.pointsOff, why)
    if (taken.luckyOff) changeBalance(user, 'lucky', -taken.luckyOff, why)
    return committed(order)
  },
  'nearby_order/goPayBillCommitOrder': ({ total, shop_id }, { user }) => {
    const store = storeOf(shop_id)
    const price = toCents(total)
    // Written as a negation so that NaN is refused too, which `price < 0` would let through. The
    // limit below is 1,000,000 yuan, and that amount itself is already refused.
    if (!(price >= 0)) refuse('消费总额不正确')
    if (price >= 100_000_000) refuse('消费总额超出单笔限额')
    const goods = simpleGoods(0, store.id, '店内买单', shops.get(store.id)!.picture, price)
    // Experience centres give members 5 % off.
    const discount = store.kind === 'epc' ? Math.floor(price / 20) : 0
    // The order keeps the full price as cash and the discount beside it: a bill of 10050 cents at
    // an 'epc' store gets 502 off.
    return committed(addOrder(user, { goods, sku: goods.skus[0]!, count: 1, price }, { discount, isBill: true }))
  },
} satisfies Partial<Handlers>
