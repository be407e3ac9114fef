/*
 * Loading starts with the call itself, and the returned object fills in later: each page loses its
 * deleted and revoked messages, is turned newest first, dated and appended.
 */
import { getCurrentScope, onScopeDispose, shallowReactive } from 'vue'
import { im, type Message } from '.'
import { formatDateTime, timeStampToIsToday } from '../imTools'

export type DatedMessage = Message & { timeFormat: string }

/**
 * A group's whole history, newest first, for searching. It loads page by page while its page is open; a failure keeps
 * what has loaded.
 */
export function groupHistory(groupID: string) {
  const history = shallowReactive({
    messages: [] as DatedMessage[],
    state: 'loading' as 'loading' | 'complete' | 'failed',
  })
  // Checked only between pages, so a page already asked for is still added.
  let wanted = true
  if (getCurrentScope()) onScopeDispose(() => (wanted = false))

  async function load() {
    let nextReqMessageID: string | undefined
    let isCompleted = false
    while (wanted && !isCompleted) {
      const page = await im.getMessageList({ conversationID: `GROUP${groupID}`, nextReqMessageID })
      // Pages come oldest first, the newest one ending with unsent messages, which therefore lead
      // the list.
      const found = page.messageList.filter(message => !message.isDeleted && !message.isRevoked).toReversed()
      // The object is only shallowly reactive: a push into the old array would go unnoticed.
      history.messages = [...history.messages, ...found.map(dated)]
      ;({ nextReqMessageID, isCompleted } = page)
    }
    history.state = 'complete'
  }
  load().catch(error => {
    history.state = 'failed'
    console.warn(error)
  })
  return history
}

const dated = (message: Message): DatedMessage => {
  const at = message.time * 1000
  // A copy: later changes to the shared record, such as a revocation, don't reach it.
  return { ...message, timeFormat: formatDateTime(at, timeStampToIsToday(at) ? 'H:i:s' : 'Y-m-d') }
}
