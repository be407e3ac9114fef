import { im, ownAccount, type Message } from '@/common/im'
import { modal } from '@/kit/dialogs'
import { ownPage } from '@/kit/pages'
import { readContent } from '../messages/content'

/** Nobody is told of a message that he has deleted, or that was sent before he logged in. */
const concernsUser = (message: Message) => !message.isDeleted && message.from === ownAccount()

/** Tells the sender why a message failed. Without a `page` that is still open, the report shows over the top one. */
export async function reportSendFailure(message: Message, error: Error, page?: number) {
  // A packet's money has left the balance before its card is sent.
  const refund = readContent(message)?.kind === 'redBag' ? '\n未领取的红包，将在24小时后发起退款' : ''
  const report = { title: '发送失败', content: error.message + refund, ok: '关闭', cancel: false } as const
  const show = async (place: { page?: number; outlivesPage?: boolean }) =>
    concernsUser(message) && modal({ ...report, ...place })
  if (page === undefined) await show({ outlivesPage: true })
  else await show({ page }).catch(() => show({ outlivesPage: true }))
}

/**
 * Sends from a conversation page. A message that fails keeps its mark in the list, and its report waits on that page
 * until the user is back.
 */
export function useSend() {
  const page = ownPage()!
  /** One report at a time: nine pictures may fail together. */
  let reports: Promise<unknown> = Promise.resolve()
  return async function sendMsg(message: Message) {
    await im.sendMessage(message).catch(error => {
      reports = reports.then(() => reportSendFailure(message, error, page.id))
    })
  }
}
