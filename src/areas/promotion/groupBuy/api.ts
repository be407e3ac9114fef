type Id = string | number

declare module '@/config/request' {
  interface Api {
    'goods_pin/pinShow': { send: { pin_init_id: Id | undefined }; reply: GroupRecord }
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

/** What the goods page hands to the page that confirms joining: the goods, their shop and the group's id. */
export interface GroupPurchase {
  gname: string
  gprice: string
  gimg: string
  sname: string
  simg: string
  pid: Id
}
