import { nextTick, reactive, shallowReactive, watch } from 'vue'
import { askVersion } from '@/areas/account/about'
import type { NoticeSummary } from '@/areas/chat/notices/api'
import { usePagedList } from '@/common/data/list'
import { TXIM } from '@/common/tim'
import type { UpdatePackage } from '@/common/app/update'
import { request } from '@/config/request'
import { navigationEnd, openPage } from '@/kit/pages'
import { storage } from '@/kit/storage'

type Kind = 'update' | 'contract' | 'ticket' | 'bills' | 'survey'

/** The home tab's notices. They are shown one at a time, while `free` is true. */
export function useNotices(free: () => boolean) {
  const bills = usePagedList(page => request('goods_shengou/shengouPopupIndex', { page }), {
    once: true,
    immediate: false,
    silent: true,
  })
  const notices = reactive({
    shown: undefined as Kind | undefined,
    update: null as UpdatePackage | null,
    contract: null as NoticeSummary['partner_contract'],
    popup: null as NoticeSummary['last_popup'],
    survey: null as NoticeSummary['activity_survey'],
    bills,
    /** The id of the activity to check in to; 0: none. */
    signId: 0,
    ask,
    offerVersion,
    close,
    readPopup,
  })

  const waiting = shallowReactive(new Set<Kind>())
  const enqueue = (kind: Kind) => void (notices.shown === kind || waiting.add(kind))
  watch(
    () => !notices.shown && free() && [...waiting][0],
    next => {
      if (!next) return
      waiting.delete(next)
      if (next === 'survey') void openSurvey()
      else notices.shown = next
    },
  )
  /** A page that is still loading, such as a tapped push's, comes first: the survey would cover it. */
  async function openSurvey() {
    await navigationEnd()
    await nextTick()
    if (free()) void openPage('pages/form/form', { id: notices.survey!.survey_id })
    else enqueue('survey')
  }
  function close() {
    if (notices.shown === 'ticket') readPopup()
    notices.shown = undefined
  }
  function readPopup() {
    if (notices.popup) void request('notify/detail', { id: notices.popup.id })
    notices.popup = null
  }

  /** True only the first time after each launch. */
  const isFirstTime = (flag: 'billNoticeToast' | 'signNoticeToast' | 'activityFormJump') => {
    if (storage.get(flag)) return false
    storage.set(flag, true)
    return true
  }

  /** Loads the notices of a logged-in user. */
  function ask() {
    void TXIM.getChatDot()
    void askSummary()
    void askBills()
    void request('activity/signinBtn', {}, { isReturn: 1 }).then(({ code, data }) => {
      if (code === 200) notices.signId = data.act_id
    })
  }
  async function askSummary() {
    const { code, data } = await request('notify/home', {}, { isReturn: 1 })
    if (code !== 200) return
    if (data.partner_contract && isFirstTime('signNoticeToast')) {
      notices.contract = data.partner_contract
      enqueue('contract')
    }
    notices.popup = data.last_popup
    if (data.last_popup?.source === 'ticket') enqueue('ticket')
    if (data.activity_survey && isFirstTime('activityFormJump')) {
      notices.survey = data.activity_survey
      enqueue('survey')
    }
  }
  async function askBills() {
    if (storage.get('billNoticeToast')) return
    await bills.reload()
    if (bills.rows.length && isFirstTime('billNoticeToast')) enqueue('bills')
  }

  async function offerVersion() {
    const { code, data } = await askVersion()
    if (code !== 200 || !data.is_update) return
    notices.update = data.update_package
    enqueue('update')
  }
  return notices
}
