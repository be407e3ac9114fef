import { newestFirst } from '../../../core/rows'
import { isMemberOf, offerOf, type BuyingGroup } from './groups'
import { currentGroups } from './settlement'

export interface Outcome {
  group: BuyingGroup
  at: number
  kind: 'goods' | 'redPacket' | 'organiserAward' | 'failed'
  /** In cents. */
  amount: number
}

/** What a member got from a group that has ended. */
export function memberOutcome(group: BuyingGroup, user: number): Outcome {
  const kind = !group.winner ? 'failed' : group.winner === user ? 'goods' : 'redPacket'
  return { group, at: group.endsAt, kind, amount: kind === 'redPacket' ? offerOf(group).award : 0 }
}

/** An organiser who joined a full group has two outcomes from it. */
function outcomesIn(group: BuyingGroup, user: number): Outcome[] {
  const isOrganiser = group.organiser === user
  const hasOwn = isMemberOf(group, user) || (isOrganiser && !group.winner)
  const award: Outcome = { group, at: group.endsAt, kind: 'organiserAward', amount: offerOf(group).organiserAward }
  return [...(hasOwn ? [memberOutcome(group, user)] : []), ...(isOrganiser && group.winner ? [award] : [])]
}

export const outcomesOf = (user: number) =>
  newestFirst(currentGroups().flatMap(group => (group.isSettled ? outcomesIn(group, user) : [])))
