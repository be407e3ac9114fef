import { computed, onScopeDispose, shallowRef } from 'vue'
import { orderName } from '@/areas/order/payment'
import { useBackToOrder } from '@/areas/order/unpaid'
import { confirmResend } from '@/common/data/resend'
import { useSubmit } from '@/common/data/submit'
import { isAmount } from '@/common/money'
import { usePayment } from '@/common/money/payment'
import { useLeave } from '@/common/navigation/leave'
import { marked, request, Unanswered } from '@/config/request'
import { toast } from '@/kit/dialogs'
import { publish } from '@/kit/events'
import { usePage } from '@/kit/pages'
import { networkErrorText } from '@/kit/unanswered'
import type { Commit } from '../api'
import { useUnderway, type Underway } from './underway'

type Order = Commit['data']
type Id = Order['main_orderid']

export interface LocalPurchase {
  /** Purchases with the same key are one purchase, and share their order. */
  key: string | number
  commit: () => Promise<{ code: number; msg: string; data: Commit }>
  /** Nothing is paid now. */
  isPaidInShop?: boolean
}

const table = 'service_order'

/**
 * Commits a service or a bill, pays it, and gives the page's place to the result or the order. Neither repeated taps
 * nor network failures nor a reload order twice. Render it with `<PaymentLayer :payment />`.
 */
export function useLocalOrder({
  formatDue = String,
  onRefused,
  afterFailedPayment,
}: {
  /** The amount on the payment sheet. */
  formatDue?: (total: Order['total']) => string
  /** The host has refused the order, so its terms may have changed. */
  onRefused?: () => unknown
  /** Runs once the order's page has taken this one's place. */
  afterFailedPayment?: () => unknown
}) {
  const page = usePage()
  const { leave, leaveAgain } = useLeave('pages/order/pay_result')
  const orders = new Map<LocalPurchase['key'], Order>()
  /** The order that was last tried to be paid. */
  const order = shallowRef<Order>()

  const showOrder = (order_id: Id) => leave('pages/order/orderDetail', { order_id, table })
  const showOrders = (isPaidInShop?: boolean) => leave('pages/order/order_list', isPaidInShop ? {} : { status: 1 })

  // A service can be bought again from an order, and then the order list lies below.
  onScopeDispose(() => leaveAgain.value && publish('orderList'))

  const underway = useUnderway()
  function showInterrupted({ id, isPaidInShop }: Underway) {
    underway.dropInterrupted()
    return id ? showOrder(id) : showOrders(isPaidInShop)
  }
  // Without a page below, the phone has brought this one back. Otherwise the user has opened it, and `submit` asks him.
  const interrupted = !page.below && underway.interrupted()
  if (interrupted) void showInterrupted(interrupted)

  /** Undefined: there is no order to pay, and the user has been told. */
  async function create({ commit, isPaidInShop }: LocalPurchase): Promise<Order | undefined> {
    const mark = { set: () => underway.remember({ isPaidInShop }), clear: underway.forget }
    try {
      const { code, msg, data } = await marked(mark, commit)
      const placed = code === 200 ? data?.data : undefined
      if (placed?.main_orderid && (isPaidInShop || isAmount(placed.total))) return placed
      if (code === 200) throw new Unanswered('failed')
      toast(msg || '发生未知错误')
      void onRefused?.()
    } catch (error) {
      if (!(error instanceof Unanswered)) throw error
      // The host may have created the order although the reply was lost: never commit again from here.
      if (error.why === 'failed') {
        toast(networkErrorText)
        return void (await showOrders(isPaidInShop))
      }
    }
    underway.forget()
  }

  const payment = usePayment({
    variant: 'online',
    wechatAs: 'wxpay',
    zeroAsksPassword: false,
    proof: { name: '订单状态' },
    send: pay_type =>
      request('order/orderPay', { pay_type, method: 'app', main_orderid: order.value!.main_orderid, table }),
  })
  async function pay({ main_orderid, total }: Order) {
    const { end } = await payment.pay({ money: formatDue(total), orders: [orderName(table, main_orderid)] })
    if (end === 'paid') return leave('pages/order/pay_result', { order_id: main_orderid, table, type: 1 })
    // Nothing was paid, and the button tries again.
    if (end === 'refused' || end === 'later') return
    await showOrder(main_orderid)
    if (end === 'failed') afterFailedPayment?.()
  }

  const { submit, busy } = useSubmit(async (purchase: LocalPurchase) => {
    if (leaveAgain.value) return leaveAgain.value()
    // Before the commit: its new order would look like the interrupted one, still unpaid.
    const last = underway.interrupted()
    if (last && !(await confirmResend('支付'))) return showInterrupted(last)
    underway.dropInterrupted()
    const placed = orders.get(purchase.key) ?? (await create(purchase))
    if (!placed) return
    orders.set(purchase.key, placed)
    order.value = placed
    underway.remember({ id: placed.main_orderid })
    await (purchase.isPaidInShop ? showOrder(placed.main_orderid) : pay(placed))
  })

  useBackToOrder(busy, order, () => showOrder(order.value!.main_orderid))

  return { submit, busy, order, payment, loading: computed(() => busy.value && !payment.sheet) }
}
