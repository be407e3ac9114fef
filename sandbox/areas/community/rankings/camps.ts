import { refuse } from '../../../core/refuse'
import { hasAccount, type Member } from '../members'

/** `from` and `to` are days ago: the first camp still runs. Every `every`-th member takes part. */
export const camps = [
  { id: 1, name: '第六期合伙人成长营', face: 'camping', from: 75, to: -15, every: 1 },
  { id: 2, name: '第五期合伙人成长营', face: 'sailboat', from: 240, to: 150, every: 5 },
  { id: 3, name: '第四期合伙人成长营（大理站）', face: 'snow-capped-mountain', from: 420, to: 330, every: 8 },
]
export type Camp = (typeof camps)[number]
export const findCamp = (id: string | undefined) => camps.find(camp => String(camp.id) === id) ?? refuse('成长营不存在')

export const groups = ['苍山组', '洱海组', '云岭组', '雪山组', '茶马组', '花海组']
export const statuses = [
  { key: 1, value: '在营' },
  { key: 2, value: '请假' },
  { key: 0, value: '已退营' },
]

/** The member's group and status in a camp. Those with a class take part. */
export function seatIn(camp: Camp, member: Member) {
  if (!member.classId || (!hasAccount(member) && member.id % camp.every)) return undefined
  const status = statuses[member.id % 11 === 4 ? 1 : member.id % 13 === 5 ? 2 : 0]!
  return { group: groups[Math.floor(member.id / camp.every) % groups.length]!, status }
}
