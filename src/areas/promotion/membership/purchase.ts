/*
 * Sells a membership: `submit` checks the form, finds a price, has the payment made and closes the
 * page after a success. The price comes from the page's query or, failing that, from the host. The
 * form is shared with the payment, which reads the code and the name from it when the order is
 * requested.
 */
import { reactive, ref } from 'vue'
import { useWait } from '@/common/app/timers'
import { useKeptForm } from '@/common/data/keptForm'
import { useSubmit } from '@/common/data/submit'
import { toCents } from '@/common/money'
import { usePayment, type Outcome } from '@/common/money/payment'
import { accepted, request } from '@/config/request'
import { modal, toast } from '@/kit/dialogs'
import { usePage } from '@/kit/pages'

export function useMembershipPurchase() {
  const page = usePage<'pages/template/member_center/openvip'>()
  const wait = useWait()
  const form = reactive({ code: page.query.default_invitation_code ?? '', realname: '', isAgreed: false })
  useKeptForm(form)
  const showsFailure = ref(false)

  const payment = usePayment({
    variant: 'online',
    keepsSheet: true,
    proof: { name: '会员状态', show: () => page.close() },
    // The host knows two payment types here, so whatever isn't `wechat` is sent as `alipay`.
    send: type =>
      request('Vip/payVip', {
        payment_type: type === 'wechat' ? type : 'alipay',
        method: 'app',
        invitation_code: form.code,
        vip_level: 1,
        realname: form.realname,
      }),
  })

  /** Undefined if there is none, which the user has been told: a missing price must not be paid as 0. */
  async function findPrice() {
    // A query price of 0, or one that doesn't convert to a positive amount, is passed over and the
    // host is asked.
    if (toCents(page.query.price) > 0) return page.query.price
    const data = await accepted(request('vip/home'))
    const price = data?.open_conf?.price
    return toCents(price) > 0 ? price : void toast('暂无法支付')
  }

  /** A request that got no reply has paid nothing, so the sheet stays for another try, as after a refusal. */
  async function pay(money: string | number, preset?: 'alipay'): Promise<Outcome> {
    const outcome = await payment.pay({ money, preset, subject: 'membership', once: true })
    // Paid, failed and other ends go back to `submit`; `noOrder` alone leads to another round.
    if (outcome.end !== 'noOrder') return outcome
    toast('未知错误')
    // `preset` can't name any type but `alipay`, so after another one the next round starts
    // without a preset.
    return pay(money, outcome.type === 'alipay' ? 'alipay' : undefined)
  }

  const { submit } = useSubmit(async () => {
    if (!form.isAgreed) return modal({ content: '请仔细阅读并勾选【隐私政策和服务条款】', cancel: false })
    if (!form.realname) return modal({ content: '请填写真实姓名', cancel: false })
    const price = await findPrice()
    if (!price) return
    const { end } = await pay(price)
    // Set after each attempt, so a later one that doesn't fail takes the failure notice away.
    showsFailure.value = end === 'failed'
    if (end !== 'paid') return
    toast('支付成功', { mask: true, ms: 1000 })
    // As long as the toast lasts, so that it can be read before the page closes.
    await wait(1000)
    await page.close()
  })
  return { form, payment, showsFailure, submit }
}
