import { toCents, typedCents } from '@/common/money'

/** What a field holds after an input, and what the user is told. */
interface Cleaned {
  text: string
  problem?: string
}

export function cleanAmount(text: string, balance: string | number): Cleaned {
  const typed = text.replace(',', '.') // dropping a comma would make 15 of "1,5"
  if (Number(typed) > Number(balance)) return { text: '', problem: '能量余额不足，请先充值' }
  return { text: /^\d+(\.\d{0,2})?/.exec(typed)?.[0] ?? '' }
}

export function cleanCount(typed: string): Cleaned {
  const count = Number.parseInt(typed, 10)
  if (Number(typed) > 1000 || count > 1000) return { text: '', problem: '红包个数不得超过1000个' }
  return { text: count >= 1 ? String(count) : '' }
}

export const shareTooSmall = '单个红包不得低于0.01元'
/** Compared in whole cents: a floating-point quotient can fall just short of an exact 0.01. */
export const isShareTooSmall = (amount: string, count: string) => !!count && toCents(amount || 0) < Number(count)

/** What keeps the packet from being sent, if anything. */
export function problemOf(amount: string, count: string) {
  if (!typedCents(amount)) return '请输入正确的红包金额'
  if (!count) return '请输入红包个数'
  return isShareTooSmall(amount, count) ? shareTooSmall : undefined
}
