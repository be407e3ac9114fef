import type { Id, PageOf } from '@/config/request'
import type { Participant } from '../people'

declare module '@/config/request' {
  interface Api {
    'vip_card/home': { reply: CardHome }
    'miniwechat/getFreeGoodsList': { send: { f_type: 1 }; reply: { data: FreeGoods[] } }
    'vip_card/awardIndex': { send: { page: number }; reply: PageOf<CardReward> }
    'vip_card/stat': { reply: { award_amount: string; fans_count: number; share_count: number } }
    'vip_card/log': { send: { page: number }; reply: PageOf<CardMovement> }
    'vip_card/fansIndex': { send: { page: number }; reply: PageOf<CardLink> }
    'vip_card/shareIndex': { send: { page: number }; reply: PageOf<CardLink> }
    'chat_user/searchaddfriends': { send: { mobile: string }; reply: Receiver }
    'vip_card/transfer': { send: { receive_id: Id; count: string; pay_password: string } }
    /** Exchanges a WeChat login code for the user's id in the mini program. */
    'user/miniProgram': { send: { code: string; appid: string }; reply: { openid: string } }
    'vip_card/recharge': {
      send: { pay_type: 'wechat'; count: string; pay_amount: string; pay_source: 'miniapp'; openid: string }
      /** JSON with `timeStamp`, `nonceStr`, `package`, `signType` and `paySign`. */
      reply: string
    }
  }
}

declare module '@/kit/pages' {
  interface PageInputs {
    'pages/free/vipCard': {}
    'pages/free/sendUser': {}
    /** The receiver, and the number that he was found by. */
    'pages/free/send': { query: { userid: Id; phone: string } }
    /** One card's price in yuan, and how many to offer. */
    'pages/free/buy': { query: { price?: string; num?: number } }
    'pages/free/record': {}
    'pages/free/statistics': {}
    'pages/free/fans': {}
    'pages/free/daili': {}
  }
}

export interface CardHome {
  /** `price` is one card's, in yuan. */
  vip_card_info: { name: string; price: string }
  /** How many cards the user holds. */
  vip_card_count: number
  is_buy_vip_card: 0 | 1
}

export interface FreeGoods {
  thumb: string
  g_name: string
  g_price: string
  /** How many users have claimed them. */
  f_num: number
}

export interface CardMovement {
  title: string
  created_at: string
  value: string
}
export interface CardReward extends CardMovement {
  /** What was credited: "cheng_dou" for beans, "money_balance" for the energy balance. */
  money_field: string
  award_tag: string
}

/** A user who came through a share, and since when. */
export interface CardLink {
  user: Participant | null
  bind_at: string
}

export interface Receiver extends Participant {
  id: number
}
