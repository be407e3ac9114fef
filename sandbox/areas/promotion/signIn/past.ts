import { day, minute } from '../../../core/time'

/** The points for each day of a streak. */
export const awards = [5, 5, 10, 10, 15, 20, 50]

/** On how many days in a row these users had signed in by yesterday, by their id. */
export const streaks: Record<number, number> = { 1: 3, 3: 6 }

/** What the page, the points log and the notices tell of a user's earlier sign-ins: single ones, then the streak. */
export function pastSignIns(user: number) {
  const now = Date.now()
  const streak = streaks[user] ?? 0
  const single = Array.from({ length: 24 }, (_, i) => ({ at: now - (50 - 2 * i) * day + i * 17 * minute, streak: 1 }))
  const latest = Array.from({ length: streak }, (_, i) => ({ at: now - (streak - i) * day, streak: i + 1 }))
  return [...single.filter(({ at }) => at < now - (streak + 2) * day), ...latest]
}
