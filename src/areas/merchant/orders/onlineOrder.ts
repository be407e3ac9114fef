/*
 * Reads one order of an online shop, lays it out as a Sheet and offers the action that fits its
 * status. The record feeds actions, which picks among closing the order, opening the shipping form
 * and extending the time for receipt. Closing and extending go to the host under the base
 * 'second', while shipping is handed to useOpenShipping.
 */
import { computed, ref } from 'vue'
import { useRecord } from '@/common/data/record'
import { useSubmit } from '@/common/data/submit'
import { useFinish } from '@/common/navigation/leave'
import { request } from '@/config/request'
import { modal, toast } from '@/kit/dialogs'
import { recordWith } from '@/kit/shape'
import { acceptedWithToast } from '../accepted'
import type { OnlineOrderDetail } from './api'
import { fact, type Sheet, type SheetAction } from './sheet'
import { readOnlineOrder, useOpenShipping } from './shipping'

/**
 * Indexed by the order's status, 0 to 5, so the order of the entries must not change; any other
 * status gets the bill icon.
 */
const statusIcons = [
  'i-ri-wallet-3-line',
  'i-ri-archive-line',
  'i-ri-truck-line',
  'i-ri-chat-smile-2-line',
  'i-ri-checkbox-circle-line',
  'i-ri-close-circle-line',
]

/**
 * Builds plain display data from the order without changing it, and marks just the order number as
 * copyable.
 */
export const onlineSheet = (order: OnlineOrderDetail): Sheet => ({
  state: { title: order.status_text, icon: statusIcons[order.status] ?? 'i-ri-bill-line' },
  person: { ...order.receive_info, address: order.receive_info.full_address },
  blocks: [
    {
      title: '订单信息',
      aside: order.status_text,
      goods: order.goods_arr.map(line => ({
        picture: line.goods_image,
        title: line.goods_name,
        spec: line.sku_name,
        figures: [`单价：${line.price}`, `共${line.count}件`, `合计：${line.price_amount}`],
      })),
      facts: order.price_arr.map(({ title, value, show }) => fact(title, value, { isHighlighted: show })),
    },
    {
      title: '其他信息',
      facts: order.detail_arr.map(({ title, value }) =>
        fact(`${title}：`, value, { isCopyable: title === '订单编号' }),
      ),
    },
  ],
})

/** An online shop's order and the one action that its status allows. */
export function useOnlineOrder(order_id: string) {
  const record = useRecord(() => readOnlineOrder(order_id), { silent: true, shape: recordWith() })

  const finish = useFinish()
  const { submit: closeOrder, busy } = useSubmit(
    async ({ order_sn }: OnlineOrderDetail) => {
      // Awaited first, so a rejected request never reaches finish and the page stays.
      await acceptedWithToast(request('order/closeOrder', { order_sn }, { base: 'second' }), { ms: 1000 })
      return finish(1000)
    },
    { once: true, reread: record },
  )

  // Held by this page alone: it starts as false whenever the page is set up, whatever was extended
  // before.
  const isExtended = ref(false)
  const { submit: delay } = useSubmit(async () => {
    if (!(await modal('是否延迟收货'))) return
    const extending = request('order_operate/extendedReceipt', { order_id, type: 1 }, { base: 'second' })
    const { code, msg, data } = await extending
    // The reply's code is tested here by hand: any but 200 shows the host's msg and leaves
    // isExtended as it was.
    if (code !== 200) return toast(msg, { ms: 1000 })
    isExtended.value = true
    toast(data || '操作成功', { ms: 1000 })
  })

  const openShipping = useOpenShipping()
  // Empty until the order has been read, since each action needs its data.
  const actions = computed((): SheetAction[] => {
    const order = record.data
    if (!order) return []
    const byStatus = [
      { text: '关闭订单', run: () => closeOrder(order), isSecondary: true },
      { text: '去发货', run: () => openShipping(order) },
      { text: '延长收货时间', run: delay, isSecondary: isExtended.value },
    ]
    // The position in byStatus is the status: 0 closes, 1 ships, 2 extends. From 3 on nothing
    // matches and the list is empty, so a new entry must sit at the index of its status.
    return byStatus.filter((_, status) => status === order.status)
  })
  return { record, actions, busy }
}
