/*
 * Holds the purchase applications and the steps that change their state. An application starts in
 * review, decide approves or refuses it, orderIdOf gives an approved one its order, and sendBill
 * adds a tracking number. Payment isn't stored here: isPaid reads it from the linked row in
 * orders.
 */
import type { Person } from '../../../core/people'
import { refuse } from '../../../core/refuse'
import { table } from '../../../core/tables'
import { takeStock } from '../../mall/stock'
import { handOver } from '../../order/logistics/shipments'
import { orders } from '../../order/orders'
import { firstApplications } from './seed'
import { orderFor } from './terms'
import type { ApplicationRecord } from './types'

export const applications = table<ApplicationRecord>('purchase applications', firstApplications)

/** Newest first. */
export const applicationsOf = (user: Person) =>
  applications.filter(one => one.user === user.id).toSorted((a, b) => b.filedAt - a.filedAt)
/**
 * Ids arrive as text, so the numeric id is turned into a string for the comparison.
 */
export const ownApplication = (user: Person, id: string) =>
  applicationsOf(user).find(one => String(one.id) === id) ?? refuse('申购单不存在')

/**
 * False without an order id, without a matching order, or while that order has no payment time.
 */
export const isPaid = ({ order }: ApplicationRecord) => !!order && !!orders.get(order)?.paidAt

/** With a reason the application is refused, without one approved. */
export function decide(application: ApplicationRecord, reason = '') {
  if (application.status !== 0) refuse('申购单已审核')
  Object.assign(application, { status: reason ? 2 : 1, reason, decidedAt: Date.now() })
}

/** Creates the application's order, once. */
export function orderIdOf(application: ApplicationRecord) {
  if (application.status !== 1) refuse('申购单还未通过审核')
  if (isPaid(application)) refuse('申购单已支付，请勿重复支付')
  // An unpaid order is handed out again, so a repeated request neither takes stock twice nor adds
  // a second order.
  if (application.order) return application.order
  takeStock([application.line])
  // Storing the id links both records; isPaid and the check above depend on it.
  return (application.order = orders.add(orderFor(application)).id)
}

export function sendBill(application: ApplicationRecord) {
  // Pads the id to eight digits: 701 becomes SF2900000701.
  application.billNumber = `SF29${String(application.id).padStart(8, '0')}`
  handOver('顺丰速运', application.billNumber)
}
