import type { Id } from '@/config/request'

const whole = /^[1-9]\d*$/

/** The error message for a typed quantity, if it is invalid. */
export function countError(count: Id, stock: number): string | undefined {
  if (!whole.test(String(count))) return '购买数量需为正整数'
  return Number(count) > stock ? '购买数量不得大于库存' : undefined
}

/** The mall's check before buying. It leaves the stock check to the host. */
export const mallCountError = (count: Id): string | undefined =>
  Number(count) === 0 ? '库存不足请选择其他商品' : countError(count, Infinity)

/** Steps the quantity by one, between 1 and the stock. At a limit it stays unchanged. */
export function stepCount(count: Id, by: 1 | -1, stock: number): Id {
  const now = Number(count) || 0
  if (by === 1) return now >= stock ? count : Math.max(0, Math.trunc(now)) + 1
  return now <= 1 ? count : Math.max(1, Math.trunc(now) - 1)
}

/** One more or one less that keeps a typed fraction or sign, for `countError` to refuse. */
export function stepCountExactly(count: Id, by: 1 | -1, stock: number): Id {
  const now = Number(count) || 0
  return (by === 1 ? now >= stock : now <= 1) ? count : now + by
}

/** What the buttons beside the quantity field do, and the label of the minus. */
export interface Stepper {
  step: typeof stepCount
  minus: '−' | '－'
}
