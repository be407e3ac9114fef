import type { ConversationPage } from '@/common/im/contract'
import { accountStateOf } from './store'
import { conversationFor } from './views'

const perPage = 30

/** Sorts a conversation in the list. Changes between two pages can't push one past the place where the next page begins. */
const placeOf = (isPinned: boolean, lastTime = 0, id: string) =>
  `${Number(isPinned)} ${String(lastTime).padStart(12, '0')} ${id}`

/** The account's conversations after a place: pinned ones first, then by their last message. */
export function conversationPage(account: string, after = '~'): ConversationPage {
  const rows = [...accountStateOf(account).participants.values()]
    .filter(({ isListed, chat }) => isListed && chat.group?.type !== 'LiveRoom')
    .map(participant => ({
      participant,
      place: placeOf(participant.isPinned, participant.last?.time, participant.conversationID),
    }))
    .filter(({ place }) => place < after)
    .sort((a, b) => (a.place < b.place ? 1 : -1))
  const page = rows.slice(0, perPage)
  const rest = rows.slice(perPage)
  return {
    conversations: page.flatMap(({ participant }) => conversationFor(account, participant) ?? []),
    next: rest.length ? page.at(-1)!.place : undefined,
    unreadAfter: rest.reduce((sum, { participant }) => sum + participant.unread, 0),
  }
}
