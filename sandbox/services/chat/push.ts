import type { Frame, Update } from '@/common/im/contract'
import type { Connection } from '../../core/sockets'
import { accountStateOf, type AccountState, type Change, type StoredMessage } from './store'
import { conversationFor, friendFor, messageFor } from './views'

/** The connection whose call is being handled. It gets the result in the reply rather than as a push. */
export const caller = { connection: undefined as Connection | undefined }

/** The number of an account's latest change. */
export const latest = ({ log }: AccountState) => log!.start + log!.changes.length

function updateFor(account: string, { what, stored, conversationID, friend, about }: Change): Update {
  const { participants, friends } = accountStateOf(account)
  const participant = participants.get(conversationID ?? '')
  const conversation = participant && conversationFor(account, participant)
  const isFriend = friends.has(friend ?? '')
  return {
    ...(stored && { what, message: messageFor(account, stored) }),
    ...(conversation ? { conversation } : { gone: conversationID }),
    ...(isFriend ? { friend: friendFor(account, friend!) } : { formerFriend: friend }),
    about,
  }
}

/** Tells all of an account's connections, and logs it for clients that reconnect. */
export function push(account: string, change: Change) {
  const state = accountStateOf(account)
  if (!state.log) return
  state.log.changes.push(change)
  if (!state.connections.size) return
  const update = updateFor(account, change)
  const { what: _, message: __, ...others } = update
  for (const connection of state.connections)
    connection.send({ at: latest(state), news: connection === caller.connection ? others : update })
}

export function pushMessage(account: string, what: NonNullable<Update['what']>, stored: StoredMessage) {
  const { participants, group } = stored.chat
  // No list shows a live room.
  const conversationID = group?.type === 'LiveRoom' ? undefined : participants.get(account)!.conversationID
  push(account, { what, stored, conversationID })
}

/** What a client has missed, as it was pushed, but each conversation and friend only once, in its latest state. */
export function* missedSince(account: string, since: number): Generator<Frame> {
  const { start, changes } = accountStateOf(account).log!
  const missed = changes.slice(since - start)
  const lastOf = (part: 'conversationID' | 'friend' | 'about') =>
    new Map(missed.map((change, index) => [change[part], index]))
  const [conversations, friends, subjects] = [lastOf('conversationID'), lastOf('friend'), lastOf('about')]
  for (const [index, { what, stored, conversationID, friend, about }] of missed.entries()) {
    const isVisible = stored?.chat.participants.has(account) && !(what === 'received' && stored.deletedBy.has(account))
    const change: Change = {
      ...(isVisible && { what, stored }),
      conversationID: conversations.get(conversationID) === index ? conversationID : undefined,
      friend: friends.get(friend) === index ? friend : undefined,
      about: subjects.get(about) === index ? about : undefined,
    }
    if (Object.values(change).some(Boolean)) yield { at: since + index + 1, news: updateFor(account, change) }
  }
}
