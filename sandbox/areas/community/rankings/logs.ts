/*
 * Answers the score logs of the study class, the partner camp, the troop camp and the community. A
 * handler picks the movements of its programme and the members concerned; `movementsOf` then
 * filters and sorts them, and `scoreLog` shapes the page for all but the community log, which has
 * its own row format. Totals are taken before paging, so they cover the whole filtered log.
 */
import type { ScoreQuery } from '@/areas/community/api'
import { passes } from '../../../core/fields'
import { pageOf, type Handlers, type Texts } from '../../../core/handlers'
import { inPeriod } from '../../../core/period'
import { dateTime } from '../../../core/time'
import { members, personOf, requireMember, type Member } from '../members'
import { findCamp, seatIn } from './camps'
import { events, isOfKind, movements, signed, sumOf, type Movement } from './movements'

type Query = Texts<ScoreQuery>

/**
 * Without an `order`, or with one that doesn't end in "asc", the newest come first.
 */
function movementsOf(rows: Movement[], whose: Member[], { date_value, type, order }: Partial<Query>) {
  const ids = new Set(whose.map(({ id }) => id))
  return rows
    .filter(({ member, score, at }) => ids.has(member) && isOfKind(type, score) && inPeriod(date_value, at))
    .toSorted((a, b) => (order?.endsWith('asc') ? a.at - b.at : b.at - a.at))
}

/** In the log of several members, each row says whose it is. */
function scoreLog(rows: Movement[], whose: Member[], query: Query) {
  const found = movementsOf(rows, whose, query)
  const page = pageOf(found, query.page)
  // Names are looked up for the rows of this page alone. `members.get` finds them because the ids
  // in `found` come from `whose`.
  const data = page.data.map(({ member, intro, score, at }) => ({
    intro: whose.length > 1 ? `${personOf(members.get(member)!).nickname}：${intro}` : intro,
    value: signed(score),
    score: String(score),
    created_at: dateTime(at),
  }))
  return { ...page, data, total_score: sumOf(found) }
}

/**
 * `findCamp` refuses an unknown id, so a wrong camp gives an error and not an empty log.
 */
function campMovements({ camp_id }: Query) {
  const { id } = findCamp(camp_id)
  return movements.partner.filter(({ camp }) => camp === id)
}

export const logActions = {
  'study_class/userScoreIndex': (query, context) => scoreLog(movements.study.all, [requireMember(context)], query),
  'study_class/classScoreIndex': (query, context) => {
    requireMember(context)
    // The class comes from the query, so a member can read the log of a class other than their
    // own.
    const classmates = members.filter(({ classId }) => String(classId) === query.class_id)
    return scoreLog(movements.study.all, classmates, query)
  },
  'partner_camp/userScoreIndex': (query, context) => scoreLog(campMovements(query), [requireMember(context)], query),
  'partner_camp/classScoreIndex': (query, context) => {
    const me = requireMember(context)
    const camp = findCamp(query.camp_id)
    const group = seatIn(camp, me)?.group
    // Without the `group &&` test, a member with no seat would match everybody else without one,
    // as both groups are undefined.
    const teammates = members.filter(member => group && seatIn(camp, member)?.group === group)
    return scoreLog(campMovements(query), teammates, query)
  },
  'troop_camp/userScoreIndex': (query, context) => scoreLog(movements.troop.all, [requireMember(context)], query),
  'community_integral/log': ({ page, date_value, value_type, event }, context) => {
    const ofEvent = movements.community.filter(movement => passes(event, movement.event))
    // No `order` is passed on, so this log runs from the newest to the oldest.
    const found = movementsOf(ofEvent, [requireMember(context)], { date_value, type: value_type })
    // The lookup with `!` holds because the community reasons use keys found in `events`. A reason
    // with a new key needs an entry there too.
    const rows = found.map(({ event, intro, score, at }) => ({
      event_text: events.find(({ key }) => key === event)!.value,
      intro,
      created_at: dateTime(at),
      value: score,
    }))
    return { ...pageOf(rows, page), total_amount: String(sumOf(found)) }
  },
} satisfies Partial<Handlers>
