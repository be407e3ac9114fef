import { reactive, ref } from 'vue'
import { request, type Id } from '@/config/request'
import { loading, toast } from '@/kit/dialogs'
import { usePage } from '@/kit/pages'
import { useDelay } from '../app/timers'
import { useOpening } from '../data/submit'
import { useNotice } from '../navigation/notice'

interface GateOptions {
  /** A mask covers the page while a replay for fans or friends is checked. */
  masksReplayCheck?: boolean
  /** A live that the host refuses to show isn't toasted. */
  silent?: boolean
}
interface Guarded {
  history_id: Id
  scope: number
}

export type WatchGate = ReturnType<typeof useWatchGate>

/**
 * Opens the lives and replays of a list for those who may watch them. `<GateDialog>` asks for the password. A shared
 * card, a code and a booking open theirs without it.
 */
export function useWatchGate({ masksReplayCheck, silent }: GateOptions = {}) {
  const page = usePage()
  const notice = useNotice()
  const delay = useDelay()
  const isAskingPassword = ref(false)
  let locked: { history_id: Id; open: () => unknown } | undefined

  async function mayWatch(fields: { history_id: Id; passwd?: string }, isMasked?: boolean) {
    const { code, msg } = await request('live_new/checkScope', fields).finally(isMasked ? loading() : undefined)
    // Nothing is said over the page that the user has gone to meanwhile.
    if (code !== 200 && page.isOnTop) await notice({ title: '提示', content: msg })
    return code === 200
  }

  /** True if it may open now. With a password, `open` runs once the right one has been typed. */
  async function pass({ history_id, scope }: Guarded, open: () => unknown, isMasked?: boolean) {
    if (scope !== 3) return ![1, 2].includes(scope) || mayWatch({ history_id }, isMasked)
    locked = { history_id, open }
    isAskingPassword.value = true
    return false
  }

  async function openLive(live_id: Id) {
    const { code, msg, data } = await request('live_new/show', { live_id }).finally(loading())
    if (code !== 200 || !data) return void (silent || toast(code === 200 ? '' : msg))
    const open = () => page.open('pages/Live/play', { liveId: data.live_id })
    // The reply's broadcast is checked, not a list row's: the anchor may have started another since.
    if (await pass(data, open)) await new Promise(done => delay(200, () => done(open())))
  }

  async function openReplay(replay: Guarded) {
    const open = () => page.open('pages/Live/playVideo', { id: replay.history_id })
    if (await pass(replay, open, masksReplayCheck)) await open()
  }

  async function goPalyPass(passwd = '') {
    if (!passwd) return toast('请输入密码')
    const { history_id, open } = locked!
    if (!(await mayWatch({ history_id, passwd }, true))) return
    isAskingPassword.value = false
    await open()
  }

  // One at a time, so that two quick taps never open two pages.
  const { submit } = useOpening((step: () => Promise<void>) => step())
  return reactive({
    isAskingPassword,
    openLive: (liveId: Id) => submit(() => openLive(liveId)),
    openReplay: (replay: Guarded) => submit(() => openReplay(replay)),
    goPalyPass: (passwd?: string) => submit(() => goPalyPass(passwd)),
  })
}
