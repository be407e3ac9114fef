import type { Id } from '@/config/request'
import type { Figure } from '../api'

declare module '@/config/request' {
  interface Api {
    'vip/home': { reply: MemberHome }
    'vip/giftPull': { reply: WonGift }
    'vip/vipGoodsData': { reply: GiftGoods[] }
    /** GET */
    'order/confirmVipGift': { send: { gift_log_id: Id }; reply: GiftClaim }
    'order/commitVipGift': {
      send: { order_key: string; address_id: Id; shop_list: { shop_id: Id | undefined; message: string }[] }
      reply: { sub_order_ids: Id[] }
    }
    /** Replies with the provider's order string. */
    'Vip/payVip': {
      send: {
        payment_type: 'wechat' | 'alipay'
        method: 'app'
        invitation_code: string
        vip_level: 1
        realname: string
      }
      reply: string
    }
    /** Null: there is no membership to refund. */
    'Vip/checkVipRefund': { reply: { vip_order_id: Id; vip_refund_info: RefundState | null } | null }
    'Vip/applyVipRefund': { send: ByVipOrder }
    'Vip/getVipRefundInfo': { send: ByVipOrder; reply: RefundState }
    'Vip/cancelVipRefund': { send: ByVipOrder }
  }
}

declare module '@/kit/pages' {
  interface PageInputs {
    'pages/template/member_center/openvip': {
      /** `status` 1: the user is a member already. */
      query: { price?: Figure; default_invitation_code?: Id; status?: 1 }
    }
    'pages/template/member_center/receive-award': { query: { gift_log_id: Id } }
    'pages/template/set/vipPower': { query: ByVipOrder }
  }
}

declare module '@/kit/events' {
  interface Events {
    /** The application for a membership's refund was withdrawn. */
    update_refund: undefined
  }
}

type ByVipOrder = { vip_order_id: Id }

export interface Right {
  image: string
  name: string
}

export interface MemberHome {
  head: { banner: string; image: string; name: string; intro: string }
  rights: Right[]
  rights_all: { name: string; children: (Right & { intro: string })[] }[]
  slogan: string
  /** Null for somebody who is no member. */
  vip_info: object | null
  /** In the order of the wheel. */
  gift_arr: { gift_id: Id; title: string; image: string }[]
  win_gift: WonGift | null
  win_conf: { win_bg_image: string; win_text_image: string }
  open_conf: { price: Figure; default_invitation_code: Id | null }
}

export interface WonGift {
  gift_id: Id
  gift_log_id: Id
  title: string
  image: string
  price: Figure
  /** 1: it may be claimed; 2: it has been. */
  status?: number
}

export interface GiftGoods {
  g_id: Id
  /** A path on the CDN. */
  gd_goods_img: string
  g_title: string
  g_price: Figure
}

export interface GiftClaim {
  order_key: string
  address: { id: Id; name: string; phone: string; address: string } | null
  order_list: {
    shop_id: Id
    shop_headimage: string
    shop_name: string
    goods_list: { goods_main_image: string; goods_name: string; price: Figure; buy_count: Figure }[]
  }[]
  total_amount: Figure
  discounts_amount: Figure
}

export interface RefundState {
  /** The third step is the completed refund. */
  vip_refund_info?: RefundStep[]
}
export interface RefundStep {
  /** The host's spelling. */
  titel: string
  /** In seconds; empty while the step isn't reached. */
  time?: Id
  is_ok: boolean
}
