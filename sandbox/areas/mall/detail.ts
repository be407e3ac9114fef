/*
 * Builds the goods page's data and keeps a user's favourites. The detail request first checks that
 * the goods are on sale and come from the requested source, then records a footprint, then
 * assembles the record from shop, SKUs, freight, offers and evaluations. It works without a
 * signed-in user, while collecting needs one.
 */
import type { GoodsRecord, GoodsSource } from '@/areas/mall/goods/api'
import { nullIfEmpty, type Handlers } from '../../core/handlers'
import { people, picture, type Person } from '../../core/people'
import { yuan } from '../../core/money'
import { refuse } from '../../core/refuse'
import { provinces } from '../../core/regions'
import { sum } from '../../core/rows'
import { redPacketGoods } from '../promotion/redPacket/packets'
import { completeTask } from '../promotion/points/tasks'
import { evaluationsOf } from './evaluations'
import { freightRange, freightTo, isDeliveredTo } from './freight'
import { cheapest, goods, type Goods } from './goods'
import { descriptionOf, isOnSale } from './listing'
import { offersFor } from './offers'
import { favourites, leaveFootprint } from './saved/tables'
import { shops } from './shops'
import { skuFields, specGroups } from './skus'

/**
 * Without a user the id is undefined and matches no row, so the goods show as not collected.
 */
const favourite = (user: Person | undefined, one: Goods) =>
  favourites.find(row => row.user === user?.id && row.goods === one.id)

/** What the merchant promises: a short tag, and the words on the goods page. */
const promises: Record<number, [tag: string, remark: string]> = {
  1: ['7天无理由', '7天无理由退换'],
  2: ['48小时发货', '48小时内发货'],
  3: ['正品保障', '正品保障'],
}

/**
 * Every province gets an entry, including those the goods aren't delivered to.
 */
const freights = (one: Goods) =>
  provinces().map(({ name }) => ({
    ftr_province_name: name,
    ftr_region_status: isDeliveredTo(one, name) ? '可配送' : '不配送',
    ftr_freight: yuan(freightTo(one, name)),
  }))

function freightText(one: Goods) {
  const [lowest, highest] = freightRange(one)
  // The Set merges equal ends: 800 and 800 give one amount, 0 and 1200 a range joined by "-". Only
  // a highest freight of 0 counts as free.
  return highest ? `${[...new Set([lowest, highest])].map(yuan).join('-')}元` : '包邮'
}

/**
 * SKUs are keyed by their joined values, and a SKU without values by the goods id. The buyers
 * shown depend on the number sold: 13 sold gives 13 % 5 = 3 people, starting from the second
 * person in the table.
 */
function record(one: Goods, user: Person | undefined, origin: string): GoodsRecord {
  const shop = shops.get(one.shop)!
  // Goods off sale count neither towards the shop's number of goods nor towards its sales.
  const shopGoods = goods.filter(other => other.shop === one.shop && isOnSale(other))
  const { price, fullPrice, points } = cheapest(one)
  // Codes without an entry in promises are dropped, so codes 1 and 9 give one tag and one remark.
  const promised = one.protections.flatMap(code => (promises[code] ? [promises[code]] : []))
  return {
    goods: {
      goods_id: one.id,
      long_title: one.title,
      multi_images: one.pictures.map(path => picture(path, origin)),
      price: yuan(price),
      no_price: yuan(fullPrice),
      integral_price: points,
      num_tag: redPacketGoods.get(one.id)?.tags,
      tag: promised.map(([tag]) => tag),
      spec_title: one.specs.map(({ name }) => name).join(' '),
      attr_title: one.parameters.map(({ name }) => name).join(' '),
      deli_place: '云南大理',
      freight: freightText(one),
      sales_sort: one.sold,
      freight_remark: promised.map(([, remark]) => remark).join(' · '),
      evaluate_num: evaluationsOf(one).length,
      content: descriptionOf(one, origin),
      is_collect: favourite(user, one) ? 1 : 0,
      is_login: user ? 1 : 0,
      has_final_address: user?.region ? 1 : 0,
    },
    coupon: nullIfEmpty(offersFor(shop, user)),
    goods_attr: nullIfEmpty(one.parameters.map(({ name, val }) => ({ attr_name: name, attr_value: val }))),
    goods_spec: specGroups(one),
    sku_list: Object.fromEntries(
      one.skus.map(sku => [
        sku.values.join('') || one.id,
        {
          id: sku.id,
          sku_value: sku.values.length ? JSON.stringify(sku.values) : '',
          integral_price: sku.points,
          ...skuFields(sku, origin),
        },
      ]),
    ),
    shop: {
      shop_id: shop.id,
      shop_name: shop.name,
      shop_headimage: picture(shop.picture, origin),
      shop_goods_num: shopGoods.length,
      shop_sales_sort: sum(shopGoods, ({ sold }) => sold),
      shop_user_id: shop.owner,
    },
    freight_list: freights(one),
    order_roll: people.all.slice(1, 1 + (one.sold % 5)).map(({ avatar, nickname }, i) => ({
      avatar: picture(avatar, origin),
      nickname,
      intro: `已有${3 + ((one.id + i * 5) % 11)}人购买`,
    })),
  }
}

const onSale = (id: string, source?: string) => {
  // Missing goods, goods off sale and goods from another source get the same refusal. Without a
  // source, goods from any source pass.
  const one = goods.get(id)
  return one && isOnSale(one) && (!source || one.source === (source as GoodsSource)) ? one : refuse('商品已下架')
}

export const goodsDetail = {
  'goods/detail': ({ id, source }, { visitor, origin }) => {
    const one = onSale(id, source)
    // Only signed-in visitors leave footprints, and only on goods whose source is "mall".
    if (visitor && one.source === 'mall') leaveFootprint(visitor, one)
    return record(one, visitor, origin)
  },
  'goods/collectGoods': ({ goods_id, type }, { user }) => {
    // All ids are looked up before the loop body runs, so one unknown id refuses the request
    // before any favourite changes.
    for (const one of goods_id.split(',').map(id => goods.get(id) ?? refuse('商品已下架'))) {
      const kept = favourite(user, one)
      // Type "1" only adds and leaves what is already kept. Any other type toggles: goods not yet
      // kept are added, kept ones are removed.
      if (!kept) favourites.add({ user: user.id, goods: one.id })
      else if (type !== '1') favourites.remove(kept)
      // Uses the state from before the change, so the task counts when a favourite is added and
      // not when one is removed.
      if (!kept) completeTask(user, 'favourite')
    }
    return null
  },
} satisfies Partial<Handlers>
