import type { Person } from '../../../core/people'
import { table } from '../../../core/tables'
import { day } from '../../../core/time'
import type { Goods } from '../goods'

/** The oldest first, as in the other tables. */
export const favourites = table<{ id: number; user: number; goods: number }>('favourites', () =>
  [54, 47, 42, 41, 36, 33, 28, 24, 20, 19, 18, 14, 10, 6].map((goods, i) => ({ id: i + 1, user: 1, goods })),
)

/** User 1 has looked at goods on each of the last days but the third. */
export const footprints = table<{ id: number; user: number; goods: number; at: number }>('footprints', () =>
  [4, 6, 2, 0, 5, 13, 6].flatMap((count, weekday) =>
    Array.from({ length: count }, (_, i) => ({
      id: weekday * 20 + i + 1,
      user: 1,
      goods: 2 + ((weekday * 11 + i * 7) % 50),
      at: Date.now() - (6 - weekday) * day,
    })),
  ),
)

/** One footprint for each goods and day, that of the last visit. */
export function leaveFootprint(user: Person, { id }: Goods) {
  const today = new Date().setHours(0, 0, 0, 0)
  const earlier = footprints.find(row => row.user === user.id && row.goods === id && row.at >= today)
  if (earlier) footprints.remove(earlier)
  footprints.add({ user: user.id, goods: id, at: Date.now() })
}
