import { onScopeDispose, reactive, ref, shallowRef } from 'vue'
import { getUserInfo } from '@/common/app/comjs'
import { useSubmit } from '@/common/data/submit'
import { request, Unanswered } from '@/config/request'
import { modal, toast } from '@/kit/dialogs'
import { onShow, usePage } from '@/kit/pages'
import type { Preview, PreviewRequest, Purchase } from '../api'
import { sendToTutor } from './partners'

/**
 * The priced order, read anew each time the page shows and whenever the buyer changes something.
 * The last figures stay while the next ones are on their way. Once it is `fixed`, nothing is read any more.
 */
export function usePreview(purchase: Purchase, fixed: () => boolean) {
  const page = usePage()
  const wanted = reactive<PreviewRequest>({ ...purchase })
  const data = shallowRef<Preview>()
  const state = ref<'reading' | 'ready' | 'failed'>('reading')
  let reads = 0
  onScopeDispose(() => reads++) // what comes later says nothing any more

  async function read(user?: ReturnType<typeof getUserInfo>) {
    const mine = ++reads
    state.value = 'reading'
    try {
      const known = await user
      if (mine !== reads) return
      if (known && known.code !== 200) return void fail(known.msg)
      const reply = await request('order/confirmShow', wanted, { json: true, isReturn: 1 })
      if (mine !== reads) return
      if (reply.code === 10100) {
        state.value = 'failed'
        void oneCard(() => sayGone(reply.msg))
      } else if (reply.code === 200) {
        data.value = reply.data
        state.value = 'ready'
        if (reply.data.show_daili_popup === 1) void askTutor()
      } else fail(reply.msg)
    } catch (error) {
      if (!(error instanceof Unanswered)) throw error
      if (mine === reads) state.value = 'failed'
    }
  }
  function fail(msg: string) {
    state.value = 'failed'
    toast(msg)
  }
  onShow(() => void (fixed() || read(getUserInfo())))

  /** One card at a time, however often the page shows meanwhile. */
  const { submit: oneCard } = useSubmit((card: () => Promise<unknown>) => card())
  async function sayGone(content: string) {
    await modal({ title: '提示', content, cancel: false })
    await page.close()
  }
  /** Stays with whoever may still take the goods out of his own warehouse. */
  const askTutor = () =>
    oneCard(async () => {
      await sendToTutor()
      const { can_use_cloud_store, use_cloud_store } = data.value!.cloud_store_use
      if (!(can_use_cloud_store === 1 && use_cloud_store === 0)) await page.close()
    })

  return reactive({
    wanted,
    data,
    state,
    askTutor,
    again: () => read(getUserInfo()),
    change(choice: Pick<PreviewRequest, 'coupon_user_id' | 'use_cloud_store'>) {
      if (fixed()) return
      Object.assign(wanted, choice)
      void read()
    },
  })
}
