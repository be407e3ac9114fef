/*
 * Settles the fee of a partner application. A paid bill of the kind declared here is matched to
 * its application by id, gives it a payment number and sends it through `markPaid`. That sets the
 * status first and then hands out what the item brings: vouchers, or goods that are booked into
 * the warehouse and shipped to the receiver from there.
 */
import { whenPaid } from '../../../core/money'
import { people } from '../../../core/people'
import { refuse } from '../../../core/refuse'
import { regionPath } from '../../../core/regions'
import { articleNamed } from '../../agent/warehouse/articles'
import { bookIn, itemOf, shipOut } from '../../agent/warehouse/stock'
import { items, type Item } from './items'
import { applications, statuses, type StoredApplication } from './table'
import { issueVouchers } from './vouchers'

export const billKind = 'partner application'
const unpaidStatuses: number[] = [statuses.unpaid, statuses.transferInReview, statuses.transferRefused]

/** The fee has arrived: the partner gets what he applied for, and the contract. */
export function markPaid(application: StoredApplication) {
  // A second call ends here, so vouchers and goods go out once per application.
  if (!unpaidStatuses.includes(application.status)) return
  Object.assign(application, { status: statuses.paid, remark: '' })
  const { type, goods }: Item = items[application.item]
  if (type === 'three_training') issueVouchers(application.id)
  if (!goods) return

  const { name, phone, district, street } = application.receiver!
  // The shipment is taken from the item that this purchase leads to, so the booking comes first.
  const purchase = bookIn(people.get(application.partner)!, articleNamed(goods.word), goods.count, `HH${Date.now()}`)
  const address = regionPath(district).join('') + street
  application.purchase = purchase.id
  application.shipment = shipOut(itemOf(purchase), goods.shipped, { name, phone, address, message: '' }).id
}

whenPaid[billKind] = (id, bill) => {
  const application = applications.get(id)!
  if (!unpaidStatuses.includes(application.status)) refuse('申请费重复支付')
  application.payNumber ??= `4200${Date.now()}${bill.id}`
  markPaid(application)
}
