import { computed, ref } from 'vue'
import { typedCount } from '@/common/data/quantity'
import { useSubmit } from '@/common/data/submit'
import { typedCents, yuan } from '@/common/money'
import { usePayment } from '@/common/money/payment'
import { accepted, request } from '@/config/request'
import { settings } from '@/config/settings'
import { wechatLogin } from '@/kit/device'
import { loading, toast } from '@/kit/dialogs'
import { usePage } from '@/kit/pages'
import { useCardHome } from './home'

/** The buyer's id in the mini program. Undefined: there is none, and the user has been told. */
async function readOpenId() {
  const login = await wechatLogin().catch(() => undefined)
  const fields = login && { code: login.code, appid: settings.wechatApp }
  const user = fields && (await accepted(request('user/miniProgram', fields, { method: 'GET', isReturn: 1 })))
  return user?.openid || void toast('未获得微信授权')
}

/** Buying cards. The host sells them through WeChat Pay only. */
export function useCardPurchase() {
  const { query, close } = usePage<'pages/free/buy'>()

  const home = useCardHome({ immediate: false })
  /** In cents. Undefined or 0 until it is known. */
  const price = computed(() => typedCents(String(home.data?.vip_card_info.price ?? query.price)))
  if (!price.value) void home.load()

  /** Undefined until the field is touched. */
  const count = ref(query.num)

  const total = computed(() => yuan(Number(count.value) * price.value!))

  let openid: string | undefined
  void readOpenId().then(found => (openid ??= found))

  const payment = usePayment({
    variant: 'types',
    proof: { name: '剩余福利卡', show: () => close() },
    send: () =>
      request('vip_card/recharge', {
        pay_type: 'wechat',
        count: count.value!,
        pay_amount: total.value,
        pay_source: 'miniapp',
        openid: openid!,
      }).finally(loading()),
  })

  const { submit: buy, busy } = useSubmit(async () => {
    if (count.value === undefined) return toast('请输入购买数量')
    if (!typedCount(count.value)) return toast('请输入正确的购买数量')
    if (!price.value) return toast('暂无法支付')
    // Not `??=`, which would drop the one that the first request may have found meanwhile.
    if (!openid) openid = (await readOpenId()) ?? openid
    if (!openid) return
    const { end } = await payment.pay({
      money: total.value,
      payTypes: ['wechat'],
      subject: 'welfare cards',
      // The transfer lacks these cards, and still shows that until the host knows of the payment.
      once: !!query.num,
    })
    if (end === 'paid') await close()
  })

  return { home, price, count, payment, buy, busy }
}
