import type { Sku } from '../../mall/goods'
import type { OrderRecord } from '../../order/orders'
import type { ApplicationRecord } from './types'

/** The unit prices that an applicant may choose between, in cents. */
export const bandOf = ({ price, fullPrice }: Sku) => ({ min: price, max: fullPrice * 2 })

/** The unpaid order for an approved application. */
export const orderFor = ({ id, user, line, total, goodsTo }: ApplicationRecord): Omit<OrderRecord, 'id'> => ({
  main: 290_000 + id,
  user,
  shop: line.goods.shop,
  source: 'shengou',
  application: id,
  status: 0,
  refund: 0,
  lines: [line],
  cash: total,
  freight: 0,
  discount: 0,
  points: 0,
  to: { name: goodsTo.name, phone: goodsTo.phone, address: goodsTo.area_name + goodsTo.address },
  message: '',
  paidBy: '',
  madeAt: Date.now(),
})
