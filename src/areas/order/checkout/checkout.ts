import { computed, reactive, shallowRef } from 'vue'
import { offerRecharge } from '@/areas/promotion/points/offerRecharge'
import { takeLatePick } from '@/common/address/pick'
import { isAmount } from '@/common/money'
import { byPlatform, usePayment } from '@/common/money/payment'
import { useKeptForm } from '@/common/data/keptForm'
import { useSubmit } from '@/common/data/submit'
import { useLeave } from '@/common/navigation/leave'
import { marked, request, Unanswered } from '@/config/request'
import { toast } from '@/kit/dialogs'
import { publish } from '@/kit/events'
import { goBack, usePage } from '@/kit/pages'
import { isTextOrNumber, recordWith } from '@/kit/shape'
import { storage } from '@/kit/storage'
import { networkErrorText } from '@/kit/unanswered'
import type { CheckoutChoices, Purchase } from '../api'
import { useOrderPayment } from '../payment'
import { showUnpaid, useBackToOrder } from '../unpaid'
import { usePreview } from './preview'
import { storedPurchase } from './purchase'
import { missingPoints, piecesOf } from './price'

/** The checkout, from preview to paid order. Neither repeated taps nor network failures order or pay twice. */
export function useCheckout(purchase: Purchase) {
  const page = usePage<'pages/order/confirmation_of_order'>()
  const { leave, leaveAgain } = useLeave('pages/order/pay_result')
  const order = shallowRef<{ ids: number[]; main: number; total: string }>()
  const entered = reactive({
    /** The buyer's message for each shop. */
    messages: {} as Record<number, string>,
    choices: {} as CheckoutChoices,
  })
  useKeptForm(entered)
  const { messages, choices } = entered
  const latePick = takeLatePick()
  if (latePick) choices.address_id = latePick.id

  const { submit, busy } = useSubmit(async () => {
    if (leaveAgain.value) return leaveAgain.value()
    if (order.value) return pay()
    // Points that were just bought may have arrived since.
    if (lacksPoints()) await preview.again()
    const { data, state } = preview
    if (state === 'reading') return toast('点太快了，请休息一下')
    if (state === 'failed' || !data) return toast('订单信息获取失败，请返回重试')
    if (!data.address?.name) return toast('请先选择收货地址')
    if (data.no_deliver === 1) return toast('当前地址不支持配送')
    if (lacksPoints()) return void offerRecharge(missingPoints(data))
    if (data.show_daili_popup === 1) return void preview.askTutor()
    if (data.cloud_store_use.use_cloud_store === 1) return deliver()
    await create()
    if (order.value) await pay()
  })
  const preview = usePreview(purchase, choices, () => busy.value || !!order.value)
  const lacksPoints = () => purchase.source === 'integral' && !!preview.data && missingPoints(preview.data) > 0

  /** Empty for one order of each shop: only their list shows them all, and a page of one would hide the others. */
  const orderToOpen = () => (order.value!.ids.length > 1 ? '' : order.value!.ids[0]!)

  /** Stores the order's id with the purchase, so that a restart opens that order instead of creating another. */
  function remember(ordered?: number | '') {
    // The next user's login has removed the purchase, and the submit that waited for a login ends only then.
    if (!storedPurchase()) return
    // Without its goods it fits in their place, even on a phone whose storage is full.
    storage.set('orderGoodsArr', ordered === undefined ? purchase : { ...purchase, goods_arr: [], ordered })
  }
  async function create() {
    const { order_key, shop_list } = preview.data!
    const fields = {
      order_key,
      share_code: storage.get('shareCodeNew', recordWith({ code: isTextOrNumber }))?.code,
      messages: shop_list.map(({ id }) => ({ shop_id: id, message: messages[id] ?? '' })),
      live_history_id: page.query.hid ?? '',
    }
    try {
      const { code, msg, data } = await marked({ set: () => remember(''), clear: () => remember() }, () =>
        request('order/confirmSubmit', fields, { json: true, movesMoney: true }),
      )
      if (code !== 200) {
        remember()
        void preview.again() // the host refuses an outdated preview every time, such as one whose coupon is used up
        return toast(msg || '服务器错误')
      }
      // Accepted, but the order or its price isn't named.
      if (!data?.orderInfo_ids?.length || !isAmount(data.total)) throw new Unanswered('failed')
      order.value = { ids: data.orderInfo_ids, main: data.main_orderid, total: data.total }
      remember(orderToOpen())
    } catch (error) {
      if (!(error instanceof Unanswered)) throw error
      if (!error.mayHaveActed) return remember()
      if (error.why === 'userChanged') throw error
      // The host may have created the order although the reply was lost: never submit again from here.
      toast(networkErrorText)
      await showUnpaid(leave)
    }
    if (purchase.buy_type === 'cart') publish('update_list')
  }

  const { payment, payOrder } = useOrderPayment({
    showsPoints: true,
    topUp: num => leave('pages/template/wallet/invest', { num, oid: orderToOpen() }),
  })
  async function pay() {
    const { main, ids, total } = order.value!
    const { money_balance: balance, promotion } = preview.data!.user_money
    const outcome = await payOrder({
      table: 'order',
      id: main,
      orders: ids,
      amount: total,
      points: purchase.source === 'integral' ? preview.data!.integral_amount : undefined,
      balances: { balance, promotion },
    })
    switch (outcome?.end) {
      case 'paid': {
        const gid = byPlatform(outcome.type) ? purchase.goods_arr.map(row => row.goods_id).join() : undefined
        return leave('pages/order/pay_result', { order_id: orderToOpen(), table: 'order_info', gid })
      }
      case 'closed':
      case 'failed':
      case 'noOrder':
      case 'lost':
        return showOrder()
      case 'impossible':
        return goBack()
    }
  }

  const delivery = usePayment({
    variant: 'types',
    toastsRefusal: true,
    proof: {
      name: '发货记录',
      show: () => leave('pages/house/outList', { hid: preview.data!.cloud_store_use.cloud_store_id }),
    },
    send: (_, pay_password = '') => {
      const { cloud_store_use, address } = preview.data!
      return request('cloud_store/deliver', {
        cloud_store_id: cloud_store_use.cloud_store_id,
        csg_id: cloud_store_use.csg_id,
        goods_count: piecesOf(preview.data!),
        receive_name: address!.name,
        receive_tel: address!.phone,
        receive_address: address!.detail_address,
        receive_message: messages[preview.data!.shop_list[0]!.id] ?? '',
        pay_password,
      })
    },
  })
  async function deliver() {
    const { cloud_store_id, csg_id } = preview.data!.cloud_store_use
    const { end } = await delivery.pay({
      money: piecesOf(preview.data!),
      by: 'house',
      subject: `delivery from ${csg_id}`,
    })
    if (end === 'paid') await leave('pages/order/pay_result', { cloud_store_id, table: 'order_info' })
  }

  const showOrder = () => showUnpaid(leave, orderToOpen())
  useBackToOrder(busy, order, showOrder)

  return reactive({
    preview,
    order,
    messages,
    submit,
    payment,
    delivery,
    /** The order can no longer be edited. */
    fixed: computed(() => busy.value || !!order.value),
    busy: computed(() => busy.value && ![payment, delivery].some(({ sheet, keypad }) => sheet || keypad)),
  })
}
