import type { Id, PageOf } from '@/config/request'
import type { GroupMember, GroupOffer } from '../groupBuy/api'
import type { Participant } from '../people'
import type { PacketGoods } from '../redPacket/api'

type Paged<Row, Fields = unknown> = { send: { page: number } & Fields; reply: PageOf<Row> }

/* Amounts are strings in yuan. */

declare module '@/config/request' {
  interface Api {
    'goods_pin_stat/home': { reply: { income_amount: string } }
    'goods_pin_stat/initIndex': Paged<StartedGroupRow>
    'goods_pin_stat/recordIndex': Paged<JoinedGroupRow>
    'goods_pin_stat/awardIndex': Paged<{ memo: string; money: string; created_at: string }>
    'goods_pin_stat/joinIndex': {
      send: { page: number; pin_init_id: Id }
      reply: PageOf<MemberResult> & { ext?: GroupAwards }
      more: { ext?: GroupAwards }
    }
    'goods_redbag_hl_stat/anchorGoodsIndex': Paged<
      PacketGoods & { total_user_count: number; total_anchor_earn: string }
    >
    'goods_redbag_hl_stat/userGoodsIndex': Paged<PacketGoods & { total_user_count: number; withdraw_amount: string }>
    'goods_redbag_hl_stat/anchorUserIndex': Paged<PacketHolder, { goods_id: Id }>
    /** The host spells it so. `status` 0: expected; 1: credited. */
    'goods_redbag_hl_stat/userOrderndex': Paged<FriendOrder, { goods_id: Id; status: number }>
    'goods_redbag_hl_stat/userWithdrawIndex': Paged<
      { intro: string; created_at: string; amount: string },
      { goods_id: Id }
    >
  }
}

declare module '@/kit/pages' {
  interface PageInputs {
    'pages/ypjz/statistics': {}
    'pages/ypjz/incomeLog': {}
    /** A started group and its status. */
    'pages/ypjz/joinLog': { query: { pid: Id; status: number } }
    'pages/hbhl/statistics': {}
    /** These three take the goods' id. */
    'pages/hbhl/rewardLog': { query: { id: Id } }
    'pages/hbhl/playerOrder': { query: { id: Id } }
    'pages/hbhl/playerIncome': { query: { id: Id } }
  }
}

export interface StartedGroupRow extends GroupOffer {
  id: number
  /** 0: open; 1: full; 2: failed. */
  status: number
  status_text: string
  status_at: string
}

export interface JoinedGroupRow {
  goods: { g_name: string }
  /** The organiser. */
  user: { nickname: string } | null
  status_at: string
  result_text: string
}

export interface MemberResult extends GroupMember {
  label: string
  result_text: string
}
export interface GroupAwards {
  initiator_award: string
  daili_award: string
}

export interface PacketHolder {
  user: Participant | null
  /** What the user can withdraw, and has withdrawn. */
  amount: string
  withdraw_amount: string
  anchor_earn: string
}

export interface FriendOrder {
  user: Participant | null
  order_created_at: string
  goods_count: number
  goods_unit: string
  order_status_text: string
  earn_settle: string
}
