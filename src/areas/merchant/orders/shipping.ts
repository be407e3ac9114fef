import { computed, reactive, ref } from 'vue'
import { isSame } from '@/common/data/current'
import { useKeptForm } from '@/common/data/keptForm'
import { useRecord } from '@/common/data/record'
import { useSubmit } from '@/common/data/submit'
import { useFinish } from '@/common/navigation/leave'
import { useNotice } from '@/common/navigation/notice'
import { accepted, request, Unanswered } from '@/config/request'
import { toast } from '@/kit/dialogs'
import { publish } from '@/kit/events'
import { usePage } from '@/kit/pages'
import { recordWith } from '@/kit/shape'
import { acceptedWithToast } from '../accepted'
import { readAddresses } from '../addresses/read'
import { withShop } from '../current'
import type { Consignment, OnlineOrderDetail, ShipmentParcel } from './api'

export const readOnlineOrder = (order_id: string | number) =>
  withShop(({ id }) => request('order/detail', { shop_id: id, order_id }, { isBusiness: 1, isReturn: 1 }))

/** The order as the host has it now, for an action that depends on it. */
export async function readOrderToShip(order_id: string | number) {
  const order = await accepted(readOnlineOrder(order_id))
  if (!order?.receive_info) throw new Unanswered('failed')
  return order
}

export const awaitsShipping = ({ status }: OnlineOrderDetail) => status === 1

const consignmentOf = ({ goods_arr, receive_info, status_text }: OnlineOrderDetail): Consignment => ({
  item: goods_arr,
  address: receive_info,
  status: status_text,
})

export function useOpenShipping() {
  const page = usePage()
  return (order: OnlineOrderDetail) =>
    page.open(
      'pages/business/order/delivered',
      { order_id: order.order_id, order_sn: order.order_sn },
      consignmentOf(order),
    )
}

/** A parcel in the form. */
export interface ParcelDraft {
  key: number
  wlnameIndex: number
  trackingNumber: string
  goods?: Consignment['item'][number]
}

/** The logistics companies and the place of dispatch, which is the shop's default address. */
async function readDispatch() {
  const reading = readAddresses().catch(() => undefined) // a parcel still goes out, only without its place
  const { code, msg, data } = await request('order/logisticsCompanyList', {}, { isBusiness: 1 })
  if (code !== 200 || !data?.length) return { code, msg, data: undefined }
  const addresses = await reading
  const sender = addresses?.code === 200 ? addresses.data?.find(row => row.is_default === 1) : undefined
  return { code, msg, data: { wlnameArr: data, sender } }
}

/** The shipping form of one order. */
export function useShipping() {
  const { query, data: handedOver } = usePage<'pages/business/order/delivered'>()
  const { order_id = '', order_sn = '' } = query

  /** The order's status, if it turns out that there is nothing to ship: a reload may follow a shipment. */
  const otherStatus = ref<string>()
  const consignment = useRecord(
    async () => {
      const { code, msg, data } = await readOnlineOrder(order_id)
      if (code !== 200 || !data?.receive_info) return { code, msg, data: undefined }
      otherStatus.value = awaitsShipping(data) ? undefined : data.status_text
      return { code, msg, data: consignmentOf(data) }
    },
    { once: true, immediate: !handedOver, shape: recordWith() },
  )
  consignment.data = handedOver

  const dispatch = useRecord(readDispatch, { once: true, silent: true, immediate: false, shape: recordWith() })
  const companies = computed(() => dispatch.data?.wlnameArr ?? [])

  const parcels = reactive<ParcelDraft[]>([])
  // Without the goods: by the time the app comes back, the order may no longer list them.
  const kept = computed({
    get: () => parcels.map(({ key, wlnameIndex, trackingNumber }) => ({ key, wlnameIndex, trackingNumber })),
    set: entered => void parcels.splice(0, Infinity, ...entered),
  })
  useKeptForm(reactive({ kept }))
  let lastKey = Math.max(0, ...parcels.map(({ key }) => key))
  const appendParcel = () => void parcels.push({ key: ++lastKey, wlnameIndex: 0, trackingNumber: '' })
  const firstLoad = dispatch.load().then(() => dispatch.data?.sender && !parcels.length && appendParcel())

  const { submit: addParcel } = useSubmit(async () => {
    const before = parcels.length
    await firstLoad
    if (parcels.length > before) return // the first parcel has come meanwhile
    if (!dispatch.data) await dispatch.load()
    if (dispatch.data) appendParcel()
    else toast('物流公司加载失败，请重试')
  })

  /** Undefined while something is missing. */
  function complete({ wlnameIndex, trackingNumber, goods }: ParcelDraft): ShipmentParcel | undefined {
    const company = companies.value[wlnameIndex]?.name
    if (!company || !trackingNumber || !goods) return undefined
    const { phone, full_address } = consignment.data!.address
    return {
      g_title: goods.goods_name,
      order_sn,
      gl_express_name: company,
      gl_courier_number: trackingNumber,
      phone,
      place: dispatch.data?.sender?.address,
      destination: full_address,
      gl_goods_name: goods.goods_name,
      gl_order_goods_id: goods.id,
      wlnameArr: companies.value,
      wlnameIndex,
    }
  }

  const finish = useFinish()
  const notify = useNotice()

  const { submit: ship, busy } = useSubmit(
    async () => {
      await firstLoad
      if (parcels.length && !dispatch.data) await dispatch.load() // the parcels may be older than this page
      const data = parcels.flatMap(parcel => complete(parcel) ?? [])
      if (data.length < parcels.length) return toast('物流信息不能为空', { ms: 1000 })
      // While the form was open, a colleague may have shipped, or the buyer changed the address or asked for a refund.
      const order = await readOrderToShip(order_id)
      if (!awaitsShipping(order)) {
        toast(order.status_text, { ms: 1000 })
        return finish(1000)
      }
      const current = consignmentOf(order)
      if (!isSame(current, consignment.data)) {
        consignment.data = current
        // What the order no longer lists, such as a refunded line, must not go out.
        for (const parcel of parcels) parcel.goods = current.item.find(({ id }) => id === parcel.goods?.id)
        return notify({ content: '订单有变动，请核对后再发货' })
      }
      const sending = request('order/ordersShipment', { data }, { isBusiness: 1, json: true, movesMoney: true })
      await acceptedWithToast(sending, { ms: 1000 })
      publish('orderShipped', order_id)
      return finish(1000)
    },
    { once: true, input: () => parcels.length > 1 && parcels },
  )
  return { consignment, otherStatus, companies, parcels, addParcel, ship, busy }
}
