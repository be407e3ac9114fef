/*
 * Keeps the cart as rows of user, goods, SKU and count, and answers the cart's requests from them.
 * Prices, titles and stock are read from the goods each time lines are built, so a row never holds
 * a stale price. A user has one row per SKU: adding raises its count, and changing a SKU merges
 * rows. Checks come before writes, so a refused request leaves the cart as it was.
 */
import type { CartLine, CartShop } from '@/areas/mall/cart/api'
import { isCount } from '../../../core/fields'
import type { Handlers } from '../../../core/handlers'
import { picture, type Person } from '../../../core/people'
import { yuan } from '../../../core/money'
import { refuse } from '../../../core/refuse'
import { table } from '../../../core/tables'
import { goods, goodsNamed, skuName, skuOf, type Goods } from '../goods'
import { isOnSale } from '../listing'
import { shops } from '../shops'
import { skuFields, specGroups } from '../skus'
import { isMember } from '../../promotion/membership/members'

interface CartRow {
  id: number
  user: number
  goods: number
  sku: number
  count: number
}

/** User, a word of the title, the SKU's name and the quantity. */
const firstLines: [number, string, string, number][] = [
  [1, '土蜂蜜', '500g单瓶', 2],
  [1, '青提', '', 1],
  [1, '蓝莓', '', 1],
  [1, '手冲咖啡豆', '中烘 咖啡豆', 1],
  [1, '鲜花饼', '玫瑰', 3],
  [1, '跑鞋', '雾灰 39码', 1],
  [1, '吉他', '全单珍藏款', 1],
  [6, '冷制皂', '', 2],
  [6, '沃柑', '', 1],
]

/**
 * Each seed names its goods by a word of the title and its SKU by the exact text of skuName. A
 * seed that matches no SKU throws when the table is filled.
 */
export const cart = table<CartRow>('cart', () =>
  firstLines.map(([user, word, name, count], i) => {
    const one = goodsNamed(word)
    const { id } = one.skus.find(sku => skuName({ goods: one, sku }) === name)!
    return { id: i + 1, user, goods: one.id, sku: id, count }
  }),
)

/**
 * Looks at the SKU id alone, not at the goods, so SKU ids must be unique across all goods.
 */
const rowWith = (user: Person, sku: number) => cart.find(row => row.user === user.id && row.sku === sku)
/**
 * Searches among the caller's rows only, so another user's row id is refused just like one that
 * doesn't exist. Ids come from the request as text, hence the String.
 */
const ownRow = (user: Person, id: string) =>
  cart.find(row => row.user === user.id && String(row.id) === id) ?? refuse('购物车中没有该商品')
/**
 * The values must come in the SKU's own order, joined by "|". A SKU without values matches the
 * empty string.
 */
const skuByValues = (one: Goods, values: string | undefined) =>
  one.skus.find(sku => sku.values.join('|') === values) ?? refuse('商品规格不存在')
const quantityOf = (text: string) => (isCount(text) ? Number(text) : refuse('购买数量需为正整数'))

/** Takes what was ordered out of the cart. */
export function removeFromCart(user: Person, skuIds: number[]) {
  for (const row of cart.filter(one => one.user === user.id && skuIds.includes(one.sku))) cart.remove(row)
}

/**
 * Goods that went off sale stay in the cart but show a stock of 0, whatever their SKU still has.
 */
function lineOf(row: CartRow, origin: string): CartLine {
  const one = goods.get(row.goods)!
  const sku = skuOf(one, row.sku)
  return {
    id: row.id,
    goods_id: one.id,
    goods_sku_id: sku.id,
    title: one.title,
    thumb: picture(sku.picture, origin),
    attr_choose: skuName({ goods: one, sku }),
    price: yuan(sku.price),
    no_price: yuan(sku.fullPrice),
    goods_num: row.count,
    stock: isOnSale(one) ? sku.stock : 0,
  }
}

/**
 * The map keeps insertion order, so shops appear in the order of their first row in the cart.
 */
function byShop(user: Person, origin: string) {
  const groups = new Map<number, CartShop>()
  for (const row of cart.filter(one => one.user === user.id)) {
    const shop = shops.get(goods.get(row.goods)!.shop)!
    if (!groups.has(shop.id))
      groups.set(shop.id, { shop_name: shop.name, shop_headimage: picture(shop.picture, origin), child: [] })
    groups.get(shop.id)!.child.push(lineOf(row, origin))
  }
  return groups
}

export const cartActions = {
  'cart/index': (_, { user, origin }) => ({
    goods_list: [...byShop(user, origin).values()],
    is_vip: isMember(user) ? 1 : 0,
    is_finalAddress: user.region ? 1 : 0,
  }),
  'cart/store': ({ goods_id, sku, goods_num }, { user }) => {
    const one = goods.get(goods_id)
    if (!one || !isOnSale(one)) return refuse('商品已下架')
    const chosen = skuByValues(one, sku)
    const row = rowWith(user, chosen.id)
    // The quantity is added to what the row holds, and the sum is checked against stock: 2 in the
    // cart and 3 more need a stock of 5.
    const count = (row?.count ?? 0) + quantityOf(goods_num)
    if (count > chosen.stock) refuse('库存不足')
    if (row) row.count = count
    else cart.add({ user: user.id, goods: one.id, sku: chosen.id, count })
    return null
  },
  'cart/skuShow': ({ cart_id }, { user, origin }) => {
    const row = ownRow(user, cart_id)
    const one = goods.get(row.goods)!
    const current = skuOf(one, row.sku)
    return {
      sku_info: { ...skuFields(current, origin), sku_value: current.values.join('|') },
      sku_list: Object.fromEntries(one.skus.map(sku => [sku.values.join(''), skuFields(sku, origin)])),
      spec: specGroups(one),
    }
  },
  'cart/skuCartUpdate': ({ cart_id, goods_num, type, sku }, { user, origin }) => {
    const row = ownRow(user, cart_id)
    const one = goods.get(row.goods)!
    // Only type "2" changes the SKU. With other types the row keeps its own and just the quantity
    // changes.
    const chosen = type === '2' ? skuByValues(one, sku) : skuOf(one, row.sku)
    // A change to a SKU that is in the cart already makes one line of the two.
    const twin = chosen.id === row.sku ? undefined : rowWith(user, chosen.id)
    // The sent quantity replaces the row's count, but a twin's count is added. A row set to 2 of a
    // SKU whose twin holds 3 ends up with 5.
    const count = quantityOf(goods_num) + (twin?.count ?? 0)
    if (count > chosen.stock) refuse('库存不足')
    // The twin goes and the edited row stays, so the cart_id the client knows remains valid.
    if (twin) cart.remove(twin)
    Object.assign(row, { sku: chosen.id, count })
    // Only the edited shop's group is returned. It exists because the row was kept.
    return [byShop(user, origin).get(one.shop)!]
  },
  'cart/delCart': ({ cart_ids }, { user }) => {
    if (!cart_ids) refuse('请选择要删除的商品')
    // "3,5" becomes [3, 5]. Ids that aren't among the caller's rows are skipped without an error.
    const ids = cart_ids.split(',').map(Number)
    for (const row of cart.filter(one => one.user === user.id && ids.includes(one.id))) cart.remove(row)
    return null
  },
} satisfies Partial<Handlers>
