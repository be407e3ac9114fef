/*
 * Types two lucky-bag requests by merging them into the shared `Api` interface, so that a
 * request's path decides what it sends and what its reply holds. The sale comes whole, the user's
 * purchases page by page.
 */
import type { Id, PageOf } from '@/config/request'
import type { Figure } from '../api'

declare module '@/config/request' {
  interface Api {
    'goods/fortunePackageGoods': { reply: LuckyBagSale }
    'user/userBuyPackageGoods': {
      send: { page: number }
      reply: {
        user_luck: { money_lucky: Figure; money_lucky_frozen: Figure }
        package_list: PageOf<{ type: GoodsType; opr_goods_id: Id }>
      }
    }
  }
}

/** 1: goods of the mall; anything else: a local shop's. */
export type GoodsType = number

export interface LuckyBagSale {
  banner: string
  goods_list: LuckyBagGoods[]
  /** The running sale period. Its times read like "2026-03-05 10:00:00". */
  underway: { starttime_text: string; endtime_text: string; description: string } | null
  /**
   * Null when no further period is announced; `underway` is null on its own account, so either may
   * be missing.
   */
  next_underway: { description: string } | null
}

export interface LuckyBagGoods {
  goods_id: Id
  type: GoodsType
  thumb: string
  title: string
  price: Figure
  sales: Figure
}
