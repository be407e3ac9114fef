import type { Route } from '@/routes'
import type { Figure } from '../../api'

export const totals = [
  { field: 'total_count', label: '累计入库', route: 'pages/house/buyList' },
  { field: 'stock_count', label: '仓库库存', route: 'pages/house/houseList' },
  { field: 'sales_count', label: '累计出库', route: 'pages/house/outList' },
] as const satisfies { field: string; label: string; route: Route }[]

/** In rpx. A longer total is drawn smaller, so that it fits its third of the card. */
export function totalFontSize(total: Figure = '') {
  const { length } = String(total)
  if (length < 6) return 48
  if (length < 9) return 36
  return length < 11 ? 30 : 22
}
