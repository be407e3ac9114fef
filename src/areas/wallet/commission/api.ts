import type { PageOf } from '@/config/request'

declare module '@/config/request' {
  interface Api {
    /** `stat`, by position: total income, total orders, this month's estimated income, this month's orders. */
    'share/stat': { reply: { wallet: { share: string }; stat: Figure[] } }
    'share/directRebate': { reply: PeriodFigures }
    'share/channelRebate': { reply: PeriodFigures }
    'share/inviteRegister': { reply: PeriodFigures }
    'share/directChannel': { reply: PeriodFigures }
    /** Moves the whole commission into the energy balance. */
    'share/withdraw': {}
    'share/shareLog': { send: { page: number }; reply: PageOf<CommissionRow> }
    /** `status`: 1 paid, 2 received, 3 settled, 4 expired. */
    'share/rebateOrderList': { send: { page: number; status: number }; reply: PageOf<CommissionOrder> }
  }
}

export interface Figure {
  title: string
  value: string | number
}
export type PeriodFigures = Record<'today' | 'yesterday' | 'sevenday' | 'thirtyday', Figure[]>

export interface CommissionRow {
  intro: string
  order_sn: string
  value: string
  created_at: string
}

export interface CommissionOrder {
  order_id: number
  order_goods: { goods: { g_long_title: string; goods_details: { gd_main_figure: string } } }[]
  shop: { shop_name: string }
  share_status_text: string
  order_amount: string
  share_total_amount: string
  /** Where the order came from. */
  share_source: string
  share_time_text: string
}
