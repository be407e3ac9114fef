import type { Article } from './articles'

export interface Warehouse {
  id: number
  owner: number
}

/** One article in one warehouse. Its id is the `csg_id` of the requests. */
export interface Item extends Article {
  id: number
  warehouse: number
}

export interface Addressee {
  name: string
  phone: string
  address: string
  message: string
}

export interface ShipmentState {
  status: 'pending' | 'shipped' | 'cancelling' | 'cancelled'
  to: Addressee
  /** The courier's name, or "自提". */
  courier?: string
  trackingNumber?: string
}

/** Pieces that entered or left a warehouse. A "return" brings a cancelled shipment back. */
export interface Movement {
  id: number
  kind: 'purchase' | 'giftIn' | 'giftOut' | 'shipment' | 'return'
  item: number
  count: number
  at: number
  /** Of a purchase. */
  orderNumber?: string
  /** Of a gift: the user at its other end. */
  other?: number
  shipment?: ShipmentState
}
