import { ref } from 'vue'
import { useDelay } from '@/common/app/timers'
import { useSubmit } from '@/common/data/submit'
import { usePayment } from '@/common/money/payment'
import { useLeave } from '@/common/navigation/leave'
import { request, type Id } from '@/config/request'
import { loading, toast } from '@/kit/dialogs'
import { usePage } from '@/kit/pages'
import type { NewShipment, ShipmentReceiver } from '../api'
import type { ShipmentMode } from './checks'

type Goods = Pick<NewShipment, 'csg_id' | 'goods_count'>

/** Sends a checked shipment form, and leaves the page after a success. */
export function useShipping(mode: ShipmentMode, hid: Id, oid: Id) {
  const page = usePage()
  const { leave, leaveAgain } = useLeave()
  const delay = useDelay()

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
    await new Promise<void>(done => delay(1000, done))
    await (mode === 'new' ? leave('pages/house/outList', { hid }) : page.close())
  }

  async function deliver(receiver: ShipmentReceiver, goods: Goods) {
    // The shipment was booked, but the records failed to open.
    if (leaveAgain.value) return leaveAgain.value()
    confirmed = { cloud_store_id: hid, ...goods, ...receiver }
    const { end } = await payment.pay({ money: goods.goods_count, by: 'house' })
    if (end === 'paid') await finish('发货成功')
  }

  async function update(receiver: ShipmentReceiver) {
    const { code, msg } = await request('cloud_store/shippingUpdate', { order_id: oid, ...receiver }).finally(loading())
    if (code !== 200) return toast(msg)
    await finish('修改成功')
  }

  return { payment, isDone, ...useSubmit<Parameters<typeof deliver>, void>(mode === 'edit' ? update : deliver) }
}
