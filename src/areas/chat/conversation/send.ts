import { im, type Message } from '@/common/im'
import { modal } from '@/kit/dialogs'
import { usePage } from '@/kit/pages'

/** Sends from a conversation page. A message that fails keeps its mark in the list, also when the user has left. */
export function useSend() {
  const page = usePage()
  let isReporting = false
  return async function sendMsg(message: Message) {
    try {
      await im.sendMessage(message)
    } catch (error) {
      // Nine pictures on a dead connection are one piece of news.
      if (isReporting || !page.shown || message.isDeleted) return
      isReporting = true
      await modal({ title: '发送失败', content: (error as Error).message, ok: '关闭', cancel: false }).finally(
        () => (isReporting = false),
      )
    }
  }
}
