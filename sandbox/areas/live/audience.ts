import { table } from '../../core/tables'
import { day, hour, minute } from '../../core/time'
import { accountOf } from '../../services/chat'
import { accountStateOf, groups } from '../../services/chat/store'
import { earlierVisits, timeIn } from './earlier'
import { anchorOf, groupOf, type Live } from './rooms'

/** What one user holds about another. */
interface Relation {
  id: number
  userId: number
  otherId: number
  at: number
}
function relations(name: string, pairs: [userId: number, otherId: number, duringLiveId?: number][] = []) {
  const rows = table<Relation>(name, () =>
    pairs.map(([userId, otherId, duringLiveId], at) => ({
      id: at + 1,
      userId,
      otherId,
      at: duringLiveId ? timeIn(duringLiveId, 20) : Date.now() - 60 * day - at * hour,
    })),
  )
  const find = (userId: number, otherId: number) => rows.find(row => row.userId === userId && row.otherId === otherId)
  return {
    rows,
    has: (userId: number, otherId: number) => !!find(userId, otherId),
    add: (userId: number, otherId: number) => find(userId, otherId) ?? rows.add({ userId, otherId, at: Date.now() }),
    remove(userId: number, otherId: number) {
      const row = find(userId, otherId)
      if (row) rows.remove(row)
    },
  }
}

export const regulars = [1711, 1712, 1713, 1714, 1715]

/** `userId` follows `otherId`. User 1 is a fan of 1702 and a friend of 1703. */
export const userFollows = relations('user follows', [
  [1, 1702],
  [1, 1703],
  [1703, 1],
  [2, 1],
  [3, 4],
  ...regulars.flatMap((fan, at) => [1701, 1702 + at, 1 + (at % 4)].map((id): [number, number] => [fan, id])),
  [1712, 1, 101],
])
/** The anchor `userId` has black-listed or muted `otherId`, in all lives. */
export const blackListed = relations('live black list', [
  [3, 1713],
  [3, 1714],
])
export const muted = relations('live mutes')

export const signIns = table<{ id: number; historyId: number; signed: { userId: number; at: number }[] }>(
  'live sign-ins',
  () => [{ id: 1, historyId: 2, signed: regulars.map(userId => ({ userId, at: Date.now() - 3 * minute })) }],
)

/** Who has opened a live, and through whose share. */
export interface Visit {
  id: number
  historyId: number
  userId: number
  sharerId?: number
  at: number
}
export const visits = table<Visit>('live visits', earlierVisits)

/** A user counts as one view, however often they come. */
export function recordVisit(live: Live, userId: number) {
  const known = visits.find(visit => visit.historyId === live.id && visit.userId === userId)
  if (!known) live.views++
  return known ?? visits.add({ historyId: live.id, userId, at: Date.now() })
}

/** The members of the live's group, but for its anchor, whose phones are connected. */
export function connectedViewers(live: Live, test = false) {
  const anchor = accountOf(anchorOf(live), test)
  const { members } = groups().get(groupOf(live, test))!.group!
  return [...members.keys()].filter(account => account !== anchor && accountStateOf(account).connections.size)
}

export const onlineCount = (live: Live, test = false) =>
  connectedViewers(live, test).length + (live.simulatedViewers ?? 0)
