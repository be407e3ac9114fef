import { onScopeDispose } from 'vue'
import { im, type Message } from '@/common/im'
import { listen, publish } from '@/kit/events'
import { useSend } from '../conversation/send'
import type { ChatTarget } from '../messages/api'
import type { RelayCard, VoteCard } from '../messages/content'
import { makeMessage } from '../messages/make'

/* The pages of relay lists and votes hand their card to the conversation that opened them: the uppermost one. */

/** One entry for each open group conversation, the uppermost last. */
const openGroups: ChatTarget[] = []
const uppermostGroupId = () => openGroups.at(-1)?.account

/** For a group's conversation page. */
export function sendCardsOfOtherPages(target: ChatTarget) {
  const sendMsg = useSend()
  openGroups.push(target)
  onScopeDispose(() => openGroups.splice(openGroups.indexOf(target), 1))
  const sendIfUppermost = (make: () => Message) => openGroups.at(-1) === target && sendMsg(make())
  for (const event of ['long', 'longSearch'] as const)
    listen(event, relay => sendIfUppermost(() => makeMessage.long(target, relay)))
  for (const event of ['vote', 'voteSearch'] as const)
    listen(event, vote => sendIfUppermost(() => makeMessage.vote(target, vote)))
}

/** Sends without a conversation page. A message that fails stands in its conversation, marked to be sent again. */
export function sendToGroup(gid: string, make: (target: ChatTarget) => Message) {
  im.sendMessage(make({ account: gid, type: 'group' })).catch(() => {})
}

// After a slow reply the user may be in another group, whose conversation must not get the card.

export function postRelay(gid: string, relay: RelayCard, source?: string) {
  if (gid === uppermostGroupId()) publish(source === 'search' ? 'longSearch' : 'long', relay)
  else sendToGroup(gid, target => makeMessage.long(target, relay))
}

export function postVote(gid: string, vote: VoteCard, source?: string) {
  if (gid === uppermostGroupId()) publish(source === 'search' ? 'voteSearch' : 'vote', vote)
  else sendToGroup(gid, target => makeMessage.vote(target, vote))
}
