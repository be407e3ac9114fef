import type { WarehouseOrder } from '../api'

export const orderTabs = [
  { title: '全部', status: '' },
  { title: '待发货', status: 1 },
  { title: '待收货', status: 2 },
] as const

export const isWaiting = ({ status }: WarehouseOrder) => status === 1
export const isShipped = ({ status }: WarehouseOrder) => [2, 3, 4].includes(status)
