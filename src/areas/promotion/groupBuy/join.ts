import { computed, onScopeDispose, reactive, ref, shallowRef } from 'vue'
import { useFreshMoney } from '@/areas/wallet/moneyInfo'
import type { Address } from '@/common/address/api'
import { pickAddress, takeLatePick } from '@/common/address/pick'
import { useKeptForm } from '@/common/data/keptForm'
import { useRecord } from '@/common/data/record'
import { useSubmit } from '@/common/data/submit'
import { typedCents } from '@/common/money'
import { usePayment } from '@/common/money/payment'
import { useLeave } from '@/common/navigation/leave'
import { request, Unanswered, type Id } from '@/config/request'
import { loading, modal, toast } from '@/kit/dialogs'
import { isTextOrNumber, recordWith } from '@/kit/shape'
import { storage } from '@/kit/storage'
import type { GroupPurchase } from './api'

// An empty price would count as 0, and go out as a free join.
const purchaseShape = recordWith({ gprice: price => typedCents(String(price)) !== undefined, pid: isTextOrNumber })

/** What the goods page has handed over. It stays until the page closes: a phone may reload the app during a payment. */
export function useGroupPurchase() {
  onScopeDispose(() => storage.remove('ypjzGoodsInfo'))
  return storage.get('ypjzGoodsInfo', purchaseShape)
}

/** The default address, or the one that the user has picked instead. */
function useDeliveryAddress() {
  const book = useRecord(() => request('user_address/index', {}, { method: 'GET' }))
  const picked = shallowRef<Address | { id: '' }>()
  const address = computed(() => {
    const list = book.data?.list ?? []
    const chosen = picked.value ?? list.find(({ is_default }) => is_default) ?? list[0]
    return chosen?.id ? chosen : undefined
  })
  async function changeAddress() {
    picked.value = (await pickAddress('order', picked.value)) ?? picked.value
  }
  return { address, picked, changeAddress }
}

/** Nobody is missing any more. While the host can't tell, that isn't known. */
async function isComplete(pin_init_id: Id) {
  try {
    const {
      code,
      data,
      ext = data?.ext,
    } = await request('goods_pin/joinIndex', { pin_init_id, page: 1 }, { isReturn: 1 })
    return code === 200 && ext?.diff_person === 0
  } catch (error) {
    if (!(error instanceof Unanswered)) throw error
    return false
  }
}

/** Joining a group: the address, the buyer's message and the payment. */
export function useJoin({ pid, gprice }: GroupPurchase) {
  const { address, picked, changeAddress } = useDeliveryAddress()
  const message = ref('')
  useKeptForm(reactive({ picked, message }))
  picked.value = takeLatePick() ?? picked.value
  const money = useFreshMoney()
  const { leave, leaveAgain } = useLeave('pages/ypjz/ypjz')

  const payment = usePayment({
    variant: 'balance',
    zeroAsksPassword: false,
    toastsRefusal: true,
    // The own groups lack one that this very payment has completed.
    proof: { name: '“我的拼团”和“拼团记录”', show: showOwnGroups },
    send: (pay_type, pay_password = '') =>
      request('goods_pin/pinJoin', {
        pay_type,
        pin_init_id: pid,
        address_id: address.value!.id,
        pay_source: 'app',
        message: message.value,
        pay_password,
      }).finally(loading()),
  })

  const { submit: join, busy } = useSubmit(async () => {
    if (leaveAgain.value) return leaveAgain.value()
    if (!address.value) return toast('请先选择收货地址')
    const balance = (await money.current())?.balance
    const { end } = await payment.pay({ money: gprice, balance, subject: `place in group ${pid}`, once: true })
    if (end !== 'paid') return
    await showOwnGroups()
    // The page that has opened lists only groups that still wait for members.
    if (await isComplete(pid))
      await modal({ title: '提示', content: '拼团已完成，请在“拼团记录”中查看结果', cancel: false })
  })
  function showOwnGroups() {
    void money.read()
    return leave('pages/ypjz/ypjz', { source: 'pay' })
  }

  return { address, changeAddress, message, payment, join, busy }
}
