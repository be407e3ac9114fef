/*
 * Ranks members by score and serves the home pages of the study class, partner camp, troop camp
 * and community programmes. No score is stored: a handler picks the movements that count,
 * `scoresIn` sums them into a lookup by member, and that lookup serves for sorting, totals and
 * display alike. Filters on members decide who is listed; filters on movements change the scores
 * themselves. `requireMember` comes first in each handler, so others are refused before any work
 * is done.
 */
import { passes } from '../../../core/fields'
import { pageOf, type Handlers } from '../../../core/handlers'
import { picture } from '../../../core/people'
import { inPeriod } from '../../../core/period'
import { sum } from '../../../core/rows'
import { dateOf, dateTime } from '../../../core/time'
import {
  classes,
  daysAgo,
  isCalled,
  members,
  memberTypes,
  nameIn,
  requireMember,
  troops,
  userView,
  type Member,
} from '../members'
import { camps, findCamp, groups, seatIn, statuses, type Camp } from './camps'
import { events, movements, scoresIn } from './movements'

/**
 * `scoresIn` walks through all its movements to make one of these, so make it once per request and
 * not once per member.
 */
type Measure = (member: Member) => number

/**
 * Returns a new array. Members with equal values keep the order they came in, whichever the
 * direction.
 */
const sorted = (found: Member[], by: Measure, order = 'desc') =>
  found.toSorted((a, b) => (order.endsWith('asc') ? by(a) - by(b) : by(b) - by(a)))
const total = (found: Member[], scoreOf: Measure) => sum(found, scoreOf)

/**
 * Pages first and maps after, so `view` runs for the members of one page only.
 */
function rankingPage<Row>(ranked: Member[], page: string, view: (member: Member) => Row) {
  const paged = pageOf(ranked, page, 20)
  return { ...paged, data: paged.data.map(view) }
}

/**
 * The filter keeps the camps apart: someone who took part in two has a separate score in each.
 */
const campScores = ({ id }: Camp) => scoresIn(movements.partner.filter(({ camp }) => camp === id))
/**
 * Groups aren't stored; `seatIn` works them out. A member without a seat gives undefined and so
 * falls in no group.
 */
const groupMembers = (camp: Camp, group: string) => members.filter(member => seatIn(camp, member)?.group === group)
const rankedUser = (member: Member, origin: string) => ({
  ...userView(member, origin),
  level_text: nameIn(memberTypes, member.type),
})

/** Who has gained most in the period that the first `length` characters of the present time name. */
function topUser(length: number, origin: string) {
  // The cut sets the period: 10 characters leave a day such as "2025-03-09", 7 the month "2025-03"
  // and 4 the year "2025".
  const period = dateTime(Date.now()).slice(0, length)
  const scoreOf = scoresIn(movements.community.filter(({ at }) => inPeriod(period, at)))
  const [best] = sorted(members.all, scoreOf)
  // With no movements in the period everybody scores 0, and the first member would win by place
  // alone; then there is no top user. The same goes for a best score below 0.
  return scoreOf(best!) > 0 ? userView(best!, origin) : null
}

export const rankingActions = {
  'study_class/home': (_, context) => {
    const me = requireMember(context)
    const scoreOf = scoresIn(movements.study.all)
    // The `classId &&` test matters when the asker has no class: the members without one would
    // else count as classmates.
    const classmates = members.filter(({ classId }) => classId && classId === me.classId)
    return {
      user: userView(me, context.origin),
      user_score: String(scoreOf(me)),
      class: classes.find(({ id }) => id === me.classId) ?? null,
      class_score: total(classmates, scoreOf),
      class_list: classes,
    }
  },
  'study_class/userIndex': ({ page, class_id, range_class_at, keyword, order }, context) => {
    requireMember(context)
    const scoreOf = scoresIn(movements.study.all)
    // `range_class_at` is held against the joining date, so it decides who is listed; the scores
    // still cover all study movements.
    const found = members.filter(
      member =>
        member.classId &&
        passes(class_id, member.classId) &&
        inPeriod(range_class_at, member.joinedAt) &&
        isCalled(member, keyword),
    )
    // `order` carries two things: its start chooses between joining date and score, and its end,
    // read in `sorted`, gives the direction. An order such as "class_at_asc" puts the earliest to
    // join first.
    const by: Measure = order.startsWith('class_at') ? ({ joinedAt }) => joinedAt : scoreOf
    return rankingPage(sorted(found, by, order), page, member => ({
      user: userView(member, context.origin),
      score: String(scoreOf(member)),
      score_text: `${scoreOf(member)}分`,
      class: { name: nameIn(classes, member.classId) },
      class_at: dateTime(member.joinedAt),
    }))
  },

  'partner_camp/index': ({ page }, context) => {
    requireMember(context)
    // A negative number of days lies ahead: the first camp's `to` of -15 gives an end date 15 days
    // from now.
    const dayOf = (ago: number) => dateOf(daysAgo(ago))
    const rows = camps.map(({ id, name, face, from, to }) => ({
      id,
      name,
      thumb: picture(`pic/${face}.png`, context.origin),
      start_at: dayOf(from),
      end_at: dayOf(to),
    }))
    return pageOf(rows, page)
  },
  'partner_camp/home': ({ camp_id }, context) => {
    const me = requireMember(context)
    const camp = findCamp(camp_id)
    const scoreOf = campScores(camp)
    // Undefined for a member who takes no part in the camp. The page still opens, with an empty
    // status and no class.
    const seat = seatIn(camp, me)
    return {
      user: userView(me, context.origin),
      status: seat?.status.key ?? '',
      statu_text: seat?.status.value ?? '未入营',
      user_score: scoreOf(me),
      class: seat ? { name: seat.group } : null,
      class_score: seat ? String(total(groupMembers(camp, seat.group), scoreOf)) : 0,
      status_list: statuses,
    }
  },
  'partner_camp/userIndex': ({ camp_id, keyword, status }, context) => {
    requireMember(context)
    const camp = findCamp(camp_id)
    const scoreOf = campScores(camp)
    // The `!` holds because this is called for members from `groupMembers`, and those have a seat.
    const statusOf = (member: Member) => seatIn(camp, member)!.status
    // Groups are ranked and totalled over all their members before the keyword and status filters
    // cut the lists. A search therefore changes neither a group's score nor the order; it only
    // drops groups with nobody left to show.
    const data = groups
      .map(name => ({ name, all: groupMembers(camp, name) }))
      .toSorted((a, b) => total(b.all, scoreOf) - total(a.all, scoreOf))
      .map(({ name, all }) => ({
        name,
        score_text: String(total(all, scoreOf)),
        user_list: sorted(all, scoreOf)
          .filter(member => passes(status, statusOf(member).key) && isCalled(member, keyword))
          .map(member => ({
            ...userView(member, context.origin),
            score_text: `${scoreOf(member)}分`,
            status: statusOf(member).key,
            status_text: statusOf(member).value,
          })),
      }))
      .filter(({ user_list }) => user_list.length)
    // Counts the members left after the filters, not all who take part.
    return { count: sum(data, ({ user_list }) => user_list.length), data }
  },

  'troop_camp/home': (_, context) => {
    const me = requireMember(context)
    return {
      user: userView(me, context.origin),
      camp: troops.find(({ id }) => id === me.troopId) ?? null,
      user_score: scoresIn(movements.troop.all)(me),
      camp_list: troops,
    }
  },
  'troop_camp/userIndex': ({ page, camp_id, keyword, order }, context) => {
    requireMember(context)
    const scoreOf = scoresIn(movements.troop.all)
    // The `troopId` test comes first, so members without a troop stay out even when no camp is
    // asked for.
    const found = members.filter(
      member => member.troopId && passes(camp_id, member.troopId) && isCalled(member, keyword),
    )
    return rankingPage(sorted(found, scoreOf, order), page, member => ({
      user: userView(member, context.origin),
      camp: { name: nameIn(troops, member.troopId) },
      score_text: `${scoreOf(member)}分`,
      camp_at: dateTime(member.joinedAt),
    }))
  },

  'community_integral/home': (_, context) => {
    const me = requireMember(context)
    const { origin } = context
    return {
      user: rankedUser(me, origin),
      community_integral: String(scoresIn(movements.community.all)(me)),
      day_top_user: topUser(10, origin),
      month_top_user: topUser(7, origin),
      year_top_user: topUser(4, origin),
      event_list: events,
    }
  },
  'community_integral/top': ({ page, keyword, order, start_at, end_at, amount_range, event }, context) => {
    requireMember(context)
    // Event and period narrow the movements, not the members. Someone with nothing in the period
    // stays in the ranking with a score of 0, unless `amount_range` shuts them out. Without
    // `start_at` the whole time counts.
    const counted = movements.community.filter(
      movement => passes(event, movement.event) && (!start_at || inPeriod(`${start_at},${end_at}`, movement.at)),
    )
    const scoreOf = scoresIn(counted)
    // Either bound may be missing: "10,50" keeps scores from 10 to 50 inclusive, "10," has no
    // upper bound and "" lets all through. The bounds are still text when tested, so "0" counts as
    // a bound and isn't taken for a missing one.
    const [least, most] = amount_range.split(',')
    const isInRange = (score: number) => (!least || score >= Number(least)) && (!most || score <= Number(most))
    const found = members.filter(member => isInRange(scoreOf(member)) && isCalled(member, keyword))
    return rankingPage(sorted(found, scoreOf, order), page, member => ({
      user: rankedUser(member, context.origin),
      value: scoreOf(member),
    }))
  },
} satisfies Partial<Handlers>
