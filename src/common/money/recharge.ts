import { ref } from 'vue'
import { useSubmit } from '@/common/data/submit'
import { useNotice } from '@/common/navigation/notice'
import { toast } from '@/kit/dialogs'
import { typedCents } from '.'
import { usePayment, type Payment } from './payment'

export interface RechargeFields {
  payment_type: 'wechat' | 'alipay'
  method: 'app'
  amount: string
}

/** What differs between the wallets that can be topped up. */
export interface RechargeTarget {
  /** Names the wallet. */
  subject: string
  /** The reply's `data` is the provider's order string. */
  send: (fields: RechargeFields) => Promise<{ code: number; msg: string; data?: unknown }>
  /** The money has arrived, or may have. Runs before the user is told. */
  onChanged?: () => unknown
  /** Opens the wallet's log. */
  showLog: () => unknown
  /** The user has read that the recharge is paid: leave the page. */
  onDone: () => unknown
  /** The provider's window failed or was given up. */
  onFailed?: () => unknown
}

const noOrder = '支付失败，请稍后再试'

export function useRecharge(target: RechargeTarget, presetAmount = '') {
  const amount = ref(presetAmount)
  const notify = useNotice()
  const payment: Payment = usePayment({
    variant: 'online',
    proof: {
      name: '余额',
      show() {
        target.onChanged?.()
        return target.showLog()
      },
    },
    async send(type) {
      const payment_type = type === 'wechat' ? type : 'alipay'
      const reply = await target.send({ payment_type, method: 'app', amount: String(payment.bill.money) })
      return { ...reply, msg: noOrder }
    },
  })

  const { submit } = useSubmit(async () => {
    const money = amount.value
    if (!typedCents(money)) return toast('请填写正确的金额')
    // Another page lacks the preset amount, and still shows that until the host knows of the payment.
    const { end } = await payment.pay({ money, subject: target.subject, once: !!presetAmount })
    if (end === 'noOrder') return toast(noOrder)
    if (end === 'failed') await target.onFailed?.()
    if (end !== 'paid') return
    target.onChanged?.()
    await notify({ content: `充值成功,本次充值金额为：¥${money}元` })
    await target.onDone()
  })

  return { amount, payment, submit }
}
