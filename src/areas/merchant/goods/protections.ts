import type { Numeric } from './api'

/** What a shop may promise its customers. */
export const protections = [
  { code: 1, label: '七天无理由退换' },
  { code: 2, label: '48小时内发货' },
  { code: 3, label: '正品保障' },
]

/** The protections that these codes name, in ascending order. */
export const protectionsOf = (codes: readonly Numeric[]) =>
  protections.filter(({ code }) => codes.map(Number).includes(code))
export const protectionCodes = (codes: readonly Numeric[]) => protectionsOf(codes).map(({ code }) => code)
