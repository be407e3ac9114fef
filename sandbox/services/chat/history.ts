/*
 * Answers an account's requests for pages of a conversation's messages. Both page calls resolve
 * the participant, turn the requested position into an index of the chat's array, and pull from
 * the lazy visibleMessages until the page is full. Pages come back oldest first. The index
 * arithmetic rests on `post` giving the message at index i the sequence i + 1.
 */
import type { Calls } from '@/common/im/contract'
import type { Data, Send } from '@/config/request'
import { refuse } from '../../core/refuse'
import { chatOf } from './post'
import { accountStateOf, messages, type StoredMessage, type Participant } from './store'
import { canSee, messageFor } from './views'

/**
 * An unknown C2C id creates the direct chat through chatOf, so merely reading can add a chat;
 * other unknown ids are refused.
 */
export function participantOf(account: string, conversationID: string): Participant {
  const found = accountStateOf(account).participants.get(conversationID)
  if (found) return found
  if (!conversationID.startsWith('C2C')) refuse('您不在该群聊中', 403)
  return chatOf(account, conversationID.slice('C2C'.length)).participants.get(account)!
}

/** Lazily yields the messages visible to an account, starting at an index. */
function* visibleMessages(
  account: string,
  participant: Participant,
  index: number,
  step: 1 | -1,
): Generator<StoredMessage> {
  const all = participant.chat.messages
  const last = Math.min(all.length, participant.until) - 1
  for (
    let at = step < 0 ? Math.min(index, last) : Math.max(index, participant.after);
    at >= participant.after && at <= last;
    at += step
  )
    if (canSee(account, participant, all[at]!)) yield all[at]!
}

/** The index of the first message at or after `time` (in seconds). */
function indexOfTime(all: StoredMessage[], time: number) {
  // The search needs ascending times. For 7 in [5, 7, 7, 9] it ends at 1; for a time after them
  // all, at the length.
  let low = 0
  let high = all.length
  while (low < high) {
    const middle = (low + high) >> 1
    if (all[middle]!.time < time) low = middle + 1
    else high = middle
  }
  return low
}

export function getMessageList(
  { conversationID, nextReqMessageID, count = 20 }: Send<Calls['getMessageList']>,
  account: string,
): Data<Calls['getMessageList']> {
  const participant = participantOf(account, conversationID)
  const cursor = nextReqMessageID ? messages().get(nextReqMessageID) : undefined
  if (nextReqMessageID && cursor?.chat !== participant.chat) refuse('消息不存在', 404)
  const found: StoredMessage[] = []
  let isCompleted = true
  // The cursor sits at index sequence - 1, so the next older message is at sequence - 2. Infinity
  // is cut down to the newest.
  for (const stored of visibleMessages(account, participant, cursor ? cursor.sequence - 2 : Infinity, -1)) {
    // Only a further visible message makes the list incomplete, so exactly `count` messages still
    // end as completed.
    if (found.length >= Math.min(count, 100)) {
      isCompleted = false
      break
    }
    found.push(stored)
  }
  // `reverse` works in place and runs first, so found[0] is the oldest message by then.
  return {
    messageList: found.reverse().map(stored => messageFor(account, stored)),
    nextReqMessageID: found[0]?.ID ?? '',
    isCompleted,
  }
}

export function getMessageListHopping(
  { conversationID, time, sequence, count = 15, direction }: Send<Calls['getMessageListHopping']>,
  account: string,
): Data<Calls['getMessageListHopping']> {
  const participant = participantOf(account, conversationID)
  const all = participant.chat.messages
  // For times [5, 7, 7, 9] and `time` 7, forward starts at index 1 and backward at index 2, the
  // last 7.
  const start = time === undefined ? sequence! - 1 : direction ? indexOfTime(all, time) : indexOfTime(all, time + 1) - 1
  const found: StoredMessage[] = []
  let next: StoredMessage | undefined
  for (const stored of visibleMessages(account, participant, start, direction ? 1 : -1)) {
    // Messages of the same second stay in one batch, because the next batch is requested by time.
    if (found.length >= Math.min(count, 100) && (time === undefined || stored.time !== found.at(-1)!.time)) {
      next = stored
      break
    }
    found.push(stored)
  }
  const beyond = direction ? 1 : -1
  // Read before the reversal below, which would put the other end of a backward page here.
  const last = found.at(-1)
  return {
    messageList: (direction ? found : found.reverse()).map(stored => messageFor(account, stored)),
    nextMessageTime: next?.time ?? (last?.time ?? time ?? 0) + beyond,
    nextMessageSequence: next?.sequence ?? (last?.sequence ?? sequence ?? 0) + beyond,
    isCompleted: !next,
  }
}
