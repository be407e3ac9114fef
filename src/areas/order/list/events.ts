import { publish } from '@/kit/events'
import { usePage } from '@/kit/pages'

/**
 * Tells the order list what became of this page's order. The list applies these events to the order that the top
 * page names, so after the user has left this page it is only told to reload.
 */
export function useOrderListEvents() {
  const page = usePage()
  return {
    /** True: evaluated. */
    setStatus: (status: number | true) => (page.shown ? publish('update_status', status) : publish('orderList')),
    markInRefund: () => (page.shown ? publish('refund_status', true) : publish('orderList')),
  }
}
