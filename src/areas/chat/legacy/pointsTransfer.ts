import { computed, ref, watch } from 'vue'
import { offerRecharge } from '@/areas/promotion/points/offerRecharge'
import { typedCount } from '@/common/data/quantity'
import { useRecord } from '@/common/data/record'
import { useSubmit } from '@/common/data/submit'
import { userIdOf } from '@/common/im/accounts'
import { hasPayPassword, usePayment } from '@/common/money/payment'
import { request } from '@/config/request'
import { loading, modal, prompt, toast } from '@/kit/dialogs'
import { publish } from '@/kit/events'
import { usePage } from '@/kit/pages'

const notWhole = '转赠数量需为正整数'

/** Gives points to the user behind a chat account. */
export function usePointsTransfer(account: string) {
  const page = usePage()
  const money = useRecord(() => request('user_money/getUserMoneyInfo'))
  /** On a slow line it may still be unknown: then the host decides. */
  const balance = computed(() => money.data && (Number(money.data.money_integral) || 0))

  const amount = ref('')
  const isValid = computed(() => !!typedCount(amount.value))
  watch(amount, typed => typed && !isValid.value && toast(notWhole))

  /** The note for the receiver. */
  const giveVal = ref('')
  async function editNote() {
    const note = await prompt({
      title: '转赠说明',
      hint: '收款方可见，最多10个字',
      value: giveVal.value,
      maxlength: 10,
    })
    giveVal.value = note ?? giveVal.value
  }

  /** What the user confirmed, whatever is typed into the field behind the keypad. */
  let confirmed = ''
  const payment = usePayment({
    variant: 'balance',
    keypad: () => ({ label: '积分', password: '提现密码' }),
    proof: { name: '剩余积分', show: money.load },
    send: (_, pay_password = '') =>
      request('transfer/integralSubmit', { receive_id: userIdOf(account), amount: confirmed, pay_password }).finally(
        loading(),
      ),
  })

  const { submit: transfer } = useSubmit(async () => {
    if (!amount.value) return toast('请输入转赠数量')
    if (!isValid.value) return toast(notWhole)
    confirmed = amount.value
    const missing = Number(confirmed) - (balance.value ?? Infinity)
    if (missing > 0) return offerRecharge(missing)
    const hasPassword = await hasPayPassword()
    if (hasPassword === undefined || !page.isOnTop) return
    // Without a password there is nothing to confirm: the payment offers to set one instead of its keypad.
    if (hasPassword && !(await modal('转赠一经支付无法撤回，是否已核实对方身份并确定支付？'))) return
    const { end } = await payment.pay({ money: confirmed, by: 'balance', subject: `points for ${account}` })
    if (end !== 'paid') return
    publish('integral', { number: confirmed, giveVal: giveVal.value })
    await page.close()
  })

  return { amount, isValid, balance, giveVal, editNote, payment, transfer }
}
