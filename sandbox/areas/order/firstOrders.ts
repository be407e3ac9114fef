import { earlierSales, timeIn } from '../live/earlier'
import { services } from '../local/services'
import { goods, goodsNamed, type Goods } from '../mall/goods'
import { shops } from '../mall/shops'
import { people, type Person } from '../../core/people'
import { day, minute } from '../../core/time'
import { seededParcels } from './logistics/seed'
import type { OrderLine, OrderRecord } from './orders'

/** An order with timestamps and payment that fit its status. */
function order(
  user: Person,
  id: number,
  status: OrderRecord['status'],
  line: OrderLine,
  more: Partial<OrderRecord> = {},
) {
  const { source, shop, freight } = line.goods
  const points = source === 'integral' ? line.sku.points * line.count : 0
  const madeAt = Date.now() - (status ? (id % 1000) * (day + minute) + minute : 5 * minute)
  const paid = more.refund || (status && status !== 5 && !more.atShop)
  const isService = shops.get(shop)!.type === 2
  const isFulfilled = status !== 5 && status >= (isService ? 3 : 2)
  return {
    id,
    main: 70000 + id,
    user: user.id,
    shop,
    source,
    status,
    refund: 0,
    lines: [line],
    cash: points ? 0 : line.price * line.count,
    freight: points ? 0 : freight,
    discount: 0,
    points,
    to: { name: user.nickname, phone: user.mobile, address: '云南省大理白族自治州大理市下关街道苍山路88号' },
    message: '',
    paidBy: paid ? 'balance' : '',
    madeAt,
    paidAt: paid ? madeAt + 2 * minute : undefined,
    shippedAt: isFulfilled ? madeAt + 600 * minute : undefined,
    receivedAt: isFulfilled && status >= 3 ? madeAt + 720 * minute : undefined,
    ...more,
  } satisfies OrderRecord
}
const line = (one: Goods, count = 1, sku = one.skus[0]!): OrderLine => ({ goods: one, sku, count, price: sku.price })

/** An order line for a service that is redeemed at a local shop. */
const service = (title: string) => line(services.find(one => one.title === title)!)

/** The shopper has orders of every kind; user 9 has a thousand, for scroll tests. */
export function firstOrders(): OrderRecord[] {
  const shopper = people.get(1)!
  const from = (source: Goods['source']) => goods.filter(one => one.source === source)
  const [mall, points, partners] = [from('mall'), from('integral'), from('daili')]
  const any = (id: number) => {
    const one = mall[(id * 7) % mall.length]!
    return line(one, id % 3 ? 1 : 2, one.skus[id % one.skus.length])
  }
  const ofShop = (shop: number, count: number) => mall.filter(one => one.shop === shop).slice(0, count)
  /** An order of several lines from one shop. */
  const basket = (id: number, status: OrderRecord['status'], all: Goods[], more?: Partial<OrderRecord>) => {
    const lines = all.map(one => line(one))
    const cash = lines.reduce((sum, { price }) => sum + price, 0)
    return order(shopper, id, status, lines[0]!, { lines, cash, ...more })
  }
  const tea = () => service('手作茶点与工夫茶体验')
  const states = [0, 0, 1, 2, 2, 2, 3, 3, 4, 4, 4, 5] as const
  return [
    ...Array.from({ length: 36 }, (_, i) => order(shopper, 1000 + i, states[i % 12]!, any(1000 + i))),
    ...earlierSales.map(([buyer, historyId, word, status], i) => {
      const madeAt = timeIn(historyId, 15 + i)
      const sale = { historyId, madeAt, paidAt: madeAt + minute, shippedAt: madeAt + 600 * minute }
      return order(people.get(buyer)!, 1800 + i, status, line(goodsNamed(word)), sale)
    }),
    order(shopper, 2001, 0, line(points[0]!)),
    basket(2002, 1, [mall[1]!, mall[3]!, mall[9]!]),
    order(shopper, 2003, 2, service('苍山下午茶双人套餐')),
    order(shopper, 2004, 1, service('周末花艺体验课 含花材'), { atShop: true }),
    order(shopper, 2005, 2, any(2005), { refund: 1 }),
    order(shopper, 2006, 5, service('洱海酸辣鱼四人餐'), { refund: 2 }),
    order(shopper, 2007, 3, service('上门换锁芯 含C级锁芯')),
    order(shopper, 2008, 2, line(partners[0]!), { source: 'shengou', application: 1 }),
    order(shopper, 2009, 2, line(partners[3]!), { source: 'cloud_store_out', fromWarehouse: true }),
    order(shopper, 2010, 4, line(points[4]!)),
    order(shopper, 2011, 0, tea(), { madeAt: Date.now() - 600 * minute }),
    order(shopper, 2012, 1, tea(), { discount: 1000, points: 500, pointsOff: 500 }),
    order(shopper, 2013, 4, tea()),
    basket(2014, 2, ofShop(2, 2), { parcels: seededParcels.twoNumbers }),
    basket(2015, 2, ofShop(3, 2), { parcels: seededParcels.oneNumber }),
    basket(2016, 2, ofShop(1, 8), { parcels: seededParcels.everyState }),
    basket(2017, 2, ofShop(4, 1), { parcels: seededParcels.unknownNumber }),
    basket(2018, 2, ofShop(5, 4), { parcels: seededParcels.twenty }),
    basket(2019, 3, ofShop(2, 2)),
    basket(2020, 3, ofShop(4, 2), { refund: 2 }),
    basket(2021, 3, ofShop(5, 1), { refund: 2 }),
    basket(2022, 5, ofShop(6, 1), { refund: 2 }),
    ...Array.from({ length: 1000 }, (_, i) => order(people.get(9)!, 5000 + i, states[(i % 10) + 2]!, any(5000 + i))),
  ]
}
