/*
 * Holds the members of the community and turns them into what the other community handlers show.
 * Two members have user accounts; the other 300 are a generated crowd whose names and numbers come
 * from the chat's neighbours. `requireMember` is the gate for callers, and `personOf` hides which
 * of the two kinds a member is.
 */
import type { Context } from '../../core/handlers'
import { people, picture, profileOf, type Person } from '../../core/people'
import { refuse } from '../../core/refuse'
import { area } from '../../core/regions'
import { memory, table } from '../../core/tables'
import { day } from '../../core/time'
import { neighbour } from '../chat/neighbours'

/**
 * Ids are positions from 1, and members refer to them, so new names belong at the end.
 */
const named = (...names: string[]) => names.map((name, index) => ({ id: index + 1, name }))
export const memberTypes = named('正式zu', '资深zu', '见习zu')
export const honours = [
  { id: 1, name: '社群之星', icon: 'glowing-star' },
  { id: 2, name: '公益先锋', icon: 'red-heart' },
  { id: 3, name: '金牌讲师', icon: '1st-place-medal' },
]
export const classes = named('启航一班', '远山二班', '知行三班', '致远四班')
export const troops = named('百日营第一期', '百日营第二期', '百日营第三期')
/**
 * An unknown or missing id gives an empty string, so a member without a class needs no special
 * case.
 */
export const nameIn = (list: { id: number; name: string }[], id: number | undefined) =>
  list.find(entry => entry.id === id)?.name ?? ''

/** What the seeds count back from. */
const seededAt = memory('community: start', () => Date.now())
/**
 * Counts from one remembered moment and not from now, so the same number of days gives the same
 * time on each call.
 */
export const daysAgo = (days: number) => seededAt() - Math.round(days * day)

const districts = '大理市 五华区 古城区 武侯区 都江堰市 余杭区 鄞州区 天河区 岳麓区 海淀区 洱源县'.split(' ')
/**
 * Starts again after the eleventh name: index 11 gives the same district as 0.
 */
export const districtAt = (index: number) => area(districts[index % districts.length]!)

export interface Member {
  /** A user's id, or one above `crowdIds` for somebody without an account. */
  id: number
  /**
   * An id in `memberTypes`.
   */
  type: number
  honours: number[]
  district: number
  joinedAt: number
  /** The class and the hundred-day camp, if any. */
  classId?: number
  /**
   * Left out for new members and for every seventh of the crowd.
   */
  troopId?: number
  password: string
}
/**
 * Must stay above all user ids, because `hasAccount` tells the two kinds apart by this number
 * alone.
 */
const crowdIds = 260_000
const password = '123456'

/**
 * Everything follows from the number, so the crowd is the same each time. Number 12 gets type 2,
 * honours 1 and 2 (12 divides by 4 and 6 but not by 8), the second district, a joining date 430 +
 * 84 = 514 days back, class 1 and camp 1.
 */
export const crowdMember = (number: number): Member => ({
  id: crowdIds + number,
  type: [1, 1, 2, 1, 3][number % 5]!,
  honours: honours.filter(({ id }) => number % (id * 2 + 2) === 0).map(({ id }) => id),
  district: districtAt(number),
  joinedAt: daysAgo(430 + ((number * 7) % 300)),
  classId: (number % classes.length) + 1,
  troopId: number % 7 ? (number % troops.length) + 1 : undefined,
  password,
})

/**
 * The two with accounts come first, so the lists that take members by position start with them.
 */
export const members = table<Member>('members of the community programme', () => [
  {
    id: 3,
    type: 2,
    honours: [1, 3],
    district: area('大理市'),
    joinedAt: daysAgo(520),
    classId: 1,
    troopId: 2,
    password,
  },
  { id: 2, type: 1, honours: [], district: area('洱源县'), joinedAt: daysAgo(440), classId: 2, password },
  ...Array.from({ length: 300 }, (_, index) => crowdMember(index + 1)),
])

/** A new member has no class, no camp and no honours. */
export const admit = ({ id, region = area('大理市') }: Person) =>
  members.add({ id, type: 3, honours: [], district: region, joinedAt: Date.now(), password })

/**
 * The crowd starts at one above the limit, so 260001 has no account.
 */
export const hasAccount = ({ id }: Member) => id < crowdIds
/**
 * Subtracting the limit gives back the number that `crowdMember` was called with.
 */
export const personOf = (member: Member): Pick<Person, 'nickname' | 'avatar' | 'mobile'> =>
  hasAccount(member) ? people.get(member.id)! : neighbour(member.id - crowdIds)

/** The caller as a member. Anybody else is refused. */
export const requireMember = ({ user }: Context) => members.get(user.id) ?? refuse('您还未加入澄岫社群，请联系客服')

export const userView = (member: Member, origin: string) => profileOf(personOf(member), origin)
export const honourViews = (ids: number[], origin: string) =>
  honours
    .filter(({ id }) => ids.includes(id))
    .map(honour => ({ ...honour, icon: picture(`pic/${honour.icon}.png?bare`, origin) }))

/** Whether a searched word is in the member's name or number. */
export function isCalled(member: Member, keyword = '') {
  // The keyword is trimmed, and an empty one matches everybody. Part of a name or of a mobile
  // number is enough.
  const { nickname, mobile } = personOf(member)
  return nickname.includes(keyword.trim()) || mobile.includes(keyword.trim())
}
