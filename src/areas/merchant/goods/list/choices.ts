import type { GoodsStatus } from '../api'

export const changes = {
  up: { action: 'goods/up', question: '确定上架吗' },
  down: { action: 'goods/down', question: '确定下架吗' },
  delete: { action: 'goods/del', question: '确定删除吗' },
} as const
export type Change = keyof typeof changes

export interface Tab {
  status: GoodsStatus
  label: string
  /** A row's first button. Where it isn't the deletion, that is under "更多" and the batch bar has a second button. */
  button: { text: string; change: Change }
  isEditable: boolean
}

export const tabs: Tab[] = [
  { status: 4, label: '出售中', button: { text: '下架', change: 'down' }, isEditable: true },
  { status: 5, label: '草稿箱', button: { text: '删除草稿', change: 'delete' }, isEditable: true },
  { status: 1, label: '待审核', button: { text: '删除', change: 'delete' }, isEditable: false },
  { status: 2, label: '待上架', button: { text: '上架', change: 'up' }, isEditable: true },
  { status: 3, label: '审核驳回', button: { text: '删除', change: 'delete' }, isEditable: true },
  { status: 0, label: '删除', button: { text: '删除', change: 'delete' }, isEditable: true },
]

export const orderTime = [
  { title: '最新创建时间', order: 'g_create_time,desc' },
  { title: '最新上架时间', order: 'edit_at,desc' },
  { title: '销量从高到低', order: 'g_sales,desc' },
  { title: '销量从低到高', order: 'g_sales,asc' },
  { title: '价格从高到低', order: 'g_price,desc' },
  { title: '价格从低到高', order: 'g_price,asc' },
  { title: '库存从高到低', order: 'total_stock,desc' },
  { title: '库存从低到高', order: 'total_stock,asc' },
]

export const noBounds = { priceMin: '', priceMax: '', saleMin: '', saleMax: '' }
export type Bounds = typeof noBounds

export function checkBounds({ priceMin, priceMax, saleMin, saleMax }: Bounds) {
  const exceeds = (lowest: string, highest: string) => !!lowest && !!highest && Number(lowest) > Number(highest)
  if ([priceMin, priceMax, saleMin, saleMax].some(bound => Number.isNaN(Number(bound)))) return '请输入正确的数字'
  if (Number(priceMin) < 0) return '最低价不能小于0'
  if (exceeds(priceMin, priceMax)) return '最低价不能大于最高价'
  if (Number(saleMin) < 0) return '最低销量不能小于0'
  if (exceeds(saleMin, saleMax)) return '最低销量不能大于最高销量'
  return undefined
}
