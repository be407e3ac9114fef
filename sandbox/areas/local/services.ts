import { yuan } from '../../core/money'
import { table } from '../../core/tables'
import type { Goods } from '../mall/goods'
import { isOnSale, listing, type Listing } from '../mall/listing'
import { storeSeeds } from './storeSeeds'
import type { Offer } from './trades'

/** What a local shop sells. It is `Goods` with one SKU, so that orders, stock and refunds treat it like any other. */
export interface Service extends Goods {
  /** What it consists of. Prices are in cents. */
  groups: { name: string; items: { name: string; count: string; price: number }[] }[]
  /** HTML from the merchant. */
  remark: string
  rules: { title: string; text: string }[]
  /** The percentage of the total that points and lucky bags may pay. */
  caps: { points: number; lucky: number }
  /** The back office's list gets a text for its pictures that is no JSON. */
  hasBrokenPictures?: boolean
}

const rules = [
  { title: '有效期', text: '购买后90天内有效，周末、节假日通用' },
  { title: '预约', text: '无需预约，高峰时段可能需要等位' },
  { title: '使用方式', text: '到店出示订单二维码，由商家验证' },
]

/** Goods with one SKU at a price in cents, as an order's line needs them. */
export function simpleGoods(id: number, shop: number, title: string, picture: string, price: number): Goods {
  const sku = { id, values: [], price, fullPrice: price, points: 0, stock: 0, picture }
  const unused = { category: 0, specs: [], ...listing({ createdAt: 0 }) }
  return { id, source: 'mall', shop, title, pictures: [picture], skus: [sku], sold: 0, ...unused }
}

type Extras = Partial<Pick<Service, 'groups' | 'remark' | 'caps' | 'hasBrokenPictures'> & Listing> & { stock?: number }

function service(
  id: number,
  shop: number,
  [title, amount, emoji]: Offer,
  { stock = 99, ...extras }: Extras = {},
): Service {
  const goods = simpleGoods(id, shop, title, `pic/${emoji}.png`, Math.round(amount * 100))
  const fullPrice = Math.ceil(amount * 1.25) * 100
  Object.assign(goods.skus[0]!, { fullPrice, stock })
  return {
    ...goods,
    seededTitle: title,
    pictures: [...goods.pictures, `pic/${emoji}.png?h=${(id * 67) % 360}`],
    sold: (id * 37) % 900,
    groups: [{ name: '服务内容', items: [{ name: title, count: '1份', price: fullPrice }] }],
    remark: '',
    rules,
    caps: { points: 10, lucky: 20 },
    ...extras,
  }
}

const group = (name: string, ...items: [name: string, count: string, yuan: number][]) => ({
  name,
  items: items.map(([name, count, amount]) => ({ name, count, price: amount * 100 })),
})

/** More services of 阿岚茶室（古城店）, for its back office: a third page on sale, and some in every other status. */
const teaRoomOffers: [Offer, Extras?][] = [
  [['白族三道茶体验', 38, 'teacup-without-handle'], { giveaway: 1 }],
  [['烤茶一罐 可续水', 28, 'fire'], { giveaway: 2 }],
  [['自带茶叶 茶位费', 20, 'chair'], { hasBrokenPictures: true }],
  ...['感通绿茶', '凤庆滇红', '月光白', '十年陈普洱', '茉莉龙珠'].flatMap((tea, index): [Offer][] => [
    [[`${tea} 单人盖碗`, 32 + index * 6, 'teacup-without-handle']],
    [[`${tea} 双人壶泡`, 58 + index * 10, 'teapot']],
    [[`${tea} 四人包间`, 138 + index * 20, 'tea-tray']],
  ]),
  [['春茶采摘半日游', 158, 'seedling'], { status: 1 }],
  [['养生茶疗', 198, 'herb'], { status: 3, reviewRemark: '请勿宣传疗效' }],
  [['中秋赏月茶会', 128, 'full-moon'], { status: 2 }],
  [['亲子压茶饼', 98, 'moon-cake'], { status: 5 }],
  [['古琴雅集', 88, 'musical-notes'], { status: 6, stock: 0 }],
  [['开业品茶券', 9.9, 'ticket'], { status: 0 }],
]

/** Ids begin at 9001: evaluations and refunds name services and the mall's goods alike by id. */
export const services = table<Service>('services', () => {
  let id = 9000
  return [
    service(++id, 7, ['苍山下午茶双人套餐', 128, 'teapot'], {
      groups: [
        group('茶饮二选一', ['感通绿茶', '1壶', 68], ['十年陈普洱', '1壶', 68]),
        group('茶点', ['玫瑰鲜花饼', '4块', 32], ['烤乳扇', '2份', 30], ['时令果盘', '1份', 30]),
      ],
      remark: '<p>二楼靠窗的位置看得见苍山，<b>下午三点以后</b>光线最好。</p><p>可免费续水，茶点可打包。</p>',
    }),
    service(++id, 7, ['手作茶点与工夫茶体验', 88, 'teacup-without-handle'], {
      remark: `<p>茶艺师全程带做，约90分钟。</p><script>document.title = 'script ran'</script><img src="/files/pic/teapot.png" width="120" onload="document.title = 'script ran'">`,
    }),
    service(++id, 7, ['新客品茶一盏', 9.9, 'leaf-fluttering-in-wind'], {
      groups: [],
      caps: { points: 50, lucky: 100 },
    }),
    service(++id, 7, ['古树茶私人品鉴会', 368, 'deciduous-tree'], { stock: 1 }),
    service(++id, 8, ['洱海酸辣鱼四人餐', 198, 'pot-of-food'], {
      groups: [
        group('主菜', ['酸辣鱼', '1锅', 128], ['雕梅扣肉', '1份', 58]),
        group('配菜与主食', ['海菜芋头汤', '1份', 38], ['米饭', '4碗', 24]),
      ],
    }),
    service(++id, 8, ['雨季野生菌火锅', 268, 'brown-mushroom'], { stock: 0 }),
    service(++id, 9, ['上门换锁芯 含C级锁芯', 89, 'key']),
    service(++id, 9, ['配钥匙一把', 1.15, 'old-key']),
    service(++id, 10, ['周末花艺体验课 含花材', 168, 'bouquet']),
    ...storeSeeds()
      .filter(store => store.id % 9 !== 0)
      .flatMap(store => store.trade.offers.map(offer => service(++id, store.id, offer))),
    ...teaRoomOffers.map(([offer, extras]) => service(++id, 7, offer, extras)),
  ]
})

/** What buyers find in a store. */
export const servicesOf = (shop: number) => services.filter(one => one.shop === shop && isOnSale(one))

/** The groups as the host sends them, to buyers and to the back office. */
export const serviceDetailOf = ({ groups }: Pick<Service, 'groups'>) =>
  groups.map(({ name, items }) => ({
    class_name: name,
    attribute: items.map(item => ({ name: item.name, num: item.count, price: yuan(item.price) })),
  }))
