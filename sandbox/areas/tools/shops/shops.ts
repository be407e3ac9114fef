import type { FoundShop } from '@/areas/tools/api'
import type { Position } from '@/kit/device'
import { pageOf } from '../../../core/handlers'
import { refuse } from '../../../core/refuse'
import { table } from '../../../core/tables'
import { kilometresBetween, landmarks, noise, placeAt } from '../../../services/map/places'

/** Each trade with the endings of its shops' names. The first ones have the most shops. */
export const trades = Object.entries({
  美食: '小馆 火锅 米线店 烧烤',
  酒店: '客栈 民宿 酒店',
  超市: '超市 便利店',
  茶叶: '茶庄 茶室',
  美容: '美容院 美甲店',
  服装: '服饰 扎染坊',
  水果: '鲜果 果园',
  药店: '大药房',
  健身: '健身房 瑜伽馆',
  汽修: '汽修厂 洗车行',
  花店: '花坊',
  烘焙: '面包房',
  咖啡: '咖啡馆',
  书店: '书屋',
  母婴: '母婴店',
  宠物: '宠物之家',
  眼镜: '眼镜行',
  家居: '家居馆',
  摄影: '照相馆',
  洗衣: '洗衣店',
  五金: '五金行',
  珠宝: '银器铺',
}).map(([name, endings], at) => ({ id: at + 1, name, endings: endings.split(' ') }))

export interface Shop extends Position {
  id: number
  title: string
  trade: (typeof trades)[number]
  tel: string
  /** It is listed in the merchants' directory. */
  isAllied: boolean
  /** The host knows its distance, but sends no position. */
  isUnmapped: boolean
}

const owners = '老杨 阿婆 云边 拾光 三月 半山 小满 青禾 南风 有间 喜乐 望月 福记 一朵 四季 安然 木兰 知味 桂香'.split(
  ' ',
)

/** By turns a mobile number, two numbers, a landline, a mobile number and none. */
function telOf(id: number, areaCode: string) {
  const mobile = `139${String(10_000 + id).padStart(8, '0')}`
  const landline = `${areaCode}-${2_670_000 + id}`
  return ['', mobile, `${mobile};${landline}`, landline, mobile][id % 5]!
}

/** `count` shops on a spiral around a place: the higher the id, the farther out. */
function shopsAround(centre: Position, areaCode: string, firstId: number, count: number, reachKm: number): Shop[] {
  const narrowing = Math.cos((centre.latitude * Math.PI) / 180)
  return Array.from({ length: count }, (_, at) => {
    const id = firstId + at
    const trade = trades[at < 5 ? 0 : Math.floor(noise(id, 1) ** 2.2 * trades.length)]!
    const degrees = (0.08 + reachKm * (at / count) ** 1.4) / 111
    return {
      id,
      title: owners[at % owners.length]! + trade.endings[at % trade.endings.length],
      trade,
      tel: telOf(id, areaCode),
      latitude: centre.latitude + degrees * Math.sin(at * 2.4),
      longitude: centre.longitude + (degrees * Math.cos(at * 2.4)) / narrowing,
      isAllied: at < 5 || at % 3 > 0,
      isUnmapped: at % 50 === 3,
    }
  })
}

const shops = table<Shop>('shops of the business tools', () => [
  ...shopsAround(landmarks.dali, '0872', 1, 400, 25),
  ...shopsAround(landmarks.chengdu, '028', 401, 400, 25),
  // One chain, for trying a very long list.
  ...shopsAround(landmarks.hangzhou, '0571', 801, 1000, 9).map((shop, at) => ({
    ...shop,
    title: `湖滨便利店（${at + 1}号店）`,
    trade: trades[2]!,
  })),
])

export const matchesKeyword = ({ title, trade }: Shop, keyword: string) =>
  `${trade.name} ${title}`.includes(keyword.trim())

/** One page of the fitting shops within `metres` of a position, the nearest first. */
export function findShops(
  { lat, lng, page }: { lat: string; lng: string; page: string },
  metres: number,
  fits: (shop: Shop) => boolean,
) {
  const from = { latitude: Number(lat), longitude: Number(lng) }
  if (!from.latitude || !from.longitude) refuse('请先获取位置')
  const near = shops
    .filter(fits)
    .map(shop => ({ shop, distance: Math.round(kilometresBetween(from, shop) * 1000) }))
    .filter(({ distance }) => distance <= metres)
    .toSorted((a, b) => a.distance - b.distance)
  const found = pageOf(near, page, 20)
  return { ...found, data: found.data.map(({ shop, distance }) => rowOf(shop, distance)) }
}

const rowOf = (shop: Shop, distance: number): FoundShop => ({
  title: shop.title,
  tel: shop.tel,
  address: placeAt(shop).label,
  lat: shop.isUnmapped ? '' : shop.latitude.toFixed(6),
  lng: shop.isUnmapped ? '' : shop.longitude.toFixed(6),
  distance: shop.id % 2 ? distance : String(distance),
})
