import { people } from '../../../core/people'
import { day, hour } from '../../../core/time'
import { goods, goodsNamed } from '../../mall/goods'
import type { OrderRecord } from '../../order/orders'
import { basket, line, order, service } from '../../order/seedOrder'

type More = Partial<OrderRecord>
const customer = (id: number) => people.get(2601 + (id % 3))!

/** Orders of every status for the online shop and the store of 13800000004, and a thousand for the shop of 13800000008. */
export function shopOrders(): OrderRecord[] {
  const bought = (id: number, status: OrderRecord['status'], words: string[], more?: More) =>
    basket(customer(id), id, status, words.map(goodsNamed), more)
  const booked = (id: number, status: OrderRecord['status'], more?: More) =>
    order(customer(id), id, status, service(id % 2 ? '苍山下午茶双人套餐' : '手作茶点与工夫茶体验'), more)
  const ago = (ms: number) => ({ madeAt: Date.now() - ms, paidAt: Date.now() - ms })
  const furniture = goods.filter(({ shop, source }) => shop === 5 && source === 'mall')

  return [
    bought(3001, 1, ['古树普洱', '盖碗茶具'], { ...ago(hour / 2), message: '送人用，请不要放价签。' }),
    bought(3002, 0, ['冷萃冻干']),
    bought(3003, 2, ['雨前云雾'], { commission: 1280 }),
    bought(3004, 3, ['青梅酒']),
    bought(3005, 4, ['玫瑰鲜花饼']),
    bought(3006, 5, ['港式奶茶']),
    bought(3007, 1, ['黄油曲奇'], { source: 'free_goods', discount: 4200, paidBy: 'zero' }),

    // Those of the refunds in `../refunds/seed.ts`.
    bought(3011, 3, ['古树普洱', '黄油曲奇'], { refund: 1, commission: 2100 }),
    bought(3012, 1, ['手冲咖啡豆'], { refund: 1 }),
    bought(3013, 3, ['青梅酒'], { refund: 1 }),
    bought(3014, 3, ['盖碗茶具'], { refund: 2 }),
    bought(3015, 3, ['冷萃冻干'], { refund: 2 }),
    bought(3016, 5, ['港式奶茶'], { refund: 2 }),
    bought(3017, 5, ['雨前云雾'], { refund: 2 }),
    ...[3018, 3019, 3020, 3021].map(id => bought(id, 4, ['玫瑰鲜花饼'])),

    booked(3031, 1, { ...ago(2 * hour), discount: 1000, points: 550, pointsOff: 550, luckyOff: 200 }),
    booked(3032, 2, { atShop: true, madeAt: Date.now() - 4 * day }),
    booked(3033, 0),
    booked(3034, 3),
    booked(3035, 4),
    booked(3036, 1, { refund: 1, discount: 500, points: 300, pointsOff: 300 }),
    booked(3037, 5, { refund: 2 }),

    ...Array.from({ length: 1000 }, (_, i) =>
      order(people.get(2604)!, 4000 + i, i % 10 ? 4 : 3, line(furniture[i % furniture.length]!)),
    ),
  ]
}
