import { useRecord } from '@/common/data/record'
import { useSubmit } from '@/common/data/submit'
import { accepted, request } from '@/config/request'
import { publish } from '@/kit/events'
import { onPullDown } from '@/kit/pages'
import type { Order } from '../api'
import { useOrderListEvents } from '../list/events'
import { usePayHere } from '../payHere'
import { confirmsCancel } from '../payment'

/** One order and the buyer's actions on it. */
export function useOrder({ order_id = '', table = 'order', type }: Record<string, string>) {
  const record = useRecord(() => request('order_operate/orderDetail', { order_id }), {
    // The host closes an order that isn't paid in time.
    changesAt: ({ status, expire_ts }) => (status === 0 ? expire_ts * 1000 : undefined),
  })
  onPullDown(record.load)
  const orderList = useOrderListEvents()

  /** Notifies the order lists. If a list row opened this page, it also gets the new status. */
  async function changed(status?: number) {
    if (status !== undefined && type === 'list') orderList.setStatus(status)
    await record.load()
    publish('orderList')
  }

  const { submit: cancel, busy: cancelling } = useSubmit(
    async ({ summary_id }: Order) => {
      if (!(await confirmsCancel(table, order_id))) return
      await accepted(request('order_operate/cancleOrder', { summary_id }, { isReturn: 1 }))
      await changed(5)
    },
    { reread: record, onLost: () => publish('orderList') },
  )

  const { payment, payHere } = usePayHere('支付成功')
  async function pay({ source, pay_info: { pay_amount: amount, integral_amount } }: Order) {
    const points = source === 'integral' ? integral_amount : undefined
    const moved = await payHere({ table, id: order_id, amount, points })
    // The host may hear of WeChat Pay and Alipay only later, so the row is told that it is paid.
    if (moved) await changed(moved.end === 'paid' && moved.byPlatform ? 1 : undefined)
  }
  return { record, cancel, cancelling, payment, pay }
}
