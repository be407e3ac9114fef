import { computed, ref, watch } from 'vue'
import { typedCount } from '@/common/data/quantity'
import { useRecord } from '@/common/data/record'
import { useOpening, useSubmit } from '@/common/data/submit'
import { hasPayPassword, offerPayPassword, usePayment } from '@/common/money/payment'
import { useNotice } from '@/common/navigation/notice'
import { request } from '@/config/request'
import { toast } from '@/kit/dialogs'
import { usePage } from '@/kit/pages'
import { expectPage } from '@/kit/prefetch'
import { isTextOrNumber, recordWith } from '@/kit/shape'
import type { StockRow } from '../api'

const notACount = '转赠数量需为正整数'

/** The gift form: its receiver, its count and the steps from the check to the keypad. */
export function useGift(item: StockRow) {
  const page = usePage<'pages/house/send'>()
  const { userid = '', hid = '' } = page.query
  const notice = useNotice()

  const receiver = useRecord(() => request('user/getUserInfoById', { user_id: userid, type: 'user' }), {
    shape: recordWith({ id: isTextOrNumber }),
  })
  const home = useRecord(() => request('cloud_store/home', { cloud_store_id: hid }))

  /** False after a gift without an answer, which may have gone out. */
  const isStockKnown = ref(true)
  const count = ref('')
  const fault = computed(() => {
    if (!count.value) return '请输入转赠数量'
    if (!typedCount(count.value)) return notACount
    return Number(count.value) > item.can_give_count ? '库存不足' : undefined
  })
  watch(count, () => fault.value === notACount && toast(notACount))

  // The records tell whether a lost gift has arrived, so they have to open even if the network goes.
  expectPage('pages/house/outList')
  const payment = usePayment({
    variant: 'types',
    keypad: () => ({ label: 'other', password: '提现密码' }),
    proof: { name: '发货记录', show: () => page.open('pages/house/outList', { hid }) },
    send: (_, pay_password = '', goods_count) =>
      request('cloud_store/giving', {
        receive_id: receiver.data!.id,
        goods_count,
        pay_password,
        cloud_store_id: hid,
        csg_id: item.id,
      }),
  })

  const isConfirming = ref(false)
  const { submit: check } = useOpening(async () => {
    if (busy.value) return
    if (fault.value) return toast(fault.value)
    const hasPassword = await hasPayPassword()
    if (hasPassword === false && page.isOnTop) await offerPayPassword('提现密码')
    // The count can be edited while the host is asked.
    if (hasPassword && !fault.value) isConfirming.value = true
  })

  const { submit: give, busy } = useSubmit(async () => {
    isConfirming.value = false
    const { end } = await payment.pay({ money: count.value, by: 'house', subject: `gift of ${item.id} for ${userid}` })
    if (end === 'lost') isStockKnown.value = false
    if (end !== 'paid') return
    await notice({ title: '提示', content: '转赠成功' })
    await page.close(2) // past the choice of the receiver
  })

  return { receiver, home, isStockKnown, count, fault, payment, isConfirming, check, give, busy }
}
