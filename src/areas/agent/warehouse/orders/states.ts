import type { WarehouseOrder } from '../api'

export const orderTabs = { 全部: '', 待发货: 1, 待收货: 2 } as const

export const isWaiting = ({ status }: WarehouseOrder) => status === 1
export const isShipped = ({ status }: WarehouseOrder) => [2, 3, 4].includes(status)
