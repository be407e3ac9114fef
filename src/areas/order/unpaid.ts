import type { Ref } from 'vue'
import type { Id } from '@/config/request'
import { session } from '@/config/session'
import { toast } from '@/kit/dialogs'
import { onBack, type replacePage } from '@/kit/pages'

/** Where a purchase that isn't paid yet can be paid: its order, or without an id the list of all unpaid ones. */
export const showUnpaid = (replace: typeof replacePage, order_id?: Id) =>
  order_id
    ? replace('pages/order/pay_details', { order_id, table: 'order_info' })
    : replace('pages/order/order_list', { status: 1 })

/** For a page that creates an order: a back press waits for that, and then opens the order instead of the last page. */
export function useBackToOrder(isBusy: Readonly<Ref<boolean>>, order: Readonly<Ref<unknown>>, show: () => unknown) {
  onBack(() => {
    if (!session.user) return false // a closed login: the order's page would only ask for it again
    if (isBusy.value) toast('正在提交订单，请稍候')
    else if (order.value) void show()
    return isBusy.value || !!order.value
  })
}
