/*
 * Picks the page for a notice by its `source` and hands back one function that opens it. Sources
 * with a case of their own lead to a page, to the mini program for approvals, or through
 * `openContract`, which asks the host first. A source without a case ends at the message detail
 * page, so an unknown kind of notice still opens something.
 */
import { request } from '@/config/request'
import { settings } from '@/config/settings'
import { openMiniProgram } from '@/kit/device'
import { openPage, usePage } from '@/kit/pages'
import type { Notice } from './api'

/** Approvals are handled in the companion mini program. The phone's shell reports a failure. */
const openApproval = (path: string, id: Notice['source_id']) =>
  openMiniProgram(settings.miniProgram, `${path}?id=${encodeURIComponent(id)}`, { preview: settings.test }).catch(
    console.warn,
  )

/** Returns the function that opens what a notice is about. */
export function useOpenNotice() {
  const page = usePage()

  /** The contract may have been signed since the notice was sent. */
  async function openContract(noticeId: number) {
    // The request names no notice: the reply tells the present state, and `noticeId` serves only
    // as the fallback below.
    const { code, data } = await request('notify/home', {}, { isReturn: 1 })
    // Any other code ends the tap here, without a page.
    if (code !== 200) return
    if (!data.partner_contract) return page.open('pages/chat/message/messageDetail', { id: noticeId })
    const { contract_id, fill_id } = data.partner_contract
    return page.open('pages/tools/contract/contractDetail', { id: contract_id, fid: fill_id })
  }

  return ({ id, source, source_id }: Notice): Promise<unknown> => {
    switch (source) {
      case 'feed_back':
        return openPage('pages/feedback/message')
      case 'inform':
        return openPage('pages/feedback/complaintMsg')
      case 'goods_dividend_audit':
      case 'shop_stockholder':
      case 'goods_stockholder':
      case 'order_dividend_award':
      case 'w_order_dividend_award':
      case 'cp_order_dividend_award':
        return openPage('pages/bonusNew/bonus')
      case 'approval_audit':
        return openApproval('/pagesTools/approve/applyDetail1', source_id)
      case 'approval_apply':
        return openApproval('/pagesTools/approve/applyDetail', source_id)
      case 'activity':
        // `source_id` names the subject of the notice, while `id` names the notice itself. Only
        // the contract fallback and the default case open a page by `id`.
        return openPage('pages/report/detail', { id: source_id })
      case 'activity_tc':
        return openPage('pages/train/detail', { id: source_id })
      case 'book_month_card':
      case 'book_year_card':
        return openPage('pages/book/index')
      case 'contract_fill':
        return openContract(id)
      case 'ticket':
        return openPage('pages/report/ticket', { id: '', type: 'activity' })
      default:
        return openPage('pages/chat/message/messageDetail', { id })
    }
  }
}
