/*
 * Opens lucky-bag goods on the page that fits their type, and shortens a sale period's time for
 * display.
 */
import { openGoods } from '@/common/navigation/targets'
import type { Id } from '@/config/request'
import type { GoodsType } from './api'

export const openBagGoods = (type: GoodsType, id: Id) => openGoods(type === 1 ? 'mall' : 'service', id)

/** "2026-3-5 10:00:00" → "03:05" */
export function monthAndDay(dateTime: string) {
  // "2026-3-5 10:00:00" splits into 2026, 3, 5 and the time; padding gives "03:05". An empty text
  // gives "00:00".
  const [, month = '', day = ''] = dateTime.split(/[-\s:/]/)
  return `${month.padStart(2, '0')}:${day.padStart(2, '0')}`
}
