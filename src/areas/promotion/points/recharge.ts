import { computed, reactive } from 'vue'
import { typedCount } from '@/common/data/quantity'
import { useSubmit } from '@/common/data/submit'
import { toCents, yuan } from '@/common/money'
import { usePayment } from '@/common/money/payment'
import { useLeave } from '@/common/navigation/leave'
import { request } from '@/config/request'
import { loading, toast } from '@/kit/dialogs'
import { usePage } from '@/kit/pages'

export const notWholeText = '充值数量需为正整数'

/** A point costs one cent. */
export function usePointsRecharge(preset = '') {
  const { close } = usePage()
  const { leave, leaveAgain } = useLeave('pages/integral/rechargeSuccess')
  const form = reactive({ rechargeNum: preset, payType: 'wxpay' as 'wxpay' | 'alipay', isAgree: false })
  const points = computed(() => typedCount(form.rechargeNum))
  const payMoney = computed(() => yuan(points.value ?? 0))

  const payment = usePayment({
    variant: 'online',
    proof: { name: '积分余额', show: () => close() },
    send: (type, _, pay_amount) =>
      request('recharge/integralPayInfo', {
        pay_type: type === 'wechat' ? type : 'alipay',
        pay_source: 'app',
        rule: 1,
        pay_amount,
        amount: toCents(pay_amount),
      }).finally(loading()),
  })

  const { submit } = useSubmit(async () => {
    if (leaveAgain.value) return leaveAgain.value()
    const beanNum = points.value
    if (!beanNum) return toast(notWholeText)
    if (!form.isAgree) return toast('请先勾选同意充值规则')
    const { end } = await payment.pay({ money: payMoney.value, by: form.payType, subject: 'points' })
    if (end === 'failed' || end === 'noOrder') return toast('支付失败')
    if (end !== 'paid') return
    await leave('pages/integral/rechargeSuccess', { beanNum })
  })
  return { form, payMoney, payActive: computed(() => !!points.value && form.isAgree), submit }
}
