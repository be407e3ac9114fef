import type { Data, Send } from '@/config/request'
import type { PlainCalls } from './contract'
import { conversations, startConversations, unread } from './conversations'
import { on, emitImEvent } from './events'
import { call, isReady, setListeners, login, logout } from './connection'
import {
  create,
  deleteMessage,
  getMessageList,
  getMessageListHopping,
  modifyMessage,
  revokeMessage,
  sendMessage,
} from './messages'
import { flushUpdates, queueUpdate, applyLoginReply } from './updates'
import { readOutbox } from './outbox'

export { ImError } from './errors'
export type * from './types'

setListeners({ welcome: applyLoginReply, news: queueUpdate, flushUpdates, lost: () => emitImEvent('notReady') })

type Plain = {
  [C in keyof PlainCalls]: (
    ...sent: {} extends Send<PlainCalls[C]> ? [] : [data: Send<PlainCalls[C]>]
  ) => Promise<Data<PlainCalls[C]>>
}
/** Every name of `PlainCalls` is a method. "then" isn't, or `await` would call it. */
const plain = new Proxy({} as Plain, {
  get: (_, name) => (name === 'then' ? undefined : (data = {}) => call(name as 'ping', data)),
})

const own = {
  on,
  login,
  logout() {
    logout()
    readOutbox()
    startConversations([])
  },
  /** Reactive, as are the next two. */
  get isReady() {
    return isReady.value
  },
  get conversations() {
    return conversations.value
  },
  getTotalUnreadMessageCount: () => unread.value,
  /** The list as soon as it is there; its changes come by the event `conversations`. */
  async getConversationList() {
    if (!isReady.value) await call('ping', {})
    return conversations.value
  },
  create,
  sendMessage,
  deleteMessage,
  revokeMessage,
  modifyMessage,
  getMessageList,
  getMessageListHopping,
}

/**
 * The chat service. Calls wait for the line and reject with {`code`, `message`}: an `ImError` where the service refuses,
 * an `Unanswered` where no answer came. `TXIM` logs in.
 */
export const im = Object.setPrototypeOf(own, plain) as typeof own & Plain
