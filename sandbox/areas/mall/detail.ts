import type { GoodsRecord, GoodsSource } from '@/areas/mall/goods/api'
import type { Handlers } from '../../core/handlers'
import { people, picture, type Person } from '../../core/people'
import { yuan } from '../../core/money'
import { refuse } from '../../core/refuse'
import { regionsUnder } from '../../core/regions'
import { redPacketGoods } from '../promotion/redPacket/packets'
import { evaluationsOf } from './evaluations'
import { cheapest, goods, type Goods } from './goods'
import { offersFor } from './offers'
import { favourites, leaveFootprint } from './saved/tables'
import { categories, shops } from './shops'
import { skuFields, specGroups } from './skus'

const favourite = (user: Person | undefined, one: Goods) =>
  favourites.find(row => row.user === user?.id && row.goods === one.id)

/** Tags, service text and attributes shared by all goods of a top-level category. */
const departments: Record<string, { tags: string[]; service: string; attributes: Record<string, string> }> = {
  食品生鲜: {
    tags: ['坏单包赔', '产地直发', '48小时发货'],
    service: '坏单包赔 · 极速退款',
    attributes: { 产地: '云南大理', 保质期: '见包装', 储存方式: '阴凉干燥处，开封后冷藏', 包装方式: '防震纸箱' },
  },
  茶饮酒水: {
    tags: ['正品保证', '当季新货', '48小时发货'],
    service: '正品保证 · 7天无理由退货',
    attributes: { 产地: '云南', 保质期: '18个月', 储存方式: '密封、避光、防潮', 生产许可证: 'SC11453290100000' },
  },
  服饰鞋包: {
    tags: ['7天无理由', '送运费险', '48小时发货'],
    service: '7天无理由退货 · 送运费险',
    attributes: { 适用季节: '四季', 洗涤说明: '30℃以下手洗', 吊牌: '齐全', 执行标准: 'GB 18401-2010 B类' },
  },
}
const other = {
  tags: ['7天无理由', '质保一年', '48小时发货'],
  service: '',
  attributes: { 品牌: '自有品牌', 产地: '中国大陆', 质保: '一年', 包装清单: '商品×1、说明书×1' },
}
const departmentOf = ({ category }: Goods) =>
  departments[categories.get(categories.get(category)!.parent)!.name] ?? other

const remote = /西藏|新疆|青海|内蒙古/
const abroad = /香港|澳门|台湾/
const freights = ({ notTo, freight }: Goods) =>
  regionsUnder('', 1).map(({ name }) => {
    const refused = notTo.includes(name) || abroad.test(name)
    return {
      ftr_province_name: name,
      ftr_region_status: refused ? '不配送' : '可配送',
      ftr_freight: yuan(refused ? 0 : freight + (remote.test(name) ? 1000 : 0)),
    }
  })

/** HTML as merchants write it: text with raw line breaks, and pictures. */
const description = ({ title, about, pictures }: Goods, origin: string) => `
<p><strong>${title}</strong></p>
<p>${about.replace('，', '，\n')}</p>
${pictures.map(path => `<p><img src="${picture(path, origin)}" width="640" height="640"></p>`).join('')}
<h3>购买须知</h3>
<ul><li>下单后 48 小时内发出，节假日顺延。</li><li>收到后请当面验货，有问题请联系客服。</li><li>图片为实物拍摄，因光线不同可能略有色差。</li></ul>`

function record(one: Goods, user: Person | undefined, origin: string): GoodsRecord {
  const shop = shops.get(one.shop)!
  const shopGoods = goods.filter(other => other.shop === one.shop)
  const { price, fullPrice, points } = cheapest(one)
  const { tags, service, attributes } = departmentOf(one)
  return {
    goods: {
      goods_id: one.id,
      long_title: one.title,
      multi_images: one.pictures.map(path => picture(path, origin)),
      price: yuan(price),
      no_price: yuan(fullPrice),
      integral_price: points,
      num_tag: redPacketGoods.get(one.id)?.tags,
      tag: tags,
      spec_title: one.specs.map(({ name }) => name).join(' '),
      attr_title: Object.keys(attributes).join(' '),
      deli_place: '云南大理',
      freight: one.freight ? `${yuan(one.freight)}元` : '包邮',
      sales_sort: one.sold,
      freight_remark: service,
      evaluate_num: evaluationsOf(one).length,
      content: description(one, origin),
      is_collect: favourite(user, one) ? 1 : 0,
      is_login: user ? 1 : 0,
      has_final_address: user?.region ? 1 : 0,
    },
    coupon: offersFor(shop, user),
    goods_attr: Object.entries(attributes).map(([attr_name, attr_value]) => ({ attr_name, attr_value })),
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
      shop_sales_sort: shopGoods.reduce((sum, { sold }) => sum + sold, 0),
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
  const one = goods.get(id)
  return one && (!source || one.source === (source as GoodsSource)) ? one : refuse('商品已下架')
}

export const goodsDetail = {
  'goods/detail': ({ id, source }, { visitor, origin }) => {
    const one = onSale(id, source)
    if (visitor && one.source === 'mall') leaveFootprint(visitor, one)
    return record(one, visitor, origin)
  },
  'goods/collectGoods': ({ goods_id, type }, { user }) => {
    for (const one of goods_id.split(',').map(id => onSale(id))) {
      const kept = favourite(user, one)
      if (!kept) favourites.add({ user: user.id, goods: one.id })
      else if (type !== '1') favourites.remove(kept)
    }
    return null
  },
} satisfies Partial<Handlers>
