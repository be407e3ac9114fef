import { typedCount } from '@/common/data/quantity'
import { userIdOf } from '@/common/im/accounts'
import { typedCents } from '@/common/money'
import type { ChatTarget } from '../messages/api'

export const defaultGreeting = '澄岫红包，大吉大利'
const maxCentsEach = 20_000

/** A packet is paid to the number in the account, which is no user's id in the account of a shop. */
export const takesRedPackets = ({ type, account }: ChatTarget) => (type === 'group' ? !!account : !!userIdOf(account))

/** Judges what was typed. `warning` stands above the form meanwhile; `problem` is what keeps the packet from being sent. */
export function checkPacket(money: string, group?: { count: string; memberCount?: number }) {
  const cents = typedCents(money)
  const count = group ? typedCount(group.count) : 1

  let warning = ''
  if (group && count && group.memberCount && count > group.memberCount) warning = '红包个数不能超过群人数'
  else if (cents && count && cents < count) warning = '单个红包金额不可低于0.01元'
  else if (cents && count && cents > maxCentsEach * count) warning = '单个红包金额不可超过200元'

  const missing = cents ? !count && '请输入正确的红包个数' : '请输入正确的红包金额'
  return { warning, problem: warning || missing || undefined }
}
