import { groupBy } from '../../../core/rows'
import { people, type Person } from '../../../core/people'
import { refuse } from '../../../core/refuse'
import { memory, table } from '../../../core/tables'
import { day } from '../../../core/time'
import { simulatedAccounts } from '../../../services/chat/accounts'

export const levels = ['普通会员', 'VIP会员', '店主', '业务合伙人']

/** A place in the tree of communities. `id` is a user id. */
export interface Member {
  id: number
  /** Who brought them in; 0: nobody. */
  leader: number
  /** An index of `levels`. */
  level: number
  /** False: a fan. */
  isService: boolean
  joinedAt: number
}

/* Members with these ids have no login. User 3 leads the first range, user 2902 the second. */
const firstId = 290_001
const [smallCount, largeCount] = [260, 2000]
export const largeCommunity = { leader: 2902, firstId: firstId + smallCount }

/** A repeatable pseudo-random number between 0 and 1. */
export const chance = (seed: number) => Math.abs(Math.sin(seed * 12.9898) * 43758.5453) % 1

export const members = table<Member>('community members', () => {
  const member = (id: number, leader: number, level: number, isService = level >= 2): Member => {
    const age = id < firstId ? 430 : id % 40 ? chance(id) * 420 : (id % 3) * 0.9
    return { id, leader, level, isService, joinedAt: Date.now() - Math.round(age * day) }
  }
  const withLogin = [
    member(1, 3, 3),
    member(4, 3, 3),
    member(5, 3, 2),
    member(7, 3, 1, true),
    member(6, 3, 0),
    member(9, 1, 1),
  ]
  const leaders = [3, 1, 3, 4, 1, 5, 3, 7]
  return [
    member(3, 0, 3),
    member(largeCommunity.leader, 0, 3),
    ...withLogin,
    ...Array.from({ length: smallCount }, (_, index) => {
      const leader = index < 120 ? leaders[index % leaders.length]! : firstId + (index % 30)
      return member(firstId + index, leader, index < 30 ? 2 + (index % 2) : Math.floor(chance(index) ** 2 * 4))
    }),
    ...Array.from({ length: largeCount }, (_, index) =>
      member(largeCommunity.firstId + index, largeCommunity.leader, 2 + (index % 2)),
    ),
  ]
})

const byLeader = memory('community members by leader', () => groupBy(members.all, ({ leader }) => leader))
export const directMembersOf = (id: number) => byLeader().get(id) ?? []
/** Everybody below a user, nearest first. */
export function communityOf(id: number): Member[] {
  const direct = directMembersOf(id)
  return [...direct, ...direct.flatMap(member => communityOf(member.id))]
}

/** A user sees their own figures and those of their community. */
export const visibleId = (user: Person, id: string) =>
  Number(id) === user.id || communityOf(user.id).some(member => member.id === Number(id))
    ? Number(id)
    : refuse('该成员不在您的社群中')

const surnames = [...'王李张刘陈杨赵黄周吴徐孙马朱胡林郭何高罗段']
const givenNames = '晓梅 建国 丽华 志强 秀英 文静 海燕 俊杰 春花 子涵 桂芳 明辉 雅琴 思远 玉兰 国庆 佳怡'.split(' ')
const faces = ['woman', 'man', 'woman-farmer', 'man-office-worker', 'old-woman', 'man-cook', 'woman-artist', 'old-man']

function withoutLogin(id: number) {
  const index = id - firstId
  if (index < 0 || index >= smallCount + largeCount) return undefined
  return {
    nickname: surnames[index % surnames.length]! + givenNames[index % givenNames.length]!,
    avatar: `pic/${faces[index % faces.length]}.png`,
    mobile: `13900${id}`,
  }
}
export const identityOf = (id: number) => withoutLogin(id) ?? people.get(id)!
// They have a user's chat account, so that their card opens and they can be asked to be friends.
for (const prefix of ['users', 'usersd']) simulatedAccounts.set(prefix, withoutLogin)
