import { modal } from '@/kit/dialogs'
import { usePage } from '@/kit/pages'
import { Unanswered } from '@/kit/unanswered'
import { comesOnTop } from './onTop'

/**
 * A modal with one button, for the outcome of a request. It waits while another page is on top, and like every dialog
 * rejects with `Unanswered` once its page has closed. The back key ends it as the button does.
 */
export function useNotice() {
  const page = usePage()
  return async (notice: { title?: string; content: string; ok?: string }) => {
    if (!(await comesOnTop(page))) throw new Unanswered('pageClosed')
    await modal({ ...notice, content: notice.content || '未知错误', cancel: false })
  }
}
