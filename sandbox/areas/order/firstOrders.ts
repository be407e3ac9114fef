import { applicationOrders } from '../agent/applications/seed'
import { earlierSales, timeIn } from '../live/earlier'
import { catalogued, goodsNamed } from '../mall/goods'
import { shopOrders } from '../merchant/orders/seed'
import { people } from '../../core/people'
import { minute } from '../../core/time'
import { seededParcels } from './logistics/seed'
import type { OrderRecord } from './orders'
import { basket, line, order, service } from './seedOrder'

/** The shopper has orders of every kind; user 9 has a thousand, for scroll tests. */
export function firstOrders(): OrderRecord[] {
  const shopper = people.get(1)!
  const [mall, points, partners] = [catalogued('mall'), catalogued('integral'), catalogued('daili')]
  const any = (id: number) => {
    const one = mall[(id * 7) % mall.length]!
    return line(one, id % 3 ? 1 : 2, one.skus[id % one.skus.length])
  }
  const ofShop = (shop: number, count: number) => mall.filter(one => one.shop === shop).slice(0, count)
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
    basket(shopper, 2002, 1, [mall[1]!, mall[3]!, mall[9]!]),
    order(shopper, 2003, 2, service('苍山下午茶双人套餐')),
    order(shopper, 2004, 1, service('周末花艺体验课 含花材'), { atShop: true }),
    order(shopper, 2005, 2, any(2005), { refund: 1 }),
    order(shopper, 2006, 5, service('洱海酸辣鱼四人餐'), { refund: 2 }),
    order(shopper, 2007, 3, service('上门换锁芯 含C级锁芯')),
    order(shopper, 2009, 2, line(partners[3]!), { source: 'cloud_store_out', fromWarehouse: true }),
    order(shopper, 2010, 4, line(points[4]!)),
    order(shopper, 2011, 0, tea(), { madeAt: Date.now() - 600 * minute }),
    order(shopper, 2012, 1, tea(), { discount: 1000, points: 500, pointsOff: 500 }),
    order(shopper, 2013, 4, tea()),
    basket(shopper, 2014, 2, ofShop(2, 2), { parcels: seededParcels.twoNumbers }),
    basket(shopper, 2015, 2, ofShop(3, 2), { parcels: seededParcels.oneNumber }),
    basket(shopper, 2016, 2, ofShop(1, 8), { parcels: seededParcels.everyState }),
    basket(shopper, 2017, 2, ofShop(4, 1), { parcels: seededParcels.unknownNumber }),
    basket(shopper, 2018, 2, ofShop(5, 4), { parcels: seededParcels.twenty }),
    basket(shopper, 2019, 3, ofShop(2, 2)),
    basket(shopper, 2020, 3, ofShop(4, 2), { refund: 2 }),
    basket(shopper, 2021, 3, ofShop(5, 1), { refund: 2 }),
    basket(shopper, 2022, 5, ofShop(6, 1), { refund: 2 }),
    ...shopOrders(),
    ...applicationOrders(),
    ...Array.from({ length: 1000 }, (_, i) => order(people.get(9)!, 5000 + i, states[(i % 10) + 2]!, any(5000 + i))),
  ]
}
