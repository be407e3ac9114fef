import { computed, ref, watchEffect } from 'vue'
import { useRecord } from '@/common/data/record'
import { useSubmit } from '@/common/data/submit'
import { accepted, request } from '@/config/request'
import { modal } from '@/kit/dialogs'
import { publish } from '@/kit/events'
import { onPullDown, onShow, onTitleButton, usePage } from '@/kit/pages'
import { recordWith } from '@/kit/shape'
import type { RefundState } from './api'

const hasBegun = (state: RefundState | null | undefined) => !!state?.vip_refund_info?.some(step => step.is_ok)

/** The member centre's way to a refund. The title bar's button is there only while the host names an order for it. */
export function useRefundEntry() {
  const page = usePage()
  const refund = useRecord(
    async () => {
      const { code, data } = await request('Vip/checkVipRefund', {}, { isLogin: 2 })
      // A refusal is an answer too: there is nothing to refund.
      return { code: 200, msg: '', data: code === 200 && data?.vip_order_id ? data : null }
    },
    { immediate: false },
  )
  onShow(refund.load)
  watchEffect(() => page.showButton(!!refund.data))

  const showVipRefundBox = ref(false)
  onTitleButton(() => (showVipRefundBox.value = !showVipRefundBox.value))

  const { submit: vipRefund } = useSubmit(
    async () => {
      if (!refund.data) return
      const { vip_order_id, vip_refund_info } = refund.data
      if (!hasBegun(vip_refund_info)) {
        if (!(await modal({ title: '提示', content: '您确定要放弃会员权益么？' }))) return
        await accepted(request('Vip/applyVipRefund', { vip_order_id }))
      }
      await page.open('pages/template/set/vipPower', { vip_order_id })
    },
    { reread: refund },
  )
  return { showVipRefundBox, vipRefund }
}

/** The steps of a refund that was applied for, and the way to withdraw it. */
export function useRefundState(vip_order_id: string) {
  const { close } = usePage()
  const state = useRecord(() => request('Vip/getVipRefundInfo', { vip_order_id }), {
    silent: true,
    shape: recordWith(),
  })
  onPullDown(state.load)
  const steps = computed(() => state.data?.vip_refund_info ?? [])

  async function finish() {
    publish('update_refund')
    await close()
  }
  const { submit: cancelVipRefund, busy } = useSubmit(
    async () => {
      await accepted(request('Vip/cancelVipRefund', { vip_order_id }))
      await finish()
    },
    { reread: state, onReread: () => hasBegun(state.data) || finish() },
  )
  return { state, steps, isRefunded: computed(() => !!steps.value[2]?.is_ok), cancelVipRefund, busy }
}
