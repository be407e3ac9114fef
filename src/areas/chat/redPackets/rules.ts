import { app } from '@/common/app'
import { toCents } from '@/common/money'
import type { ChatTarget } from '../messages/api'

export const defaultGreeting = '澄岫红包，大吉大利'
const maxCentsEach = 20_000

/** A packet is paid to the number in the account, which is no user's id in the account of a shop. */
export const takesRedPackets = ({ type, account }: ChatTarget) =>
  type === 'group' ? !!account : account.startsWith(app.chatPrefix)

/** Judges what was typed. A packet can be invalid without a warning, as while its amount has three decimals. */
export function checkPacket(money: string, group?: { count: string; memberCount: number }) {
  const isAmount = /^\d{0,8}(\.\d{0,2})?$/.test(money)
  const cents = isAmount ? toCents(money) : Number(money) * 100
  const count = group ? Number(group.count) : 1
  const isFilled = cents > 0 && count > 0

  let warning = ''
  if (group && count > group.memberCount) warning = '红包个数不能超过群人数'
  else if (group && isFilled && cents < count) warning = '单个红包金额不可低于0.01元'
  else if (isFilled && cents > maxCentsEach * count) warning = '单个红包金额不可超过200元'

  const isCount = !group || /^[1-9]\d*$/.test(group.count)
  return { isValid: isAmount && isCount && isFilled && !warning, warning }
}
