import type { Id } from '@/config/request'
import type { replacePage } from '@/kit/pages'

/** Where a purchase that isn't paid yet can be paid: its order, or without an id the list of all unpaid ones. */
export const showUnpaid = (replace: typeof replacePage, order_id?: Id) =>
  order_id
    ? replace('pages/order/pay_details', { order_id, table: 'order_info' })
    : replace('pages/order/order_list', { status: 1 })
