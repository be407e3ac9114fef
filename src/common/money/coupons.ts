import { formatDateTime } from '../imTools'
import type { Coupon } from './api'

export function couponWorth({ type, type_value }: { type: number; type_value: number }) {
  if (type === 0) return `￥${type_value}`
  if (type === 1) return `${type_value / 10}折`
  return type === 2 ? '全额' : ''
}
export const validUntil = ({ end_at }: Coupon) => `有效期至 ${formatDateTime(end_at, 'Y-m-d')}`
