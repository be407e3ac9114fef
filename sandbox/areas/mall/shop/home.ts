/*
 * Serves a shop's front page, its goods list and its categories. Each handler resolves the id
 * through shopOf, which refuses unknown shops, and then works on shelfOf, the shop's share of the
 * goods on sale. Follow state and fan count come from the same helpers as in the shop's details,
 * so the two pages agree.
 */
import type { ShopInfo } from '@/areas/mall/shop/api'
import { Envelope, pageOf, type Handlers } from '../../../core/handlers'
import { picture } from '../../../core/people'
import { liesUnder } from '../categories/actions'
import { goodsOnSale } from '../goods'
import { mallRow, sortGoods } from '../lists'
import { categories, type Shop } from '../shops'
import { fansOf, followOf, shopOf } from './follows'

/** By shop. 陈掌柜's `up` lacks the final ";", so the app keeps its own header there. */
const themes: Record<number, ShopInfo['shop_theme']> = {
  1: { up: 'linear-gradient(135deg, #d98a2b, #a8521a);', down: 'linear-gradient(#fdeccd, #fff);' },
  2: { up: 'linear-gradient(135deg, #3f9470, #1d5c45);', down: 'linear-gradient(#dcf2e6, #fff)' },
  3: { up: 'linear-gradient(135deg, #b5483a, #7d2a20)', down: '' },
  4: { up: 'linear-gradient(135deg, #3d7fb8, #1f4673);', down: '#e8f2fb;' },
}
/**
 * Shops named here by id get an empty section whatever they sell.
 */
const withoutHotSales = [3, 5]
const withoutCategories = [5]

const shelfOf = (shop: Shop) => goodsOnSale().filter(one => one.shop === shop.id)

export const shopHome = {
  'shop/shopIndex': ({ shop_id }, { visitor, origin }) => {
    const shop = shopOf(shop_id)
    const hot = withoutHotSales.includes(shop.id) ? [] : sortGoods(shelfOf(shop), 'sales').slice(0, 4)
    // Shops without an entry in `themes`, such as 5 and 6, get two empty strings, so the client
    // can count on both fields.
    const shop_info: ShopInfo = {
      shop_id: shop.id,
      shop_headimage: picture(shop.picture, origin),
      shop_user_id: shop.owner,
      shop_name: shop.name,
      shop_star: shop.star,
      shop_fans_num: fansOf(shop),
      shop_theme: themes[shop.id] ?? { up: '', down: '' },
      focus: !!followOf(visitor, shop),
    }
    const hot_sales = hot.map(one => ({ goods_id: one.id, thumb: picture(one.pictures[0]!, origin) }))
    // is_login travels in the Envelope's second argument, apart from the data itself.
    return new Envelope({ shop_info, hot_sales }, { is_login: visitor ? 1 : 0 })
  },
  'shop/shopGoodsList': ({ shop_id, type, sort, cate_id, keywords = '', page }, { origin }) => {
    // Only titles are searched here, case-sensitively, unlike the mall's own search, which also
    // looks at category and shop names.
    const found = shelfOf(shopOf(shop_id)).filter(
      one => one.title.includes(keywords) && (!cate_id || liesUnder(one, cate_id)),
    )
    // "1" reverses the catalogue's order, "3" sorts by price in the direction of `sort`, and "4"
    // puts the best sellers first. Any other type finds no order in the map, so sortGoods leaves
    // the goods as they are.
    const sorted = type === '1' ? found.toReversed() : sortGoods(found, { 3: 'price', 4: 'sales' }[type], sort)
    return pageOf(
      sorted.map(one => mallRow(one, origin)),
      page,
    )
  },
  'shop/shopCategory': ({ shop_id }) => {
    const shop = shopOf(shop_id)
    const shelf = withoutCategories.includes(shop.id) ? [] : shelfOf(shop)
    // Keeps the children of `parent` that at least one of the shop's goods lies under. It runs
    // with 0 for the top level and then with each id found there, so empty branches drop out at
    // both levels. An empty shelf gives an empty list.
    const stocked = (parent: number) =>
      categories.filter(
        category => category.parent === parent && shelf.some(one => liesUnder(one, String(category.id))),
      )
    // A top-level category without subcategories, such as 9, is still listed when stocked, with an
    // empty `child`.
    return stocked(0).map(top => ({
      cate_name: top.name,
      child: stocked(top.id).map(({ id, name }) => ({ id, cate_name: name })),
    }))
  },
} satisfies Partial<Handlers>
