export interface Item {
  type: string
  name: string
  suffix?: string
  /** In cents. */
  fee: number
  /** `count` pieces enter the partner's warehouse; `shipped` of them go on to the receiver. */
  goods?: { word: string; count: number; shipped: number }
}

export const items = {
  honey: {
    type: 'goods',
    name: '云仓合伙人',
    suffix: '含土蜂蜜 2 箱',
    fee: 398_000,
    goods: { word: '山野土蜂蜜 12瓶', count: 2, shipped: 1 },
  },
  rice: {
    type: 'goods',
    name: '社区合伙人',
    suffix: '含沙溪软米 12 袋',
    fee: 198_000,
    goods: { word: '沙溪软米 5kg', count: 12, shipped: 12 },
  },
  training: { type: 'three_training', name: '创业三大训', fee: 680_000 },
  city: { type: 'service', name: '城市服务商', suffix: '一年期', fee: 1_980_000 },
} satisfies Record<string, Item>

export type ItemKey = keyof typeof items
export const isItemKey = (key: string): key is ItemKey => Object.hasOwn(items, key)

/** What a "three_training" item brings a voucher for. Prices are in cents. */
export const trainings = [
  { key: 'salon', name: '创业启航沙龙', price: 98_000 },
  { key: 'camp', name: '门店经营实战营', price: 298_000 },
  { key: 'summit', name: '合伙人领导力峰会', price: 284_000 },
]
