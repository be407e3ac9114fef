import { toCents } from '@/common/money'

/** "12345.60" → "1.23456万": shorter from 10,000 yuan on, but never rounded. */
export function shortPrice(price: string) {
  const cents = toCents(price)
  return cents < 1_000_000 ? price : `${cents / 1_000_000}万`
}
