/*
 * Builds the starting applications and the orders that belong to some of them from one short list
 * of seeds. firstApplications fills the applications table and applicationOrders yields the order
 * rows. Both pass a seed with its list position to fromSeed, so goods, price and total agree
 * between the two. Times count back from now, so the data doesn't age.
 */
import type { Receiver } from '@/areas/agent/applications/api'
import { day, hour } from '../../../core/time'
import { catalogued } from '../../mall/goods'
import { orderLine } from '../../order/lines'
import type { OrderRecord } from '../../order/orders'
import { licence } from './art'
import { bandOf, orderFor } from './terms'
import type { ApplicationRecord } from './types'

/**
 * Fields left out fall back in fromSeed: the user to 3, payment in beans to false.
 */
type Seed = Partial<Pick<ApplicationRecord, 'user' | 'order' | 'billNumber' | 'isInBeans'>> & {
  id: number
  status: ApplicationRecord['status']
  /** The status of its order, if it has one. */
  orderStatus?: OrderRecord['status']
  /**
   * Makes the price and the refund 0, which a submitted form can't do unless the band starts at 0.
   */
  isFree?: boolean
}

/** Newest first. They are user 3's, but for the last. */
const seeds: Seed[] = [
  { id: 701, status: 1 },
  { id: 702, status: 2 },
  { id: 703, status: 0 },
  { id: 704, status: 1, order: 2904, orderStatus: 2, billNumber: 'SF1428800731' },
  { id: 705, status: 1, order: 2905, orderStatus: 1 },
  { id: 706, status: 1, isInBeans: true },
  { id: 707, status: 1, isFree: true },
  { id: 708, status: 1, order: 2908, orderStatus: 5 },
  ...Array.from({ length: 8 }, (_, index): Seed => ({ id: 709 + index, status: index % 2 ? 2 : 1 })),
  { id: 1, user: 1, status: 1, order: 2008, orderStatus: 2, billNumber: 'YT7460021388' },
]
/** Copies of the users' first addresses: an application keeps its own, whatever becomes of the address book. */
const receivers: Record<number, Receiver> = {
  1: {
    id: 1,
    name: '周小满',
    phone: '13800000001',
    area_name: '云南省大理白族自治州大理市',
    address: '下关街道苍山路88号海棠苑3栋201',
  },
  3: {
    id: 3,
    name: '周满仓',
    phone: '13800000003',
    area_name: '云南省大理白族自治州剑川县',
    address: '沙溪镇寺登街5号',
  },
}
const shopNames = ['小满农场', '沙溪寺登街店', '剑川金华店', '鹿野户外', '青禾家居', '山木手作']
/**
 * User 3's refused seeds stand at odd positions, so the position is halved before it picks a
 * reason; otherwise they would all get the second. Positions 9 and 11 give the first and the
 * second.
 */
const reasons = ['营业执照照片不清晰，请重新上传', '店铺地址与营业执照上的经营场所不一致']

function fromSeed({ isFree, user = 3, ...seed }: Seed, index: number): ApplicationRecord {
  // The position picks the goods, so each of user 3's 16 seeds has its own, and the mall catalogue
  // needs at least that many with stock in their first SKU.
  const goods = user === 3 ? catalogued('mall').filter(({ skus }) => skus[0]!.stock)[index]! : catalogued('daili')[0]!
  const sku = goods.skus[0]!
  // Counts run from 2 to 5 and the surplus is 300 cents a piece. Position 1 has 3 pieces and a
  // refund of 900.
  const [count, surplus] = user === 3 ? [2 + (index % 4), isFree ? 0 : 300] : [1, 0]
  const price = isFree ? 0 : bandOf(sku).min + surplus
  const receiver = receivers[user]!
  // Later seeds are older, which keeps the list newest first: position 0 was filed a day ago,
  // position 3 seven days and three hours ago.
  const filedAt = Date.now() - (index * 2 + 1) * day - index * hour
  return {
    user,
    shop: {
      name: user === 3 ? shopNames[index % shopNames.length]! : '山木小铺',
      phone: receiver.phone,
      address: receiver.area_name + receiver.address,
      longitude: '',
      latitude: '',
    },
    licences: [licence],
    attachments: index % 3 ? [] : ['pic/convenience-store.png', 'pic/department-store.png'],
    line: orderLine(goods, sku, count, price),
    total: price * count,
    refund: surplus * count,
    isInBeans: !!seed.isInBeans,
    billTo: receiver,
    goodsTo: receiver,
    reason: seed.status === 2 ? reasons[Math.floor(index / 2) % reasons.length]! : '',
    filedAt,
    decidedAt: seed.status ? filedAt + 3 * hour : undefined,
    id: seed.id,
    status: seed.status,
    order: seed.order,
    billNumber: seed.billNumber,
  }
}

export const firstApplications = () => seeds.map(fromSeed)

export const applicationOrders = () =>
  seeds.flatMap((seed, index): OrderRecord[] => {
    const { order: id, orderStatus: status } = seed
    // A seed yields an order only if it has both an order id and an order status.
    if (!id || !status) return []
    const application = fromSeed(seed, index)
    // Needs a decided application, which holds for each seed with an order. Order 2904 was filed 7
    // days 3 hours ago, approved 3 hours later and made an hour after that.
    const madeAt = application.decidedAt! + hour
    // With status 5 this is false, and spreading false adds nothing, so the order stays unpaid and
    // isPaid is false for its application.
    const payment = status !== 5 && { paidBy: 'balance', paidAt: madeAt }
    return [
      {
        ...orderFor(application),
        id,
        status,
        madeAt,
        ...payment,
        shippedAt: status === 2 ? madeAt + 9 * hour : undefined,
      },
    ]
  })
