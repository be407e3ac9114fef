import { computed, reactive, shallowRef } from 'vue'
import { imgUrl } from '@/common/pictures/address'
import { toastIfLost } from '@/common/data/lost'
import { authToast } from '@/common/live/realName'
import { sendSingleMsg } from '@/common/live/signals'
import { useNotice } from '@/common/navigation/notice'
import { TXIM } from '@/common/tim'
import { accepted, request, type Api, type Send } from '@/config/request'
import { session } from '@/config/session'
import { loading, modal, toast } from '@/kit/dialogs'
import { usePage } from '@/kit/pages'
import type { LiveSource, StartRecord } from './api'

type SavedScope = Omit<Send<Api['live_new/setScope']>, 'history_id'>
export type Setup = ReturnType<typeof useSetup>

/** Ends the user's live at the host, whatever that answers. */
export const giveUpLive = () => void request('live_new/end', {}, { isReturn: 1 })

/** The start record: the anchor's room as it stands before a live. */
export function useSetup(source: LiveSource, onLoaded: () => unknown) {
  const page = usePage()
  const notice = useNotice()
  const roomInfo = shallowRef<StartRecord>()
  /** Who may watch, as last saved on this page. */
  const scope = shallowRef<SavedScope>({ scope: 0, passwd: '' })
  const live_cover_url = computed(() => (roomInfo.value?.live_image ? imgUrl(roomInfo.value.live_image) : ''))
  const live_description = computed(() => roomInfo.value?.live_intro || '欢迎来到我的直播间')

  /** True once it has loaded. A refusal closes the page. */
  async function getLiveDetails({ isRefresh = false } = {}): Promise<boolean> {
    const { code, msg, data } = await request('live_new/startShow', {}, { isReturn: 1 })
    if (code === 200) {
      roomInfo.value = data
      onLoaded()
      return true
    }
    // By the time of a refresh, the running live may be the one that this page has just started.
    if (page.isClosed || (isRefresh && code === 1100)) return false
    if (code !== 1100) await notice({ title: '提示', content: msg })
    else if (await modal({ title: '提示', content: '您当前正在直播，是否结束之前直播' })) return endRunningLive()
    await page.close()
    return false
  }

  /**
   * Makes the console ready for a new live; unless the host has ended the old one, the question comes again. The screen page
   * has no start button, so it closes.
   */
  async function endRunningLive(): Promise<boolean> {
    // The live may be running on another phone, whose console is told to stop.
    void TXIM.genAccount(session.user!.id).then(account => sendSingleMsg('closeLive', undefined, account))
    if (source === 'screen') {
      giveUpLive()
      await page.close()
      return false
    }
    try {
      const { code, msg } = await request('live_new/end', {}, { isReturn: 1 }).finally(loading())
      if (code !== 200) toast(msg)
    } catch (error) {
      toastIfLost(error)
    }
    return getLiveDetails()
  }

  type Changes = Partial<Send<Api['live_new/startUpdate']>>
  async function sendUpdate(changes: Changes) {
    const saved = {
      intro: live_description.value,
      image: live_cover_url.value,
      notice_switch: 0,
      notice_image: '',
    } as const
    const fields = { ...saved, ...changes }
    await accepted(request('live_new/startUpdate', fields))
    // The start record can't be read during a live, and the next update must not bring the old values back.
    roomInfo.value &&= { ...roomInfo.value, live_intro: fields.intro, live_image: fields.image }
  }
  let lastUpdate: Promise<unknown> = Promise.resolve()
  /**
   * Saves the changes. The host takes all four values each time, so an update waits for the one before: it would bring the
   * old values back.
   */
  function liveUpdate(changes: Changes) {
    const update = lastUpdate.then(() => sendUpdate(changes))
    lastUpdate = update.catch(() => {})
    return update
  }

  let hasStarted = false
  /**
   * For each start but the page's first. The host gives a saved scope to one live only, even to one whose push never began,
   * and the next one must not be open to everybody.
   */
  async function repeatScope() {
    const isNeeded = hasStarted && !!scope.value.scope
    hasStarted = true
    if (isNeeded) await accepted(request('live_new/setScope', { history_id: 0, ...scope.value }, { isReturn: 1 }))
  }

  /** False, with the reason, for an anchor who isn't verified, or whose start record hasn't come. */
  function requireVerified() {
    if (roomInfo.value?.is_credentials) return true
    if (roomInfo.value || source === 'screen') void authToast()
    else toast('网络异常，请稍后再试')
    return false
  }

  return reactive({
    roomInfo,
    scope,
    live_cover_url,
    live_description,
    getLiveDetails,
    liveUpdate,
    repeatScope,
    requireVerified,
  })
}
