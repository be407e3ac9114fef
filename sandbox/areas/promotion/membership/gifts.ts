/*
 * Gives goods to members for free in two ways. In the first, a user draws a gift once, member or
 * not, and as a member claims it through a confirmation and a commit, which creates an order with
 * nothing to pay. In the second, a member chooses from a short list, and isChosenGift decides
 * whether that applies. A drawn gift remembers its order, which marks it as claimed; for chosen
 * gifts the existing orders are searched instead.
 */
import type { WonGift } from '@/areas/promotion/membership/api'
import type { Handlers } from '../../../core/handlers'
import { yuan } from '../../../core/money'
import { picture, type Person } from '../../../core/people'
import { refuse } from '../../../core/refuse'
import { table } from '../../../core/tables'
import { cheapest, goods, goodsNamed, type Goods } from '../../mall/goods'
import { shops } from '../../mall/shops'
import { takeStock } from '../../mall/stock'
import { addressRecord, deliverTo } from '../../order/addresses'
import { orderLine } from '../../order/lines'
import { markPaid, orders, type OrderLine } from '../../order/orders'
import { prizeDraw } from '../draw/prizes'
import { isMember } from './members'

const giftNames = ['山野土蜂蜜', '雨前云雾绿茶', '植物扎染围巾', '云朵抱枕小熊', '玫瑰鲜花饼', '复古钢笔']
const giftOf = (title: string, weight: number) => ({ id: goodsNamed(title).id, title, weight })
/** Gifts are goods of the mall, by the same id. */
export const giftDraw = prizeDraw('Member gift', () => [
  ...giftNames.map(title => giftOf(title, 1)),
  giftOf('大豆香薰蜡烛', 0),
])
export const giftPicture = (id: number, origin: string) => picture(`${goods.get(id)!.pictures[0]}?bare`, origin)

interface GiftWin {
  id: number
  user: number
  goods: number
  /** The order, once it is claimed. */
  order?: number
}
export const giftWins = table<GiftWin>('gift wins', () => [{ id: 1, user: 1, goods: goodsNamed('雨前云雾绿茶').id }])

/**
 * Null until the user has drawn. Status is 2 once there is an order, otherwise 1 for a member, who
 * can claim, and 0 for a non-member, who has to join first.
 */
export function wonGift(user: Person, origin: string): WonGift | null {
  const win = giftWins.find(row => row.user === user.id)
  if (!win) return null
  const gift = goods.get(win.goods)!
  return {
    gift_id: gift.id,
    gift_log_id: win.id,
    title: gift.title,
    image: picture(gift.pictures[0]!, origin),
    price: yuan(cheapest(gift).fullPrice),
    status: win.order ? 2 : Number(isMember(user)),
  }
}

/**
 * Win 1 gets the key gift-1, which the confirmation hands out and the commit looks up again.
 */
const orderKeyOf = ({ id }: GiftWin) => `gift-${id}`

/**
 * Shared by confirmation and commit, so the conditions are tested again when the order is placed,
 * in case they changed in between.
 */
function claimable(user: Person, fits: (win: GiftWin) => boolean) {
  const win = giftWins.find(row => row.user === user.id && fits(row)) ?? refuse('中奖记录不存在')
  if (win.order) refuse('您已经领取过了')
  if (!isMember(user)) refuse('请先开通会员')
  const gift = goods.get(win.goods)!
  return { win, gift, sku: cheapest(gift) }
}

/** Members choose one of these. */
const chosenGifts = () => ['古树普洱熟茶饼', '铸铁平底煎锅'].map(goodsNamed)

/** Whether these goods cost a member nothing. The choice of a gift names no SKU, which the goods page always does. */
export function isChosenGift(user: Person, { id }: Goods, sku: unknown) {
  const gifts = chosenGifts().map(gift => gift.id)
  // A missing, empty or zero SKU gets past the first test, since Number turns it into NaN or 0.
  if (Number(sku) || !isMember(user) || !gifts.includes(id)) return false
  const isGift = ({ price, goods }: OrderLine) => !price && gifts.includes(goods.id)
  // One gift from the list per user, whichever it was; a line at price 0 gives it away. A closed
  // order, status 5, frees the choice again.
  if (orders.find(order => order.user === user.id && order.status !== 5 && order.lines.some(isGift)))
    refuse('您已经领取过会员礼品了', 10100)
  return true
}

export const giftActions = {
  'vip/giftPull': (_, { user, origin }) => {
    // Has to come before the new win is added, because wonGift would find that one too.
    if (wonGift(user, origin)) refuse('每人只能抽取一次会员礼品')
    giftWins.add({ user: user.id, goods: giftDraw.pick().id })
    return wonGift(user, origin)!
  },
  'vip/vipGoodsData': () =>
    chosenGifts().map(gift => ({
      g_id: gift.id,
      gd_goods_img: gift.pictures[0]!,
      g_title: gift.title,
      g_price: yuan(gift.skus[0]!.fullPrice),
    })),
  'order/confirmVipGift': ({ gift_log_id }, { user, origin }) => {
    const { win, gift, sku } = claimable(user, ({ id }) => String(id) === gift_log_id)
    const shop = shops.get(gift.shop)!
    const to = deliverTo(user, undefined)
    const price = yuan(sku.fullPrice)
    return {
      order_key: orderKeyOf(win),
      address: to ? addressRecord(to) : null,
      order_list: [
        {
          shop_id: shop.id,
          shop_headimage: picture(shop.picture, origin),
          shop_name: shop.name,
          goods_list: [{ goods_main_image: picture(sku.picture, origin), goods_name: gift.title, price, buy_count: 1 }],
        },
      ],
      total_amount: yuan(0),
      discounts_amount: price,
    }
  },
  'order/commitVipGift': ({ order_key, address_id, shop_list }, { user }) => {
    const { win, gift, sku } = claimable(user, row => orderKeyOf(row) === order_key)
    // The confirmation can go without an address, but the order cannot be placed without one.
    const to = (address_id && deliverTo(user, address_id)) || refuse('收货地址不存在')
    const lines = [orderLine(gift, sku, 1, 0)]
    takeStock(lines)
    const order = orders.add({
      main: 60000 + win.id,
      user: user.id,
      shop: gift.shop,
      source: 'mall',
      status: 0,
      refund: 0,
      lines,
      cash: 0,
      freight: 0,
      discount: 0,
      points: 0,
      to: { name: to.name, phone: to.phone, address: addressRecord(to).address },
      message: (JSON.parse(shop_list) as { message: string }[])[0]?.message ?? '',
      paidBy: '',
      madeAt: Date.now(),
    })
    // There is no cash to collect, so the order is marked paid at once and no bill is opened.
    markPaid(order, 'zero')
    // From here on claimable refuses this win and wonGift reports status 2.
    win.order = order.id
    return { sub_order_ids: [order.id] }
  },
} satisfies Partial<Handlers>
