import { sum } from '../../../core/rows'
import { table } from '../../../core/tables'
import { crowdMember, daysAgo, hasAccount, members, type Member } from '../members'
import { camps, seatIn } from './camps'

/* Every ranking, total and log is computed from these movements, so they agree whatever the period. */

export interface Movement {
  id: number
  member: number
  score: number
  intro: string
  at: number
  /** The partner camp, in that programme. */
  camp?: number
  /** A key of `events`, in the community's programme. */
  event?: string
}
type Reason = [intro: string, score: number, event?: string]

export const events = [
  { key: 'activity', value: '参加活动' },
  { key: 'share', value: '内容分享' },
  { key: 'invite', value: '邀请好友' },
  { key: 'conduct', value: '社群公约' },
]

/** `count` movements, spread evenly from `to` back to `from` days ago. */
function spread(member: Member, reasons: Reason[], count: number, from: number, to = 0): Omit<Movement, 'id'>[] {
  const offset = hasAccount(member) ? 0 : ((member.id * 37) % 101) / 101
  return Array.from({ length: count }, (_, step) => {
    const [intro, score, event] = reasons[(member.id + step) % reasons.length]!
    const bonus = score > 0 ? (member.id * (step + 3)) % 7 : 0
    const at = daysAgo(to + ((step + offset) * (from - to)) / count)
    return { member: member.id, score: score + bonus, intro, event, at }
  })
}
/** Those who can log in have a movement every week. */
const countFor = (member: Member) => (hasAccount(member) ? 60 : 1 + ((member.id * 7) % 61))
const overTheYear = (member: Member, reasons: Reason[]) => spread(member, reasons, countFor(member), 420)

const seeds = {
  study: (member: Member) =>
    member.classId
      ? overTheYear(member, [
          ['按时提交读书笔记', 5],
          ['课堂分享', 8],
          ['迟到', -3],
          ['请假（已报备）', 0],
          ['参加线下研读', 2],
        ])
      : [],
  partner: (member: Member) =>
    camps
      .filter(camp => seatIn(camp, member))
      .flatMap(({ id, from, to }) => {
        const reasons: Reason[] = [
          ['完成每周任务', 10],
          ['小组路演', 15],
          ['未交周报', -5],
          ['补交周报', 0],
        ]
        const count = Math.ceil(countFor(member) / 5)
        return spread(member, reasons, count, from, Math.max(0, to)).map(movement => ({ ...movement, camp: id }))
      }),
  troop: (member: Member) =>
    member.troopId
      ? overTheYear(member, [
          ['每日打卡', 1],
          ['每周复盘', 6],
          ['漏打卡', -2],
          ['补卡', 0],
        ])
      : [],
  community: (member: Member) =>
    overTheYear(member, [
      ['周末读书会签到', 10, 'activity'],
      ['发布社群故事', 6, 'share'],
      ['邀请新伙伴入群', 20, 'invite'],
      ['报名后缺席', -8, 'conduct'],
      ['首次提醒，不扣分', 0, 'conduct'],
    ]),
}

function programme(name: keyof typeof seeds) {
  return table<Movement>(`community movements: ${name}`, () =>
    members.all
      .filter(({ joinedAt }) => joinedAt < daysAgo(1))
      .flatMap(seeds[name])
      .map((movement, index) => ({ ...movement, id: index + 1 })),
  )
}
export const movements = {
  study: programme('study'),
  partner: programme('partner'),
  troop: programme('troop'),
  community: programme('community'),
}

/** More members, each with a class and a past in every programme. */
export function addCrowd(count: number) {
  const first = members.all.length + 1
  const crowd = Array.from({ length: count }, (_, index) => crowdMember(first + index))
  for (const name of Object.keys(seeds) as (keyof typeof seeds)[])
    for (const movement of crowd.flatMap(seeds[name])) movements[name].add(movement)
  // Last: a table that is seeded above would else count the crowd twice.
  for (const member of crowd) members.add(member)
}

export const sumOf = (rows: { score: number }[]) => sum(rows, ({ score }) => score)
export const signed = (score: number) => (score > 0 ? `+${score}` : String(score))

/** Returns the function that gives a member's sum of these movements. */
export function scoresIn(rows: Movement[]) {
  const sums = new Map<number, number>()
  for (const { member, score } of rows) sums.set(member, (sums.get(member) ?? 0) + score)
  return ({ id }: Member) => sums.get(id) ?? 0
}

/** Whether a score is of the kind asked for: "1" gains, "2" deductions, anything else all. */
export const isOfKind = (kind: string | undefined, score: number) =>
  kind === '1' ? score > 0 : kind !== '2' || score < 0
