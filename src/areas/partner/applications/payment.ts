import { computed, reactive, ref, shallowReactive } from 'vue'
import { useSubmit } from '@/common/data/submit'
import { usePayment } from '@/common/money/payment'
import { request, type Id } from '@/config/request'
import { loading } from '@/kit/dialogs'
import type { Application } from './api'

interface Exits {
  /** It was paid, or no answer came: only the application's state tells which. */
  showState: (id: Id) => unknown
  /** The user pays by bank transfer. */
  showTransfer: (id: Id) => unknown
}

export type FeePayment = ReturnType<typeof useFeePayment>

/** The applications that the provider has reported as paid. The host may hear of it only some time later. */
const paidIds = shallowReactive(new Set<string>())

/** Pays an application's fee, with `<FeePopup>`. A refused or cancelled payment leaves the popup open. */
export function useFeePayment(application: () => Application | undefined, { showState, showTransfer }: Exits) {
  const isOpen = ref(false)
  const payType = ref<'wechat' | 'alipay' | 'under'>('wechat')
  const amount = computed(() => application()?.pay_amount)
  const isPaid = computed(() => paidIds.has(String(application()?.id)))

  const payment = usePayment({
    variant: 'online',
    proof: { name: '申请状态', show: () => showState(application()!.id) },
    send(pay_type, _, pay_amount) {
      const { pay_uk } = application()!
      const sent = { pay_uk, pay_source: 'app', pay_amount, pay_type } as const
      return request('partner_apply/pay', sent, { movesMoney: true }).finally(loading())
    },
  })

  const { submit: pay, busy } = useSubmit(async () => {
    const record = application()
    if (!record) return
    if (isPaid.value) return showState(record.id)
    if (payType.value === 'under') return showTransfer(record.id)
    const by = payType.value === 'wechat' ? 'wxpay' : 'alipay'
    const { end } = await payment.pay({ money: record.pay_amount, by, orders: [`partner ${record.id}`] })
    if (end !== 'paid') return
    paidIds.add(String(record.id))
    return showState(record.id)
  })

  return reactive({
    isOpen,
    payType,
    amount,
    isPaid,
    busy,
    pay,
    choose: (type: typeof payType.value) => void (payType.value = type),
    open: () => void (isOpen.value = true),
    close: () => void (isOpen.value = false),
  })
}
