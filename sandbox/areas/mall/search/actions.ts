/*
 * Searches goods or shops and supplies the filter choices that go with the search.
 * index/searchData hands out the keys of `types` and `services`, and index/search_list takes them
 * back, so both handlers depend on the same two objects. Goods are chosen by category or keyword,
 * narrowed by price and filters, then sorted. Shops are found by their name or by what they sell.
 */
import type { FoundGoods, FoundShop, SearchRequest } from '@/areas/mall/search/api'
import { pageOf, type Handlers, type Texts } from '../../../core/handlers'
import { picture } from '../../../core/people'
import { servicesOf } from '../../local/services'
import { liesUnder } from '../categories/actions'
import { freightRange, isDeliveredEverywhere } from '../freight'
import { cheapest, goodsOnSale, totalStock, type Goods } from '../goods'
import { mallRow, sortGoods } from '../lists'
import { offersFor } from '../offers'
import { categories, departmentOf, shops, type Shop } from '../shops'

/**
 * Keyed by the value that the client sends back; `name` is the label it shows.
 */
type Filters = Record<string, { name: string; fits: (one: Goods) => boolean }>
/**
 * These may overlap or leave goods out: with 8000 sold and isNew set, goods are both `hot` and
 * `new`; with 5000 sold, no isNew and no specs they fit none.
 */
const types: Filters = {
  hot: { name: '热销爆款', fits: ({ sold }) => sold >= 8000 },
  new: { name: '新品', fits: ({ sold, isNew }) => isNew || sold < 3000 },
  choice: { name: '多规格', fits: ({ specs }) => specs.length > 0 },
}
/**
 * Coupons are looked up without a user, so goods still fit `coupon` after the user has claimed
 * every coupon of their shop.
 */
const services: Filters = {
  free_shipping: { name: '包邮', fits: one => !freightRange(one)[1] },
  coupon: { name: '可领券', fits: ({ shop }) => offersFor(shops.get(shop)!, undefined).length > 0 },
  nationwide: { name: '全国配送', fits: isDeliveredEverywhere },
}
const optionsOf = (filters: Filters) => Object.entries(filters).map(([val, { name }]) => ({ name, val }))

function matches(one: Goods, keyword: string) {
  const category = categories.get(one.category)!
  // The spaces between the fields keep a word from matching across the end of one and the start of
  // the next.
  const text = [
    one.title,
    category.name,
    one.keywords,
    departmentOf(one.category).name,
    shops.get(one.shop)!.name,
  ].join(' ')
  // Every word must occur, but each may be found in a different field, so a shop's name and a kind
  // of goods can be combined. An empty keyword splits into one empty word, which matches
  // everything.
  return keyword.split(/\s+/).every(word => text.toLowerCase().includes(word.toLowerCase()))
}
/**
 * `section` is a range in yuan, while prices are in hundredths: "50-150" takes 5000 to 15000, both
 * ends included, so goods at exactly 50 yuan also fit "0-50". An empty side sets no limit, and an
 * empty section sets none at all.
 */
function costs(one: Goods, section = '') {
  const [from, to] = section.split('-')
  const price = cheapest(one).price / 100
  return (!from || price >= Number(from)) && (!to || price <= Number(to))
}

/**
 * A category takes the keyword's place: with a non-zero `cate_id` the keyword is ignored. An empty
 * `type` or `service` finds no filter, and `?? true` then lets the goods pass.
 */
function findGoods({ keyword = '', cate_id, type = '', service = '', section, order, sort }: Texts<SearchRequest>) {
  const found = goodsOnSale()
    .filter(one => (Number(cate_id) ? liesUnder(one, cate_id) : matches(one, keyword)))
    .filter(one => costs(one, section) && [types[type], services[service]].every(filter => filter?.fits(one) ?? true))
  return sortGoods(found, order, sort)
}
const goodsRow = (one: Goods, origin: string): FoundGoods => ({
  ...mallRow(one, origin),
  g_id: one.id,
  g_title: one.title,
  g_goods_num: totalStock(one),
  g_sales_sort: one.sold,
})

/**
 * Local shops sell services, matched as one case-sensitive string of title and shop name. Other
 * shops go through `matches`, word by word and regardless of case.
 */
const matchingGoods = (shop: Shop, keyword: string): Goods[] =>
  shop.type === 2
    ? servicesOf(shop.id).filter(({ title }) => `${title} ${shop.name}`.includes(keyword))
    : goodsOnSale().filter(one => one.shop === shop.id && matches(one, keyword))
const shopRow = (shop: Shop, keyword: string, origin: string): FoundShop => ({
  shop_id: shop.id,
  shop_type: shop.type,
  shop_headimage: picture(shop.picture, origin),
  shop_name: shop.name,
  shop_star: shop.star,
  goods: matchingGoods(shop, keyword)
    .slice(0, 4)
    .map(one => ({ goods_id: one.id, thumb: picture(one.pictures[0]!, origin) })),
})

export const searchActions = {
  'index/hotSearch': () =>
    ['茶', '水果', '蜂蜜', '咖啡', '露营', '礼盒', '居家', '小满', '跑鞋'].map(hs_title => ({ hs_title })),
  'index/searchData': () => ({
    type: optionsOf(types),
    service: optionsOf(services),
    section: [
      { name: '0-50', name1: '42%的选择', val_s: 0, val_e: 50 },
      { name: '50-150', name1: '35%的选择', val_s: 50, val_e: 150 },
      { name: '150-500', name1: '19%的选择', val_s: 150, val_e: 500 },
    ],
  }),
  'index/search_list': (fields, { origin }) => {
    const { searchtype, keyword = '', page } = fields
    // "2" asks for shops, any other value for goods. Shops use the keyword alone; category, price,
    // filters and order have no effect on them.
    const rows: (FoundGoods | FoundShop)[] =
      searchtype === '2'
        ? shops
            .filter(shop => shop.name.includes(keyword) || matchingGoods(shop, keyword).length)
            .map(shop => shopRow(shop, keyword, origin))
        : findGoods(fields).map(one => goodsRow(one, origin))
    return pageOf(rows, page)
  },
} satisfies Partial<Handlers>
