import type { LinkMedia } from '@/areas/live/room/protocol'
import type { Person } from '../../../core/people'
import { refuse } from '../../../core/refuse'
import { table } from '../../../core/tables'
import { accountOf } from '../../../services/chat'
import { groupCalls } from '../../../services/chat/groups'
import { loopName } from '../../../services/streams'
import { blackListed } from '../audience'
import { sendLine } from '../lines'
import { anchorOf, groupOf, roomIdOf, runningLive, type Live } from '../rooms'

/** A request that its receiver may still agree to. */
export const invitations = table<{ id: number; askerId: number; askedId: number }>('link-mic invitations')

export interface Side {
  userId: number
  stream: string
  /** The live of a side that takes part as an anchor. */
  live?: Live
}
export interface Link {
  id: number
  asker: Side
  agreer: Side
}
/** The link-mics that are running. */
export const links = table<Link>('link-mics')

export const liveOf = ({ id }: Pick<Person, 'id'>) => runningLive(roomIdOf(id))
export const sidesOf = ({ asker, agreer }: Link) => [[asker, agreer] as const, [agreer, asker] as const]
export const linkOf = ({ id }: Pick<Person, 'id'>) =>
  links.find(link => sidesOf(link).some(([own]) => own.userId === id))
export const isLinked = (person: Person) => !!(linkOf(person) ?? liveOf(person)?.link)
/** The panel plays this person, whose camera is a film. */
export const isSimulated = (userId: number) => userId >= 1700 && userId < 1800

export function invite(asker: Person, asked: Person) {
  if (asker === asked) refuse('不能和自己连麦')
  if (!liveOf(asker) && !liveOf(asked)) refuse('直播间还未开播')
  if (blackListed.has(asked.id, asker.id)) refuse('您已被主播加入黑名单')
  if (liveOf(asker) && isLinked(asked)) refuse('对方正在连麦中')
  // Whoever asks has left an earlier link, even if the phone never said so.
  closeLinkOf(asker)
  if (!invitations.find(one => one.askerId === asker.id && one.askedId === asked.id))
    invitations.add({ askerId: asker.id, askedId: asked.id })
}

/** `type` says who asked: 0 another anchor, 1 the room's anchor, 2 a viewer. */
export function agree(agreer: Person, asker: Person, type: number) {
  const running = linkOf(agreer)
  // A repeat succeeds: the first answer may have been lost.
  if (running?.agreer.userId === agreer.id && running.asker.userId === asker.id) return running
  const invitation =
    invitations.find(one => one.askerId === asker.id && one.askedId === agreer.id) ?? refuse('连麦邀请已失效')
  if (isLinked(agreer) || isLinked(asker)) refuse('正在连麦中，请稍后再试')

  function side(person: Person, isAnchor: boolean): Side {
    const live = isAnchor ? (liveOf(person) ?? refuse('直播间还未开播')) : undefined
    const own = isSimulated(person.id) ? loopName(/([\w-]+)\.png/.exec(person.avatar)![1]!) : `link_${invitation.id}`
    return { userId: person.id, live, stream: live?.stream ?? own }
  }
  const link = links.add({ asker: side(asker, type !== 2), agreer: side(agreer, type !== 1) })
  invitations.remove(invitation)
  for (const [own, other] of sidesOf(link))
    if (own.live) own.live.link = { partnerId: other.userId, stream: other.stream }
  return link
}

/** Writes the room's field "lianmai", as its anchor's console would. */
export function writeLinkMedia(live: Live, media: LinkMedia) {
  const groupCustomField = [{ key: 'lianmai', value: JSON.stringify(media) }]
  groupCalls.updateGroupProfile({ groupID: groupOf(live), groupCustomField }, accountOf(anchorOf(live)))
}

export function closeLinkOf(person: Pick<Person, 'id'>) {
  const link = linkOf(person)
  if (!link) return
  links.remove(link)
  for (const [{ live, userId }, other] of sidesOf(link)) {
    if (live) live.link = undefined
    if (live && isSimulated(userId)) sendLine(live, { id: userId }, 'closeLm', accountOf({ id: other.userId }))
  }
}
