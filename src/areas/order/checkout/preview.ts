import { onScopeDispose, reactive, ref, shallowRef } from 'vue'
import { getUserInfo } from '@/common/app/userInfo'
import { useSubmit } from '@/common/data/submit'
import { useNotice } from '@/common/navigation/notice'
import { request, Unanswered } from '@/config/request'
import { toast } from '@/kit/dialogs'
import { onShow, usePage } from '@/kit/pages'
import type { CheckoutChoices, Preview, Purchase } from '../api'
import { useTutor } from './tutor'

/**
 * The priced order, reloaded each time the page is shown and after each change. The old figures stay while new ones
 * load. Once `fixed` is true, it is no longer reloaded. `useRecord` can't take its place: nothing may be ordered while
 * `state` is "reading", and goods that can't be bought call for a dialog.
 */
export function usePreview(purchase: Purchase, choices: CheckoutChoices, fixed: () => boolean) {
  const page = usePage()
  const notice = useNotice()
  const offerTutor = useTutor()
  const data = shallowRef<Preview>()
  const state = ref<'reading' | 'ready' | 'failed'>('reading')
  let reads = 0
  onScopeDispose(() => reads++) // ignore replies after the page has closed

  async function read({ checksUser = true } = {}) {
    const requestId = ++reads
    state.value = 'reading'
    try {
      if (checksUser) {
        const { code, msg } = await getUserInfo()
        if (requestId !== reads) return
        if (code !== 200) return fail(msg)
      }
      const reply = await request('order/confirmShow', { ...purchase, ...choices }, { json: true, isReturn: 1 })
      if (requestId !== reads) return
      if (reply.code === 10100) {
        state.value = 'failed'
        void oneDialog(() => showUnavailable(reply.msg))
      } else if (reply.code === 200) {
        data.value = reply.data
        state.value = 'ready'
        if (reply.data.show_daili_popup === 1) void askTutor()
      } else fail(reply.msg)
    } catch (error) {
      if (!(error instanceof Unanswered)) throw error
      if (requestId === reads) state.value = 'failed'
    }
  }
  function fail(msg: string) {
    state.value = 'failed'
    toast(msg)
  }
  onShow(() => void (fixed() || read()))

  /** One dialog at a time, however often the page is shown meanwhile. */
  const { submit: oneDialog } = useSubmit((card: () => Promise<unknown>) => card())
  async function showUnavailable(content: string) {
    await notice({ title: '提示', content })
    await page.close()
  }
  /** Closes the page afterwards, unless the buyer could still take the goods from their own warehouse. */
  const askTutor = () =>
    oneDialog(async () => {
      await offerTutor()
      const { can_use_cloud_store, use_cloud_store } = data.value!.cloud_store_use
      if (!(can_use_cloud_store === 1 && use_cloud_store === 0)) await page.close()
    })

  return reactive({
    choices,
    data,
    state,
    askTutor,
    again: () => read(),
    change(choice: CheckoutChoices) {
      if (fixed()) return
      Object.assign(choices, choice)
      void read({ checksUser: false })
    },
  })
}
