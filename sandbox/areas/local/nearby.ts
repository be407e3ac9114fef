/*
 * Answers the requests for browsing nearby shops and their services. A store and a mall shop share
 * one id: the shop gives name and star, the store gives address, position, hours and pictures.
 * Lists start from the stores around the requested point, are filtered, and only then cut into
 * pages. The lookups storeOf and serviceOf are exported because ordering uses them too, so both
 * refuse the same ids.
 */
import type { Category, ShopRow } from '@/areas/local/api'
import { pageOf, type Handlers } from '../../core/handlers'
import { yuan } from '../../core/money'
import { picture } from '../../core/people'
import { refuse } from '../../core/refuse'
import { landmarks } from '../../services/map/places'
import { followOf } from '../mall/shop/follows'
import { shops } from '../mall/shops'
import { isOnSale } from '../mall/listing'
import { serviceDetailOf, services, servicesOf } from './services'
import { isOpenNow, stores, storesNear, type Store } from './stores'
import { trades } from './trades'

/**
 * A missing, zero or non-numeric coordinate drops the pair: '30.6' with an empty `lan` gives the
 * Chengdu landmark.
 */
const pointOf = (lat = '', lan = '') =>
  Number(lat) && Number(lan) ? { latitude: Number(lat), longitude: Number(lan) } : landmarks.chengdu

export const storeOf = (id: string | undefined) => stores.get(id) ?? refuse('店铺不存在')
/**
 * A service that is no longer on sale is refused like one that doesn't exist, which also keeps it
 * from being ordered.
 */
export const serviceOf = (id: string | undefined) =>
  services.find(one => String(one.id) === id && isOnSale(one)) ?? refuse('商品不存在或已下架')

/** What the lists and the shop's page both tell. Like the real host, it sends decimals as texts. */
function storeFields(store: Store) {
  const { id, name, star } = shops.get(store.id)!
  return {
    shop_id: id,
    shop_name: name,
    shop_star: star,
    shop_address: store.address,
    shop_lat: String(store.position?.latitude ?? ''),
    shop_lan: String(store.position?.longitude ?? ''),
  }
}

/**
 * The sources 'epc' and 'base' select by kind and ignore the category. Otherwise the category
 * counts only when it is a number other than 0, so '' and '0' let every store through. An empty
 * keyword matches any name.
 */
function fits(store: Store, source = '', category = '', keyword = '') {
  const isKind = source === 'epc' || source === 'base'
  if (isKind ? store.kind !== source : Number(category) && store.category !== Number(category)) return false
  return shops.get(store.id)!.name.includes(keyword.trim())
}

export const nearby = {
  'nearby/index': ({ lat, lan }, { origin }) => {
    // Trades without a store near the point get no entry; the entries 100 and 101 are there
    // regardless.
    const present = new Set(storesNear(pointOf(lat, lan)).map(({ store }) => store.category))
    const entry = (cate_id: number, name: string, path: string, emoji: string): Category => ({
      cate_id,
      name,
      path,
      image: picture(`pic/${emoji}.png?bare`, origin),
    })
    return {
      category: [
        entry(100, '体验中心', 'epc', 'department-store'),
        ...trades
          .filter(({ id }) => present.has(id))
          .map(({ id, name, path, stores }) => entry(id, name, path, Object.values(stores)[0]!)),
        entry(101, '更多', 'more', 'compass'),
      ],
    }
  },
  'nearby/shopList': ({ lat, lan, page, page_limit, source, cate_id, keyword }, { origin }) => {
    // Filtering comes before paging, so that pages are full and the totals fit the search. A
    // missing or zero page_limit means 10 rows.
    const fitting = storesNear(pointOf(lat, lan)).filter(({ store }) => fits(store, source, cate_id, keyword))
    const found = pageOf(fitting, page, Number(page_limit) || 10)
    return {
      ...found,
      data: found.data.map(({ store, kilometres }): ShopRow => ({
        ...storeFields(store),
        shop_cover_image: store.pictures[0] ? picture(store.pictures[0], origin) : '',
        open_time: store.hours.join('-'),
        distance: kilometres === undefined ? '' : Number(kilometres.toFixed(4)),
      })),
    }
  },
  'nearby/shopDetail': ({ shop_id }, { visitor, origin }) => {
    const store = storeOf(shop_id)
    return {
      shop_info: {
        ...storeFields(store),
        shop_images: store.pictures.map(path => picture(path, origin)),
        focus: followOf(visitor, shops.get(store.id)!) ? 1 : 0,
        is_business: isOpenNow(store) ? 1 : 0,
        shop_open_time: store.hours.join('-'),
        shop_tell: store.phone,
      },
    }
  },
  'nearby/shopDetailGoodsList': ({ shop_id, page }, { origin }) =>
    pageOf(
      servicesOf(storeOf(shop_id).id).map(({ title, pictures, skus }) => ({
        thumb: picture(pictures[0]!, origin),
        sg_title: title,
        sg_price: yuan(skus[0]!.fullPrice),
      })),
      page,
    ),
  'nearby/goodsDetail': ({ id }, { origin }) => {
    const { title, pictures, groups, remark, rules, skus } = serviceOf(id)
    // The first sku stands for the whole service here, and purchaseOf sells that same one. The
    // ordinary price is fullPrice, and `price` is the member's.
    const { price, fullPrice, stock } = skus[0]!
    return {
      sg_title: title,
      sg_goods_img: pictures.map(path => picture(path, origin)),
      sg_service_detail: serviceDetailOf({ groups }),
      sg_service_remark: remark,
      sg_service_rule: rules.map(rule => `${rule.title}：${rule.text}`),
      sg_price: yuan(fullPrice),
      vip_price: yuan(price),
      sg_stock: stock,
    }
  },
} satisfies Partial<Handlers>
