type Id = string | number

declare module '@/config/request' {
  interface Api {
    /** Asking gives the user his first packet for these goods, once. */
    'goods_redbag_hl/goodsAmount': { send: { goods_id: Id; live_id?: Id }; reply: RedPacketOffer }
  }
}

/** Amounts are strings in yuan. */
export interface RedPacketOffer {
  /** What the goods cost in the programme, whatever the SKU. */
  rhl_price: string
  /** 1: the user has just got his first packet, of `amount`. */
  is_first: 0 | 1
  amount: string
}
