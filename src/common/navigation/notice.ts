import { until } from '@vueuse/core'
import { modal } from '@/kit/dialogs'
import { ownPage } from '@/kit/pages'
import { payingPages } from '../money/payment'

/**
 * A modal with one button, for the outcome of a request. It waits while another page is on top or a payment runs on its own, and
 * like every dialog rejects with `Unanswered` once its page has closed. The back key ends it as the button does.
 */
export function useNotice() {
  const page = ownPage()!
  return async (notice: { title?: string; content: string; ok?: string }) => {
    await until(() => payingPages.has(page.id)).toBe(false)
    await modal({ ...notice, content: notice.content || '未知错误', cancel: false, page: page.id })
  }
}
