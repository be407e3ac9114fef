import type { HubItem } from '@/areas/activity/hub/api'
import { picture, type Person } from '../../core/people'
import { dateTime } from '../../core/time'
import { findOutings } from './lists'
import { outingSignUps } from './outings'

/* What the activities' own actions find among the regional ones. */

export const outingsForHub = (keyword: string, origin: string): HubItem[] =>
  findOutings({ keyword }).map(({ id, name, startsAt, endsAt }) => ({
    id,
    name,
    type: 1,
    thumb: picture('pic/round-pushpin.png', origin),
    start_at: dateTime(startsAt),
    end_at: dateTime(endsAt),
  }))

/** The user's own latest sign-up under this name. */
export function earlierOutingSignUp(user: Person, name: string) {
  const found = outingSignUps.all.findLast(row => row.user === user.id && row.name === name)
  return found ? { name: found.name, mobile: found.mobile } : null
}
