import { effectScope, onScopeDispose, shallowReactive, toRaw } from 'vue'
import { session } from '@/config/session'
import { im, type Message } from '.'
import { asReply } from './replies'

const pageSize = 100

function startHistory(conversationID: string) {
  /** Plain copies: a search reads thousands of them for each typed letter. */
  const kept = new Map<string, Message>()
  let nextReqMessageID: string | undefined
  let isWanted = true
  onScopeDispose(() => (isWanted = false))

  const history = shallowReactive({
    /** Newest first, without deleted, revoked and unsent messages. It is filled when the loading ends. */
    msgListSearch: [] as Message[],
    /** The loading has ended: at the oldest message, or with `hasFailed`. */
    isCompleted: false,
    hasFailed: false,
    /** After a failure: goes on from the page that was refused. */
    resume: () => void (history.hasFailed && load()),
  })

  function take(messages: Message[]) {
    for (const message of messages.map(toRaw))
      if (message.status === 'success' && !message.isDeleted && !message.isRevoked) kept.set(message.ID, { ...message })
      else kept.delete(message.ID)
  }
  const newestFirst = () => [...kept.values()].sort((a, b) => b.sequence - a.sequence)

  async function load() {
    Object.assign(history, { isCompleted: false, hasFailed: false })
    let reachedOldest = false
    try {
      while (isWanted && !reachedOldest) {
        const { code, data } = await asReply(im.getMessageList({ conversationID, nextReqMessageID, count: pageSize }))
        if (code !== 200) break
        take(data.messageList)
        nextReqMessageID = data.nextReqMessageID
        reachedOldest = data.isCompleted
      }
    } finally {
      Object.assign(history, { msgListSearch: newestFirst(), isCompleted: true, hasFailed: !reachedOldest })
    }
  }

  // A found message opens its conversation, where the user may write, delete and revoke.
  for (const event of ['received', 'changed', 'modified'] as const)
    im.on(event, messages => {
      const own = messages.filter(message => message.conversationID === conversationID)
      take(own)
      if (own.length && history.isCompleted) history.msgListSearch = newestFirst()
    })

  im.on('ready', history.resume)

  void load()
  return history
}

export type ChatHistory = ReturnType<typeof startHistory>
const shared = new Map<string, { history: ChatHistory; pages: number; stop: () => void }>()

/** A conversation's whole history, for searching. All open pages share one: the first begins it, the last ends it. */
export function chatHistory(conversationID: string): ChatHistory {
  // At a change of login, the new user's pages open before the former user's have closed.
  const key = `${session.user?.id} ${conversationID}`
  if (!shared.has(key)) {
    const scope = effectScope(true)
    shared.set(key, { history: scope.run(() => startHistory(conversationID))!, pages: 0, stop: () => scope.stop() })
  }
  const entry = shared.get(key)!
  entry.pages++
  entry.history.resume()
  onScopeDispose(() => {
    if (--entry.pages) return
    entry.stop()
    shared.delete(key)
  })
  return entry.history
}
