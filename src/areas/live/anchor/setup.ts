import { computed, reactive, shallowRef } from 'vue'
import { imgUrl } from '@/common/pictures/address'
import { toastIfLost } from '@/common/data/lost'
import { authToast } from '@/common/live/realName'
import { sendSingleMsg } from '@/common/live/signals'
import { useNotice } from '@/common/navigation/notice'
import { TXIM } from '@/common/tim'
import { request, type Api, type Send } from '@/config/request'
import { session } from '@/config/session'
import { loading, modal, toast } from '@/kit/dialogs'
import { usePage } from '@/kit/pages'
import { oneOf } from '@/kit/shape'
import { storage } from '@/kit/storage'
import type { Scope } from '../api'
import type { StartRecord } from './api'

declare module '@/kit/storage' {
  interface Stored {
    /** Who may watch the live that runs or comes next, until its anchor ends it. */
    liveScope: Scope
  }
}

type SavedScope = Omit<Send<Api['live_new/setScope']>, 'history_id'>
export type Setup = ReturnType<typeof useSetup>

/** Ends the user's live at the host, whatever that answers. */
export const giveUpLive = () => void request('live_new/end', {}, { isReturn: 1 })

/** The start record: the anchor's room as it stands before a live. */
export function useSetup(onLoaded: () => unknown) {
  const page = usePage()
  const notice = useNotice()
  const roomInfo = shallowRef<StartRecord>()
  /** That of a live which broke off, as by a lost network: its anchor starts again, and not for everybody. */
  const interrupted: SavedScope = { scope: storage.get('liveScope', oneOf(1, 2, 3)) ?? 0, passwd: '' }
  const scope = shallowRef(interrupted)
  function saveScope(choice: SavedScope) {
    scope.value = choice
    storage.set('liveScope', choice.scope)
  }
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

  /** Makes the page ready for a new live. Unless the host has ended the old one, the question comes again. */
  async function endRunningLive(): Promise<boolean> {
    // The live may be running on another phone, whose console is told to stop.
    void TXIM.genAccount(session.user!.id).then(account => sendSingleMsg('closeLive', undefined, account))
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
    const { code, msg } = await request('live_new/startUpdate', fields)
    if (code !== 200) toast(msg)
    // The start record can't be read during a live, and the next update must not bring the old values back.
    else roomInfo.value &&= { ...roomInfo.value, live_intro: fields.intro, live_image: fields.image }
    return code === 200
  }
  let lastUpdate: Promise<unknown> = Promise.resolve()
  /**
   * True if the host has saved the changes. It takes all four values each time, so an update waits for the one before: it
   * would bring the old values back.
   */
  function liveUpdate(changes: Changes) {
    const update = lastUpdate.then(() => sendUpdate(changes))
    lastUpdate = update.catch(() => {})
    return update
  }

  /**
   * For each start. The host gives a saved scope to one live only, even to one whose push never began, and the next one
   * must not be open to everybody.
   */
  async function repeatScope() {
    if (!scope.value.scope) return true
    if (scope.value.scope === 3 && !scope.value.passwd) {
      toast('请先在“更多”的“观看范围”中重新输入密码')
      return false
    }
    const { code, msg } = await request('live_new/setScope', { history_id: 0, ...scope.value }, { isReturn: 1 })
    if (code !== 200) toast(msg)
    else if (scope.value === interrupted)
      toast(`与中断的直播一样，仅${scope.value.scope === 1 ? '粉丝' : '朋友'}可以观看`, { ms: 4000 })
    return code === 200
  }

  /** False, with the prompt, for an anchor who isn't known to be verified. */
  function requireVerified() {
    const isVerified = !!roomInfo.value?.is_credentials
    if (!isVerified) void authToast()
    return isVerified
  }

  return reactive({
    roomInfo,
    scope,
    saveScope,
    live_cover_url,
    live_description,
    getLiveDetails,
    liveUpdate,
    repeatScope,
    requireVerified,
  })
}
