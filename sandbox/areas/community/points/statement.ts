/*
 * Builds a member's points statement by joining the ledger's real bookings with an invented past
 * that adds up to the opening balance. `statementOf` makes the joined list; `monthInfo` turns its
 * gains into monthly sums, and the handler filters and pages it. Applications and exchanges from
 * the seeds appear in that past, while later ones come in through the ledger.
 */
import { pageOf, type Handlers } from '../../../core/handlers'
import { ledger, openingBalances } from '../../../core/money'
import type { Person } from '../../../core/people'
import { inPeriod } from '../../../core/period'
import { dateTime } from '../../../core/time'
import { daysAgo, requireMember } from '../members'
import { isOfKind, signed, sumOf } from '../rankings/movements'
import { awardTitle, pastApplications } from './applications'
import { exchangeTitle, pastExchanges } from './exchanges'

interface Line {
  title: string
  score: number
  at: number
}

const routine: [title: string, score: number][] = [
  ['社群例会全勤', 30],
  ['担任活动志愿者', 45],
  ['报名后缺席', -10],
  ['推荐新伙伴', 20],
  ['读书笔记入选', 15],
]

/** What led to the opening balance. */
function pastLines({ id, newcomer }: Person): Line[] {
  if (newcomer) return []
  const lines = [
    ...Array.from({ length: 44 }, (_, step) => {
      // The modulo runs through the five routine entries again and again, nine days apart, from
      // today back to 387 days ago.
      const [title, score] = routine[step % routine.length]!
      return { title, score, at: daysAgo(step * 9) }
    }),
    ...pastApplications()
      .filter(({ user, status }) => user === id && status === 'approved')
      .map(application => ({ title: awardTitle(application), score: application.points, at: application.at })),
    ...pastExchanges()
      .filter(({ user }) => user === id)
      .map(exchange => ({ title: exchangeTitle(exchange), score: -exchange.points, at: exchange.at })),
  ]
  // The joining reward is whatever makes the past add up to the opening balance. For user 3 the
  // routine gives 885, the approved applications 250 and the exchanges -600, together 535, so this
  // line scores the opening balance less 535.
  return [...lines, { title: '入群奖励', score: openingBalances.sg_integral - sumOf(lines), at: daysAgo(420) }]
}

/** The newest first. */
function statementOf(user: Person): Line[] {
  const booked = ledger
    .filter(line => line.user === user.id && line.currency === 'sg_integral')
    .map(({ why, amount, at }) => ({ title: why, score: amount, at }))
  // `toSorted` is stable, so reversing the bookings first keeps the later of two with equal times
  // on top.
  return [...booked.toReversed(), ...pastLines(user)].toSorted((a, b) => b.at - a.at)
}

/** The points gained in each of the last six months. */
export function monthInfo(user: Person) {
  const gains = statementOf(user).filter(({ score }) => score > 0)
  // Relies on `dateTime` starting with year and month. The third part, with the day and time, is
  // no number and is dropped.
  const [year, month] = dateTime(Date.now()).split('-').map(Number)
  const month_stat = [5, 4, 3, 2, 1, 0].map(ago => {
    // `Date.UTC` carries months below zero into the year before: in February, five months ago is
    // month -4, which is September of last year.
    const first = new Date(Date.UTC(year!, month! - 1 - ago))
    const value = sumOf(gains.filter(({ at }) => inPeriod(first.toISOString().slice(0, 7), at)))
    return { title: `${first.getUTCMonth() + 1}月`, value }
  })
  const gained = month_stat.at(-1)!.value
  // Not a real comparison with others, but a curve that rises with the gain and stays below 100: 0
  // points give 0%, 25 give 50% and 75 give 75%.
  const ratio = Math.floor((100 * gained) / (gained + 25))
  return { current_month_integral: String(gained), current_month_exceed_ratio: `${ratio}%`, month_stat }
}

export const statementActions = {
  'social_group/integralIndex': ({ page, date, value_type }, context) => {
    requireMember(context)
    const lines = statementOf(context.user).filter(({ score, at }) => isOfKind(value_type, score) && inPeriod(date, at))
    const rows = lines.map(({ title, score, at }) => ({ title, created_at: dateTime(at), value: signed(score) }))
    return { ...pageOf(rows, page), total_integral: sumOf(lines) }
  },
} satisfies Partial<Handlers>
