/*
 * Serves the community screens: the user's own summary, lists of fans and service members, search,
 * and whether somebody is already a chat friend. The lists start from communityOf, which gives
 * everybody below the user but not the user, and findMembers narrows them. memberRow then joins a
 * profile with figures summed from the sales.
 */
import type { Member as MemberRow, MemberQuery } from '@/areas/agent/community/api'
import { pageOf, type Context, type Handlers, type Texts } from '../../../core/handlers'
import { yuan } from '../../../core/money'
import { picture, type Person } from '../../../core/people'
import { inPeriod } from '../../../core/period'
import { refuse } from '../../../core/refuse'
import { monthOf } from '../../../core/time'
import { accountOf, prepareChats } from '../../../services/chat'
import { exists } from '../../../services/chat/accounts'
import { accountStateOf } from '../../../services/chat/store'
import { communityOf, identityOf, levels, members } from './members'
import { directSales, isActive, totalOf, totalSales } from './sales'

/**
 * Also works for somebody outside the members table, such as a tutor, who gets the lowest level
 * name.
 */
export function profileOf(id: number, origin: string) {
  const { nickname, mobile, avatar } = identityOf(id)
  return { id, nickname, mobile, avatar: picture(avatar, origin), level_text: levels[members.get(id)?.level ?? 0]! }
}

/**
 * The totals cover the user's own purchases and those of everybody below; the one_ figure covers
 * only those of direct members.
 */
function memberRow(id: number, origin: string): MemberRow {
  const total = totalSales(id)
  return {
    ...profileOf(id, origin),
    total_pfm_count: totalOf(total, 'count'),
    total_pfm_amount: yuan(totalOf(total, 'amount')),
    one_pfm_count: totalOf(directSales(id), 'count'),
  }
}

/**
 * Each filter that is missing or empty lets everybody through, so an empty query gives the full
 * count of fans or service members.
 */
function findMembers(user: Person, isService: boolean, query: Partial<Texts<MemberQuery>>) {
  const { keyword, is_active } = query
  // Level keys are sent from 1, as share_stat/home hands them out, but stored from 0: "1,4"
  // becomes levels 0 and 3.
  const wantedLevels = query.levels ? query.levels.split(',').map(key => Number(key) - 1) : undefined
  const hasWord = ({ nickname, mobile }: ReturnType<typeof identityOf>, word: string) =>
    nickname.includes(word) || mobile.includes(word)
  return communityOf(user.id).filter(
    member =>
      member.isService === isService &&
      (!wantedLevels || wantedLevels.includes(member.level)) &&
      (!is_active || isActive(member) === (is_active === '1')) &&
      (!keyword || hasWord(identityOf(member.id), keyword.trim())),
  )
}

const memberList =
  (isService: boolean) =>
  (query: Texts<MemberQuery>, { user, origin }: Context) => {
    // The page is cut before rows are built, because each row walks that member's whole community
    // to add up the sales.
    const found = pageOf(findMembers(user, isService, query), query.page, 20)
    return { ...found, data: found.data.map(({ id }) => memberRow(id, origin)) }
  }

/** User 2 has no tutor. */
const tutorOf = ({ id }: Person) => (id === 2 ? undefined : id === 3 ? 2901 : 3)

export const communityActions = {
  'share_stat/home': (_, { user, origin }) => {
    const thisMonth = monthOf(Date.now())
    // Covers purchases by direct members alone, the same scope as one_pfm_count.
    const addedSales = directSales(user.id).filter(({ at }) => inPeriod(thisMonth, at))
    const tutor = tutorOf(user)
    return {
      userinfo: {
        ...memberRow(user.id, origin),
        month_one_pfm_count: totalOf(addedSales, 'count'),
        fans_count: findMembers(user, false, {}).length,
        service_count: findMembers(user, true, {}).length,
      },
      service_tutor: tutor ? { ...profileOf(tutor, origin), level_text: '服务助教' } : null,
      search_conf: { level_conf: levels.map((value, index) => ({ key: index + 1, value })) },
    }
  },
  'share_stat/fansIndex': memberList(false),
  'share_stat/dailiIndex': memberList(true),
  'share_stat/serach': ({ keyword }, { user, origin }) => {
    // findMembers takes an empty keyword as no filter, so without this check a blank search would
    // list arbitrary members.
    if (!keyword?.trim()) refuse('请输入搜索内容')
    // Fans and service members are capped at five separately, so many matches in one group don't
    // crowd out the other.
    const firstFive = (isService: boolean) =>
      findMembers(user, isService, { keyword })
        .slice(0, 5)
        .map(({ id }) => memberRow(id, origin))
    return { fans_list: firstFive(false), service_list: firstFive(true) }
  },
  'chat_friend/addShow': ({ id }, context) => {
    // Both account names are made with the same test setting, so they can be compared within one
    // set of accounts.
    const [own, other] = [accountOf(context.user, context.test), accountOf({ id: Number(id) }, context.test)]
    prepareChats(context)
    // Checked before the friend list is read, so an unknown id gets a refusal and not the answer
    // for a stranger.
    if (!exists(other)) refuse('用户不存在')
    // 1 means that the other account is among the user's friends, 2 that it isn't.
    return { friend_status: accountStateOf(own).friends.has(other) ? 1 : 2, friend_jm: other }
  },
} satisfies Partial<Handlers>
