/*
 * Plays one side of a link-mic by changing the link tables and sending the matching chat signals.
 * The chat history doubles as memory: `lastSignal` searches it for the type and medium of a
 * request, so the other functions depend on signals sent before them. A request starts with `ask`,
 * ends in `accept` or `turnDown`, and an accepted one can go on to `switchMedia` and `hangUp`. For
 * simulated anchors, the media state of the live is written along with the signals.
 */
import type { Media } from '@/areas/live/room/protocol'
import type { Person } from '../../../core/people'
import { accountOf } from '../../../services/chat'
import { cdn } from '../../../services/chat/accounts'
import { accountStateOf } from '../../../services/chat/store'
import { pushUrl, streamUrls } from '../../../services/streams'
import { sendLine, sendSignal } from '../lines'
import { agree, closeLinkOf, invitations, invite, isSimulated, sidesOf, writeLinkMedia } from './links'
import type { Link, Side } from './links'

/* The side of a link-mic that the sandbox plays. */

type User = Pick<Person, 'id'>
/**
 * As the panel uses them, 'a2u' is a viewer applying to an anchor, 'u2a' an anchor inviting a
 * viewer, and 'u2u' one anchor inviting another.
 */
type Relation = 'a2u' | 'u2a' | 'u2u'

/**
 * `fields` is spread last, so a caller's `flag` or `uid` would override the standard ones.
 */
export const sendLinkSignal = (from: User, to: User, flag: string, fields: object = {}) =>
  sendSignal(from, to, 'inviteLm', { flag, uid: from.id, ...fields })

/** The last link-mic signal between two people: the host's own tables know nothing of media and withdrawals. */
export function lastSignal(from: User, to: User): { flag?: string; type?: Relation } {
  const messages = accountStateOf(accountOf(from)).participants.get(`C2C${accountOf(to)}`)?.chat.messages ?? []
  // Walks from the newest message back. The conversation holds both directions and other custom
  // messages, hence the checks on sender and `data`; a signal that does not parse is passed over
  // for the next older one.
  for (const { element, from: sender } of messages.toReversed())
    if (sender === accountOf(from) && element.type === 'TIMCustomElem' && element.payload.data === 'inviteLm')
      try {
        return JSON.parse(element.payload.extension)
      } catch {
        // The panel sends broken signals too.
      }
  return {}
}

/**
 * The invitation is recorded before the signal goes out, so if `invite` throws, nothing is sent.
 */
export function ask(asker: Person, asked: Person, type: Relation, flag: Media = 'inviteVideo') {
  invite(asker, asked)
  sendLinkSignal(asker, asked, flag, { type })
}

/** Ends a request that waits: with "cancelLm" from who asked, or "refuseLm" from who was asked. */
export function turnDown(asker: User, asked: User, flag: 'cancelLm' | 'refuseLm') {
  const { type } = lastSignal(asker, asked)
  // A missing invitation is no error: the signal is sent anyway, and the flag decides its
  // direction.
  const invitation = invitations.find(one => one.askerId === asker.id && one.askedId === asked.id)
  if (invitation) invitations.remove(invitation)
  if (flag === 'cancelLm') sendLinkSignal(asker, asked, flag, { type })
  else sendLinkSignal(asked, asker, flag, { type })
}

export function accept(asker: Person, asked: Person) {
  const { type = 'a2u' } = lastSignal(asker, asked)
  // The type picks the number handed to `agree`: a request of type 'u2a' gives 1, and one without
  // a readable signal counts as 'a2u' and gives 2.
  const link = agree(asked, asker, { u2u: 0, u2a: 1, a2u: 2 }[type])
  // Only an 'a2u' asker is given an address to push to; the other types get their type echoed back
  // instead.
  const own = type === 'a2u' ? { pushUrl: pushUrl(link.asker.stream) } : { type }
  const playUrl = streamUrls(link.agreer.stream, cdn().origin).flv
  sendLinkSignal(asked, asker, 'agreeLm', { lmid: link.id, playUrl, ...own })
  announceLink(link, cdn().origin)
  return link
}

/** A simulated anchor tells her room. */
export function announceLink(link: Link, origin: string) {
  // Still finds the asker's request after `accept` has sent "agreeLm", because that signal runs
  // the other way.
  const { flag } = lastSignal({ id: link.asker.userId }, { id: link.agreer.userId })
  for (const [{ live, userId }, other] of sidesOf(link)) {
    // A side without a live has no room to tell, and a real anchor's room is left alone.
    if (!live || !isSimulated(userId)) continue
    writeLinkMedia(live, { myVideo: 'inviteVideo', youVideo: flag === 'inviteVoice' ? flag : 'inviteVideo' })
    sendLine(live, { id: userId }, 'startLm', streamUrls(other.stream, origin).flv)
  }
}

export function switchMedia(own: Side, other: Side, flag: 'switchVoice' | 'switchVideo') {
  sendLinkSignal({ id: own.userId }, { id: other.userId }, flag)
  // Both "inviteVoice" and "switchVoice" end in "Voice" and map to 'inviteVoice'; anything else,
  // including no signal at all, counts as video.
  const mediaOf = (last?: string): Media => (last?.endsWith('Voice') ? 'inviteVoice' : 'inviteVideo')
  const youVideo = mediaOf(lastSignal({ id: other.userId }, { id: own.userId }).flag)
  // A viewer's side has no live, so for it the signal is the whole effect.
  if (own.live) writeLinkMedia(own.live, { myVideo: mediaOf(flag), youVideo })
}

export function hangUp(own: Side, other: Side) {
  closeLinkOf({ id: own.userId })
  sendLinkSignal({ id: own.userId }, { id: other.userId }, 'closeLm')
}
