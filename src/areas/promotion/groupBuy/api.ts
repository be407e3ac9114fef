import type { Id, PageOf } from '@/config/request'
import type { Participant } from '../people'

declare module '@/config/request' {
  interface Api {
    'goods_pin/pinShow': { send: { pin_init_id: Id | undefined }; reply: GroupRecord }
    'goods_pin/home': { reply: { pin_title: string; award_list: string[] } }
    'goods_pin/pinIndex': { send: { page: number }; reply: PageOf<OpenGroup> }
    'goods_pin/goodsIndex': { send: { page: number }; reply: PageOf<GroupOffer & { id: number }> }
    'goods_pin/myIndex': { send: { page: number }; reply: PageOf<OwnGroup> }
    'goods_pin/recordIndex': { send: { page: number }; reply: PageOf<GroupOutcome> }
    'goods_pin/joinIndex': {
      send: { pin_init_id: Id; page: number }
      reply: PageOf<GroupMember> & { ext?: GroupProgress }
      more: { ext?: GroupProgress }
    }
    /** `is_init`: the user already had an open group of this offer, which is the one named. */
    'goods_pin/pinStart': { send: { pin_id: Id }; reply: { pin_init_id: number; is_init: boolean } }
    'goods_pin/pinJoin': {
      send: {
        pay_type: string
        pin_init_id: Id
        address_id: Id
        pay_source: 'app'
        message: string
        pay_password: string
      }
      /** The provider's order string, for WeChat Pay and Alipay. */
      reply: string | null
    }
  }
}

declare module '@/kit/pages' {
  interface PageInputs {
    'pages/ypjz/ypjz': { query: { source?: 'pay' } }
    /** Reads `ypjzGoodsInfo`. */
    'pages/ypjz/confirmation_of_order': {}
  }
}

declare module '@/kit/storage' {
  interface Stored {
    ypjzGoodsInfo: GroupPurchase
  }
}

/** One group of buyers. Amounts are texts in yuan. */
export interface GroupRecord {
  pin_price: string
  need_person: number
  redbag_award: string
  /** Its end as a Unix time in seconds; 0: it has none. The host spells it so. */
  exprie_ts: number
  is_join: boolean
}

export interface GroupGoods {
  g_id: number
  g_name: string
  gd_main_figure: string
}

/** Goods that are set up for group buying. */
export interface GroupOffer {
  goods: GroupGoods
  need_person: number
  redbag_award: string
  pin_price: string
}

interface StartedGroup extends GroupOffer {
  /** The organiser. */
  user: { nickname: string } | null
  /** How many members are still missing. */
  diff_person: number
}
export interface OpenGroup extends StartedGroup {
  id: number
  is_join: boolean
}
export interface OwnGroup extends StartedGroup {
  pin_init_id: number
  is_join: boolean
  is_initiator: boolean
}
export interface GroupOutcome extends StartedGroup {
  /** The offer. */
  pin_id: number
  is_initiator: boolean
  /** 1: won the goods; 2: got cash, of `result_text` yuan; 3: the group failed. */
  status: number
  status_at: string
  result_text: string
}

export interface GroupMember {
  user: Participant | null
  created_at: string
}
export type GroupProgress = Pick<GroupRecord, 'exprie_ts'> & { diff_person: number }

/** What the goods page hands to the page that confirms joining: the goods, their shop and the group's id. */
export interface GroupPurchase {
  gname: string
  gprice: string
  gimg: string
  sname: string
  simg: string
  pid: Id
}
