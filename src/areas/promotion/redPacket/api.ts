import type { Id, PageOf } from '@/config/request'
import type { Participant } from '../people'

declare module '@/config/request' {
  interface Api {
    /** Asking gives the user his first packet for these goods, once. */
    'goods_redbag_hl/goodsAmount': { send: { goods_id: Id; live_id?: Id }; reply: RedPacketOffer }
    'goods/redbagHlIndex': { send: { page: number; keyword: string }; reply: PageOf<ListedGoods> }
    'goods_redbag_hl/joinIndex': { send: { page: number }; reply: PageOf<JoinedGoods> }
    'goods_redbag_hl/home': { send: { goods_id: Id }; reply: RedPacketRecord }
    'goods_redbag_hl/withdrawCarouselIndex': { send: { goods_id: Id }; reply: Payout[] }
    'goods_redbag_hl/hasAmountIndex': { send: { goods_id: Id; page: number }; reply: PageOf<PacketLine> }
    'goods_redbag_hl/planAmountIndex': { send: { goods_id: Id; page: number }; reply: PageOf<PacketLine> }
    /** Moves `can_amount` into the energy balance. */
    'goods_redbag_hl/withdraw': { send: { goods_id: Id } }
  }
}

declare module '@/kit/pages' {
  interface PageInputs {
    'pages/hbhl/goodsList': {}
    /** The goods' id, and their title for the invitation. */
    'pages/hbhl/hbhl': { query: { id: Id; name?: string } }
  }
}

export interface PacketGoods {
  g_id: number
  g_name: string
  goods_details: { gd_main_figure: string } | null
}
export interface ListedGoods extends PacketGoods {
  g_price: string
  live_status: boolean
}
/** Goods whose packet the user has taken. */
export type JoinedGoods = PacketGoods & Pick<RedPacketRecord, 'can_amount' | 'diff_amount'>

/** The user's red packet for some goods. Amounts are strings in yuan. */
export interface RedPacketRecord {
  /** What was paid out today, to all users. */
  today_receive: string
  /** The threshold for a withdrawal. */
  withdraw_base: string
  withdraw_limit: string
  /** Collected, expected, missing up to the threshold, and withdrawable now. */
  has_amount: string
  plan_amount: string
  diff_amount: string
  can_amount: string
  withdraw_desc: string
  /** HTML. */
  activity_rule: string
}

export interface PacketLine {
  user: Participant | null
  intro: string
  amount: string
}
export interface Payout extends PacketLine {
  created_at: string
}

/** Amounts are strings in yuan. */
export interface RedPacketOffer {
  /** What the goods cost in the programme, whatever the SKU. */
  rhl_price: string
  /** 1: the user has just got his first packet, of `amount`. */
  is_first: 0 | 1
  amount: string
}
