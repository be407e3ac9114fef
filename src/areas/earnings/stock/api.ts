import type { Id, PageOf } from '@/config/request'
import type { Figure, GoodsOption, PeriodFields } from '../api'

/** An empty `goods_id` means all goods. */
export type StockFilter = PeriodFields & { goods_id: Id }
export type Direction = 'in' | 'out'

declare module '@/config/request' {
  interface Api {
    'goods_stock_stat/home': { send: StockFilter; reply: StockSummary }
    /** `type`: the kinds' codes, joined by ",". */
    'goods_stock_stat/export': { send: StockFilter & { type: string }; reply: { file_url: string } }
    'goods_stock_stat/log': { send: StockFilter & { page: number; type: Id }; reply: PageOf<Movement> }
  }
}

declare module '@/kit/pages' {
  interface PageInputs {
    'pages/template/statistics/goods/stockDetail': {
      query: { type: Id; source: Direction; gid: Id; dtype: string; dval: string }
    }
  }
}

export interface StockSummary {
  goods_list: GoodsOption[]
  remain_stock: Figure
  /** Against a year earlier, signed. */
  diff_stock: Figure
  no_deliver_count: Figure
  /** In the warehouse. */
  real_remain_stock: Figure
  total_in_count: Figure
  total_out_count: Figure
  in_stat: MovementKind[]
  out_stat: MovementKind[]
  in_types: Id[]
  out_types: Id[]
}

export interface MovementKind {
  type: Id
  title: string
  /** Pieces. */
  count: number
  percent: Figure
  /** The number of movements. */
  time: Figure
  diff_count: Figure
}

export interface Movement {
  intro: string
  value: Figure
  created_at: string
  attribute: { name: string; val: Figure }[] | null
}
