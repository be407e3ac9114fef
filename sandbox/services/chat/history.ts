import type { Calls } from '@/common/im/contract'
import type { Data, Send } from '@/config/request'
import { refuse } from '../../core/refuse'
import { chatOf } from './post'
import { accountStateOf, messages, type StoredMessage, type Participant } from './store'
import { canSee, messageFor } from './views'

export function participantOf(account: string, conversationID: string): Participant {
  const found = accountStateOf(account).participants.get(conversationID)
  if (found) return found
  if (!conversationID.startsWith('C2C')) refuse('您不在该群聊中', 403)
  return chatOf(account, conversationID.slice('C2C'.length)).participants.get(account)!
}

/** The messages that he sees from an index on, one after the other. What lies elsewhere is never looked at. */
function* from(account: string, seat: Participant, index: number, step: 1 | -1): Generator<StoredMessage> {
  const all = seat.chat.messages
  const last = Math.min(all.length, seat.until) - 1
  for (
    let at = step < 0 ? Math.min(index, last) : Math.max(index, seat.after);
    at >= seat.after && at <= last;
    at += step
  )
    if (canSee(account, seat, all[at]!)) yield all[at]!
}

/** The place of the first message of a second, or of what came after it. */
function indexOfTime(all: StoredMessage[], time: number) {
  let low = 0
  let high = all.length
  while (low < high) {
    const middle = (low + high) >> 1
    if (all[middle]!.time < time) low = middle + 1
    else high = middle
  }
  return low
}

const pageSize = 20

export function getMessageList(
  { conversationID, nextReqMessageID }: Send<Calls['getMessageList']>,
  account: string,
): Data<Calls['getMessageList']> {
  const seat = participantOf(account, conversationID)
  const cursor = nextReqMessageID ? messages().get(nextReqMessageID) : undefined
  if (nextReqMessageID && cursor?.chat !== seat.chat) refuse('消息不存在', 404)
  const found: StoredMessage[] = []
  let isCompleted = true
  for (const kept of from(account, seat, cursor ? cursor.sequence - 2 : Infinity, -1)) {
    if (found.length === pageSize) {
      isCompleted = false
      break
    }
    found.push(kept)
  }
  return {
    messageList: found.reverse().map(kept => messageFor(account, kept)),
    nextReqMessageID: found[0]?.ID ?? '',
    isCompleted,
  }
}

export function getMessageListHopping(
  { conversationID, time, sequence, count = 15, direction }: Send<Calls['getMessageListHopping']>,
  account: string,
): Data<Calls['getMessageListHopping']> {
  const seat = participantOf(account, conversationID)
  const all = seat.chat.messages
  const start = time === undefined ? sequence! - 1 : direction ? indexOfTime(all, time) : indexOfTime(all, time + 1) - 1
  const found: StoredMessage[] = []
  let next: StoredMessage | undefined
  for (const kept of from(account, seat, start, direction ? 1 : -1)) {
    // A second isn't torn apart: the next batch starts at another one.
    if (found.length >= Math.min(count, 100) && (time === undefined || kept.time !== found.at(-1)!.time)) {
      next = kept
      break
    }
    found.push(kept)
  }
  const beyond = direction ? 1 : -1
  const last = found.at(-1)
  return {
    messageList: (direction ? found : found.reverse()).map(kept => messageFor(account, kept)),
    nextMessageTime: next?.time ?? (last?.time ?? time ?? 0) + beyond,
    nextMessageSequence: next?.sequence ?? (last?.sequence ?? sequence ?? 0) + beyond,
    isCompleted: !next,
  }
}
