import type { Receiver } from '@/areas/agent/applications/api'
import type { OrderLine } from '../../order/lines'

/** A shop's application to stock goods. Whether it is paid follows from its order. Amounts are in cents. */
export interface ApplicationRecord {
  id: number
  user: number
  shop: { name: string; phone: string; address: string; longitude: string; latitude: string }
  /** Paths on the CDN, or full addresses. */
  licences: string[]
  attachments: string[]
  line: OrderLine
  total: number
  refund: number
  isInBeans: boolean
  billTo: Receiver
  goodsTo: Receiver
  /** 0: in review; 1: approved; 2: refused. */
  status: 0 | 1 | 2
  reason: string
  filedAt: number
  decidedAt?: number
  order?: number
  /** The tracking number of the accompanying bill. */
  billNumber?: string
}
