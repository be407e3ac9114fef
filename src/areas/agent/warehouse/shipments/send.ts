import { ref } from 'vue'
import { useWait } from '@/common/app/timers'
import { trackEdits } from '@/common/data/edits'
import { useSubmit } from '@/common/data/submit'
import { usePayment } from '@/common/money/payment'
import { useLeave } from '@/common/navigation/leave'
import { accepted, request, type Id } from '@/config/request'
import { loading, toast } from '@/kit/dialogs'
import { usePage } from '@/kit/pages'
import type { NewShipment, ShipmentReceiver, ShippingRecord } from '../api'
import type { ShipmentMode } from './checks'

type Goods = Pick<NewShipment, 'csg_id' | 'goods_count'>

const receiverOf = (shipment: ShippingRecord): ShipmentReceiver => ({
  receive_name: shipment.receive_name,
  receive_tel: shipment.receive_tel,
  receive_address: shipment.receive_address,
  receive_message: shipment.receive_message ?? '',
})

/** Sends a checked shipment form, and leaves the page after a success. `edited` is the shipment that it changes. */
export function useShipping(mode: ShipmentMode, hid: Id, oid: Id, edited?: ShippingRecord) {
  const page = usePage()
  const { leave, leaveAgain } = useLeave('pages/house/outList')
  const wait = useWait()

  /** What the user confirmed: the fields stay editable until the keypad is up. */
  let confirmed: Omit<NewShipment, 'pay_password'>
  const payment = usePayment({
    variant: 'types',
    proof: { name: '发货记录', show: () => page.open('pages/house/outList', { hid }) },
    send: (_, pay_password = '') => request('cloud_store/deliver', { ...confirmed, pay_password }),
  })

  const isDone = ref(false)
  async function finish(text: string) {
    isDone.value = true
    toast(text, { ms: 1000, mask: true })
    await wait(1000)
    await (mode === 'new' ? leave('pages/house/outList', { hid }) : page.close())
  }

  async function deliver(receiver: ShipmentReceiver, goods: Goods) {
    // The shipment was booked, but the records failed to open.
    if (leaveAgain.value) return leaveAgain.value()
    confirmed = { cloud_store_id: hid, ...goods, ...receiver }
    const { end } = await payment.pay({
      money: goods.goods_count,
      by: 'house',
      subject: `parcel of ${goods.csg_id} for ${receiver.receive_tel}`,
    })
    if (end === 'paid') await finish('发货成功')
  }

  const merge = edited && trackEdits(receiverOf(edited))
  /** Sends what was edited, and keeps what has changed on another phone meanwhile. */
  async function sendEdits(receiver: ShipmentReceiver) {
    const current = await accepted(request('cloud_store/shippingShow', { order_id: oid }, { isReturn: 1 }))
    const merged = merge && current ? merge(receiver, receiverOf(current)) : receiver
    return request('cloud_store/shippingUpdate', { order_id: oid, ...merged })
  }
  async function update(receiver: ShipmentReceiver) {
    await accepted(sendEdits(receiver).finally(loading()))
    await finish('修改成功')
  }

  const { submit, busy } = useSubmit((receiver: ShipmentReceiver, goods: Goods) =>
    mode === 'edit' ? update(receiver) : deliver(receiver, goods),
  )
  return { payment, isDone, submit, busy }
}
