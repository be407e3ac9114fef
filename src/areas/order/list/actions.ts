/*
 * Carries out what the buttons of an order row offer. Some handlers only open a page; the others
 * ask where needed, call the host and then adjust the row in the tab it was pressed in. The
 * remaining tabs are marked as stale and load when next shown.
 */
import { accepted, request } from '@/config/request'
import { modal, toast } from '@/kit/dialogs'
import { openPage } from '@/kit/pages'
import type { OrderRow } from '../api'
import { usePayHere } from '../payHere'
import { confirmsCancel } from '../payment'
import { isForPoints, isPosted, type OrderAction } from './rows'
import type { OrderTab, OrderTabs } from './tabs'

/** The handlers for a row's buttons. */
export type OrderActions = Record<OrderAction, (order: OrderRow, tab: OrderTab) => unknown>

const nameOf = ({ order_goods }: OrderRow) => order_goods[0]?.title
/** By `refund_status`. */
const refundNotes: Record<number, string> = { 1: '退款审核中：', 2: '商家已同意退款：' }

/**
 * Takes the two functions of `useOrderTabs`: `changed` marks only the other tabs, `readAgain` also
 * refreshes the given one.
 */
export function useOrderActions({ changed, readAgain }: OrderTabs) {
  const { payment, payHere } = usePayHere('已支付', { password: '提现密码' })

  /** Like `accepted`. Whatever the outcome, the other tabs are read again when they are next shown. */
  const done = (tab: OrderTab, call: Promise<{ code: number; msg: string }>) =>
    accepted(call.finally(() => changed(tab)))

  const actions: OrderActions = {
    application: ({ shengou_id }) => openPage('pages/bill/purchaseDetail', { id: shengou_id }),
    move: ({ order_id }) => openPage('pages/template/address/orderAddressModify', { id: order_id }),
    track: ({ order_id }) => openPage('pages/order/logistics', { id: order_id }),
    review: ({ order_id, is_under }) => openPage('pages/template/AftersalesService/discuss', { order_id, is_under }),
    showCode: ({ order_id, order_goods }) =>
      openPage('pages/order/verification', { val: order_id, name: order_goods[0]?.title }),
    // With a refund in review (status 1) the tap ends in a toast, so no second application is
    // started.
    refund: ({ order_id, is_under, refund_status }) =>
      refund_status === 1
        ? toast('退款订单正在审核中请勿重复申请')
        : openPage('pages/template/afterService/afterApply', { type: 1, order_id, is_under }),

    async cancel(order, tab) {
      const { summary_id, table, order_id } = order
      // This is true at once, without a dialog, unless a payment of the order may still be on its
      // way.
      if (!(await confirmsCancel(table, order_id))) return
      await done(tab, request('order_operate/cancleOrder', { summary_id }, { isReturn: 1 }))
      // Runs only once `done` has resolved, so a call that rejects leaves the row in place.
      tab.list.drop(order)
    },
    async remove(order, tab) {
      const { summary_id } = order
      if (!(await modal({ title: '提示', content: '订单删除后不可恢复,是否继续删除？', subject: nameOf(order) })))
        return
      await done(tab, request('order_operate/delOrder', { summary_id }, { isReturn: 1 }))
      tab.list.drop(order)
    },
    async extend({ order_id }, tab) {
      await done(tab, request('order_operate/extendedReceipt', { order_id }, { isReturn: 1 }))
      toast('延迟确认收货成功')
    },
    // The host wants the shop as well as the order, and the row holds it nested under `shop`.
    async remind({ order_id, shop: { shop_id } }, tab) {
      await done(tab, request('order_operate/promptDelivery', { shop_id, order_id }, { isReturn: 1 }))
      toast('催发货成功')
    },
    async receive(order, tab) {
      const { order_id, refund_status } = order
      // The question names a refund under way: a buyer who confirms the receipt may lose his claim to it.
      const subject = [refundNotes[refund_status], nameOf(order)].join('')
      if (!(await modal({ title: '提示', content: '确认收货,是否继续？', subject }))) return
      await done(tab, request('order_operate/confirmReceipt', { order_id }, { isReturn: 1 }))
      // The "all" tab has filter 0. In any other tab the row no longer fits: one with status 2
      // under filter 3 has just become status 3, so it is dropped.
      if (tab.filter) tab.list.drop(order)
      else tab.list.patch(order, { status: 3 }) // it stays in the "all" tab
      // The local change shows at once; the refresh then brings the host's own state and keeps the
      // place in the list.
      readAgain(tab)
    },
    async pay(order, tab) {
      const { table, order_id: id, true_pay: amount, integral_amount } = order
      // For other orders the points stay undefined, so the keypad shows none.
      const points = isForPoints(order) ? integral_amount : undefined
      // `payHere` gives undefined when the order is unchanged, and then nothing is read again. A
      // refused payment does give a result, since the order may be paid or closed already.
      if (await payHere({ table, id, amount, points })) readAgain(tab)
    },
  }
  return { payment, actions }
}

/**
 * `type: 'list'` lets `useOrder` report a new status to the row. `table` tells the list which kind
 * of order is meant, as goods and service orders may share an id.
 */
export const openOrder = (order: OrderRow) =>
  isPosted(order)
    ? openPage('pages/order/pay_details', { order_id: order.order_id, table: 'order_info', type: 'list' })
    : openPage('pages/order/orderDetail', { order_id: order.order_id, table: 'service_order', type: 'list' })
