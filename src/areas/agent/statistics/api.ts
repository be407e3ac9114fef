import type { Id } from '@/config/request'
import type { Figure } from '../api'
import type { Tutor } from '../community/api'

declare module '@/config/request' {
  interface Api {
    'share_stat/userHome': { send: { user_id: Id }; reply: { user: MemberProfile } }
    'share_stat/userSgAmountStat': {
      send: BlockQuery
      reply: { total_sg_amount: Figure; goods_list: (BlockGoods & { sg_amount: Figure })[] }
    }
    'share_stat/userSgPfmStat': {
      send: BlockQuery
      reply: { total_sg_pfm: Figure; goods_list: (BlockGoods & { sg_pfm: Figure })[] }
    }
    'share_stat/userSgCountStat': {
      send: BlockQuery
      reply: { total_sg_count: Figure; add_total_sg_count: Figure; level_list: LevelCount[] }
    }
    'share_stat/pfmStatIndex': {
      /** `time_value` is "2024", "2024-5", or empty for all time. */
      send: { user_id: Id; time_type: '' | 'month' | 'year'; time_value: string; keyword: string }
      reply: GoodsPerformance[] | { data: GoodsPerformance[] }
    }
    'share_stat/userSgPfmChart': { send: ChartQuery; reply: { goods_list: ChartGoods[] } }
    'share_stat/userSgAmountChart': { send: ChartQuery; reply: { goods_list: ChartGoods[] } }
  }
}
declare module '@/kit/pages' {
  interface PageInputs {
    'pages/cbean/cbeanNew/member': { query: { id: Id } }
    'pages/cbean/cbeanNew/memberNew': { query: { id: Id } }
    'pages/cbean/cbeanNew/achievement': { query: { uid: Id } }
    'pages/cbean/cbeanNew/money': { query: { uid: Id } }
  }
}

export interface MemberProfile extends Omit<Tutor, 'id'> {
  /** The time of registration. */
  reg_at: string
}

export type TimeType = 'day' | 'month'
export interface BlockPeriod {
  time_type: TimeType
  /** "2024-05-01" or "2024-05". */
  time_value: string
}
export interface BlockQuery extends BlockPeriod {
  user_id: Id
}

export interface BlockGoods {
  goods_thumb: string
  goods_name: string
}
interface LevelCount {
  name: string
  sg_count: Figure
  add_sg_count: Figure
}

/** Amounts are in beans. The `one_` figures are those of the member's community. */
export interface GoodsPerformance {
  goods_name: string
  total_pfm_count: Figure
  total_pfm_amount: Figure
  one_pfm_count: Figure
  one_pfm_amount: Figure
}

export type DayCount = 7 | 30 | 90
export interface ChartQuery {
  user_id: Id
  /** Left out: all goods. */
  goods_id?: Id
  time_value: DayCount
}
export interface ChartGoods {
  goods_id: Id
  goods_name: string
  /** Each day has the value that its action is about. */
  date_list: { title: string; sg_pfm?: Figure; sg_amount?: Figure }[]
}
