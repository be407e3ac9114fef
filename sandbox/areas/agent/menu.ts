import type { Person } from '../../core/people'
import { directMembersOf } from './community/members'

/** Entries of the home tab's menu for the pages that no other page opens. */
export function agentMenu(visitor: Person | undefined) {
  const member = visitor && directMembersOf(visitor.id)[0]
  return [
    ['/pages/bill/index', 'convenience-store', '申购铺货'],
    ...(member ? [[`/pages/cbean/cbeanNew/member?id=${member.id}`, 'chart-increasing', '成员统计']] : []),
  ]
}
