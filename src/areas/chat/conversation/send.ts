import { im, ownAccount, type Message } from '@/common/im'
import { modal, toast } from '@/kit/dialogs'
import { usePage } from '@/kit/pages'
import { readContent } from '../messages/content'

/** Nobody is told of a message that he has deleted, or that was sent before he logged in. */
const concernsUser = (message: Message) => !message.isDeleted && message.from === ownAccount()

/** Tells the sender why a message failed. */
export async function reportSendFailure(message: Message, error: Error, { outlivesPage = false } = {}) {
  if (!concernsUser(message)) return
  // A packet's money has left the balance before its card is sent.
  const refund = readContent(message)?.kind === 'redBag' ? '\n未领取的红包，将在24小时后发起退款' : ''
  await modal({ title: '发送失败', content: error.message + refund, ok: '关闭', cancel: false, outlivesPage })
}

/** Sends from a conversation page. A message that fails keeps its mark in the list, also when the user has left. */
export function useSend() {
  const page = usePage()
  /** When the user closed the last report; while it is open, never. */
  let reported = 0
  return async function sendMsg(message: Message) {
    const began = performance.now()
    try {
      await im.sendMessage(message)
    } catch (error) {
      // Nine pictures on a dead connection are one piece of news, although they fail one after the other.
      if (began < reported) return
      if (!page.isOnTop) {
        // Its conversation may stand far down in the list.
        if (concernsUser(message)) toast('有消息未发送，请到聊天中查看')
        return
      }
      reported = Infinity
      await reportSendFailure(message, error as Error).finally(() => (reported = performance.now()))
    }
  }
}
