/*
 * Finds and lists activities for the overview, the user's own pages and the search. findOutings
 * filters by region and keyword and sorts; rowsOf narrows that with a further test and shapes the
 * rows. The handlers differ in that test and in whose sign-up is_sign reports.
 */
import type { ActivityRow } from '@/areas/spread/api'
import { pageOf, type Handlers } from '../../core/handlers'
import type { Person } from '../../core/people'
import { refuse } from '../../core/refuse'
import { regionPath } from '../../core/regions'
import { dateTime } from '../../core/time'
import { regionIdsOf } from '../activity/offers'
import { outings, signUpOf, signUpsFor, statusOf, type Outing } from './outings'

type Filter = Partial<Record<'keyword' | 'province_id' | 'city_id' | 'district_id', string>>

/** Those that can still be joined come first, the newest at the top. */
export function findOutings({ keyword = '', ...regions }: Filter) {
  // A level that is missing, empty or 0 fits any activity, as it becomes 0; otherwise it has to
  // equal the activity's own id for that level.
  const isInRegion = ({ district }: Outing) =>
    Object.entries(regionIdsOf(district)).every(([level, id]) =>
      [id, 0].includes(Number(Reflect.get(regions, level) ?? 0)),
    )
  // An empty keyword is contained in every text, so it filters nothing. Status sorts first, 0
  // before 1 before 2, and the creation time decides between equals.
  return outings
    .filter(outing => isInRegion(outing) && [outing.name, outing.leaderName].some(text => text.includes(keyword)))
    .toSorted((a, b) => statusOf(a) - statusOf(b) || b.madeAt - a.madeAt)
}

/**
 * The test may return anything, since filter looks at its truth: signIndex passes the sign-up
 * itself, or undefined.
 */
function rowsOf(filter: Filter, user: Person | undefined, fits: (outing: Outing) => unknown = () => true) {
  return findOutings(filter)
    .filter(fits)
    .map((outing): ActivityRow => ({
      id: outing.id,
      name: outing.name,
      status: statusOf(outing),
      status_text: ['报名中', '进行中', '已结束'][statusOf(outing)]!,
      leader_name: outing.leaderName,
      start_at: dateTime(outing.startsAt),
      area_name: regionPath(outing.district).join(''),
      is_sign: signUpOf(outing, user) ? 1 : 0,
      sign_count: signUpsFor(outing).length,
    }))
}
/**
 * Without a user the comparison is with undefined, which no owner equals, so the list is empty.
 */
const ownRows = (filter: Filter, user: Person | undefined) => rowsOf(filter, user, ({ owner }) => owner === user?.id)

export const listActions = {
  'activity_region/index': ({ page, ...filter }, { visitor }) => pageOf(rowsOf(filter, visitor), page),
  'activity_region/signIndex': ({ page, ...filter }, { user }) =>
    pageOf(
      rowsOf(filter, user, outing => signUpOf(outing, user)),
      page,
    ),
  'activity_region/selfIndex': ({ page, ...filter }, { user }) => pageOf(ownRows(filter, user), page),
  'activity_region/search': ({ keyword }, { visitor }) => {
    // An empty keyword would otherwise match everything.
    if (!keyword) refuse('请输入搜索内容')
    // The total is counted before the cut: eight matches give five rows and a total of 8.
    const group = (rows: ActivityRow[]) => ({ data: rows.slice(0, 5), total: rows.length })
    return { all_list: group(rowsOf({ keyword }, visitor)), my_list: group(ownRows({ keyword }, visitor)) }
  },
} satisfies Partial<Handlers>
