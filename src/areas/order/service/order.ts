import { onNews } from '@/common/data/current'
import { useRecord } from '@/common/data/record'
import { useSubmit } from '@/common/data/submit'
import { accepted, request } from '@/config/request'
import { publish } from '@/kit/events'
import { onPullDown, usePage } from '@/kit/pages'
import { recordWith } from '@/kit/shape'
import { useOrderListEvents } from '../list/events'
import { awaitsVerification } from '../list/rows'
import { usePayHere } from '../payHere'
import { confirmsCancel } from '../payment'
import type { ServiceOrder, ServiceShop } from './api'

const closed = 5
const toVerify = { title: '待验证', icon: 'i-ri-qr-code-line text-accent' }
const deleted = { title: '删除', icon: 'i-ri-delete-bin-line text-dim' }
const statuses = [
  { title: '未支付', icon: 'i-ri-wallet-3-line text-accent' },
  { title: '已支付', icon: 'i-ri-checkbox-circle-line text-accent' },
  toVerify,
  { title: '待评论', icon: 'i-ri-chat-smile-2-line text-accent' },
  { title: '已完成', icon: 'i-ri-checkbox-circle-line text-dim' },
  { title: '已关闭', icon: 'i-ri-close-circle-line text-dim' },
]

export const statusOf = (order: ServiceOrder['main_order']) =>
  awaitsVerification(order) ? toVerify : (statuses[order.status] ?? deleted)

/** The service order that the page's address names, and its cancellation. */
export function useServiceOrder() {
  const { query } = usePage<'pages/order/orderDetail'>()
  const orderList = useOrderListEvents()
  const record = useRecord(() => request('order/orderDetail', query), {
    once: true,
    shape: recordWith({ main_order: recordWith() }),
  })
  onPullDown(record.load)
  // The host may book a payment late, and the order would go on offering 付款.
  onNews(record.refresh)

  const { submit: cancel, busy: isCancelling } = useSubmit(
    async ({ summary_id }: ServiceShop) => {
      if (!(await confirmsCancel('service_order', query.order_id ?? ''))) return
      await accepted(request('order_operate/cancleOrder', { summary_id }, { isReturn: 1 }))
      const order = record.data!
      record.data = { ...order, main_order: { ...order.main_order, status: closed } }
      if (query.type === 'list') orderList.setStatus(closed)
      publish('orderList')
    },
    { reread: record, onLost: () => publish('orderList') },
  )

  const { payment, payHere } = usePayHere('支付成功')
  async function pay({ true_pay: amount }: ServiceShop) {
    if (!(await payHere({ table: 'service_order', id: query.order_id ?? '', amount }))) return
    publish('orderList')
    await record.load()
  }
  return { orderId: query.order_id, record, cancel, isCancelling, payment, pay }
}
