import type { Data, Send } from '@/config/request'
import type { PlainCalls } from './contract'
import { conversations, hideConversations, unread } from './conversations'
import { on, emitImEvent } from './events'
import { forgetFriends, friends, getFriendList, hasMoreFriends } from './friends'
import { call, failedTry, isReady, setListeners, login, logout } from './connection'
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
import { readOutbox, restoreFiles, unsentIn } from './outbox'
import { forgetRecords } from './records'

export { ImError } from './errors'
export { ownAccount } from './outbox'
export type * from './types'

setListeners({ welcome: applyLoginReply, news: queueUpdate, flushUpdates, lost: () => emitImEvent('notReady') })

type Plain = {
  [C in keyof PlainCalls]: (
    ...sent: {} extends Send<PlainCalls[C]> ? [] : [data: Send<PlainCalls[C]>]
  ) => Promise<Data<PlainCalls[C]>>
}
/** Every key of `PlainCalls` is a method. "then" is excluded, or `await` would call it. */
const plain = new Proxy({} as Plain, {
  get: (_, name) => (name === 'then' ? undefined : (data = {}) => call(name as 'ping', data)),
})

const own = {
  on,
  login,
  failedTry,
  logout() {
    flushUpdates() // later they would show the former user's conversations again
    logout()
    readOutbox()
    hideConversations()
    forgetFriends()
  },
  /** For a change of user. A logout alone keeps the records, since the same user's pages stay open over a new login. */
  reset() {
    forgetRecords()
    own.logout()
  },
  /** Reactive, like the conversations, the unread count and the friends. */
  get isReady() {
    return isReady.value
  },
  get conversations() {
    return conversations.value
  },
  getTotalUnreadMessageCount: () => unread.value,
  /** Filled by `getFriendList`; pages read them with `useFriendList`. */
  get friends() {
    return friends.value
  },
  get hasMoreFriends() {
    return hasMoreFriends.value
  },
  getFriendList,
  /** Resolves once connected. Later changes come with the `conversations` event. */
  async getConversationList() {
    void restoreFiles()
    if (!isReady.value) await call('ping', {})
    return conversations.value
  },
  /** Reactive: whether a message has failed there and waits for the user. */
  hasFailedIn: (conversationID: string) => unsentIn(conversationID).some(({ status }) => status === 'fail'),
  create,
  sendMessage,
  deleteMessage,
  revokeMessage,
  modifyMessage,
  getMessageList,
  getMessageListHopping,
}

/**
 * The chat client. Calls wait for the connection and reject with {`code`, `message`}: an `ImError` if the service
 * refuses, an `Unanswered` if it doesn't reply. Log in through `TXIM`.
 */
export const im = Object.setPrototypeOf(own, plain) as typeof own & Plain
