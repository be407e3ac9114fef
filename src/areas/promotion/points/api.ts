import type { PageOf } from '@/config/request'
import type { Figure } from '../api'

declare module '@/config/request' {
  interface Api {
    'integral_task/getIntegralTaskList': { reply: PointsTask[] }
    'user_money/integralIndex': { send: { page: number }; reply: PageOf<PointsChange> }
    /** Replies with the provider's order string. */
    'recharge/integralPayInfo': {
      send: { pay_type: 'wechat' | 'alipay'; pay_source: 'app'; rule: 1; pay_amount: string; amount: number }
      reply: string
    }
    'user_draw/drawAward': { reply: GridLottery }
    'user_draw/startDraw': { reply: GridPrize }
    'user_draw/getUserAwardLog': { send: { page_size: number; page: number }; reply: PageOf<GridWin> }
  }
}

declare module '@/kit/pages' {
  interface PageInputs {
    /** `num`: the points that are missing. */
    'pages/integral/recharge': { query: { num?: Figure } }
    'pages/integral/rechargeSuccess': { query: { beanNum: Figure } }
  }
}

export interface PointsTask {
  title: string
  integral: Figure
  is_ok: boolean
  app_page_path: string
}

export interface PointsChange {
  memo: string
  created_at: string
  money: Figure
}

export interface GridLottery {
  rule_description: string[]
  money_integral: Figure
  /** Clockwise from the top left. A prize's index or key here is the `key` that a draw names. */
  draw_award_config: GridAward[] | Record<string, GridAward>
}
export interface GridAward {
  img: string
  award_title: string
}
export interface GridPrize {
  key: Figure
  award_title: string
  /** The balance after the draw. */
  money_integral: Figure
}
export interface GridWin {
  award_title: string
  /** In seconds. */
  createtime: number
}
