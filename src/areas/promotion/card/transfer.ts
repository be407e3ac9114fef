import { ref } from 'vue'
import { typedCount } from '@/common/data/quantity'
import { useSubmit } from '@/common/data/submit'
import { hasPayPassword, offerPayPassword, usePayment } from '@/common/money/payment'
import { request } from '@/config/request'
import { loading, modal, toast } from '@/kit/dialogs'
import { onShow, usePage } from '@/kit/pages'
import { useCardHome } from './home'

/** Giving cards to another user: the checks, then the confirmation, then the pay password. */
export function useCardTransfer(receive_id: string) {
  const page = usePage()
  const home = useCardHome()
  onShow(hasPayPassword)

  const count = ref('')
  const isConfirming = ref(false)

  const { submit: check, readAgain } = useSubmit(
    async () => {
      const wanted = typedCount(count.value)
      if (!wanted) return toast(count.value ? '转赠数量需为正整数' : '请输入转赠数量')
      // Cards that were just bought may have arrived since.
      if (wanted > home.data!.vip_card_count) await home.refresh().catch(() => {})
      const { vip_card_count, vip_card_info } = home.data!
      const num = wanted - vip_card_count
      if (num > 0) return offerPurchase(num, vip_card_info.price)
      const hasPassword = await hasPayPassword()
      if (hasPassword === false && page.isOnTop) await offerPayPassword('提现密码')
      isConfirming.value = !!hasPassword
    },
    { reread: home },
  )

  async function offerPurchase(num: number, price: string) {
    if (await modal({ content: '您的9.9福利卡不足，请问是否购买9.9福利卡？', ok: '去购买' }))
      await page.open('pages/free/buy', { num, price })
  }

  const payment = usePayment({
    variant: 'online',
    keypad: () => ({ label: '9.9福利卡', password: '提现密码' }),
    proof: { name: '剩余福利卡', show: readAgain },
    send: (_, pay_password = '') =>
      request('vip_card/transfer', { receive_id, count: count.value, pay_password }).finally(loading()),
  })
  const { submit: transfer, busy } = useSubmit(async () => {
    isConfirming.value = false
    const { end } = await payment.pay({ money: count.value, by: 'balance', subject: `welfare cards for ${receive_id}` })
    if (end === 'paid') await page.close(2) // past the search for the receiver
  })

  return { home, count, check, isConfirming, payment, transfer, busy }
}
