import type { Id } from '@/config/request'
import type { Figure } from '../api'

declare module '@/config/request' {
  interface Api {
    'lottery/info': { reply: LuckyWheel }
    /** `log_id` is the new row of `win_list`. */
    'lottery/click': { send: { lottery_id: Id }; reply: { gift_id: Id; log_id: Id } }
    'lottery/receive': { send: { log_id: Id } & Delivery }
  }
}

export interface LuckyWheel {
  /** `intro`: the rules, as HTML. */
  lottery: { id: Id; intro: string }
  /** In the order of the wheel. */
  gift_list: { id: Id; prize_name: string; prize_image: string }[]
  remain_count: number
  win_list: WonPrize[]
  barrage_list: string[]
}

export type Delivery = Record<'receive_name' | 'receive_phone' | 'receive_address', string>

/** Its delivery is empty until the user has given one. */
export interface WonPrize extends Record<keyof Delivery, string | null> {
  id: Id
  prize_image: string
  prize_name: string
  prize_price: Figure
}
