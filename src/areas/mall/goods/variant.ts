import type { Purchase } from '@/areas/order/api'
import type { Id } from '@/config/request'
import type { Query } from '@/kit/pages'
import type { Goods, GoodsRecord, GoodsSku, GoodsSource } from './api'
import type { Stepper } from './count'

/** Where a purchase button leads: the checkout, the cart, or the partners' purchase application. */
export type BuyAction = 'buy' | 'cart' | 'apply'

/** A price as displayed, "¥68.00" or "680积分", with the member price beside it. */
export interface Price {
  sign?: '¥' | '￥'
  amount: Id
  unit?: '积分'
  member?: Id
}

/** The part of the goods that is shown before the host has answered. */
export type GoodsPreview = Pick<Goods, 'long_title' | 'multi_images'> & Partial<Goods>

/** A button at the foot of the page. With neither `action` nor `run` it is inactive. */
export interface FooterButton {
  text: string
  /** Opens the SKU sheet for this action. */
  action?: BuyAction
  /** Acts at once, provided that the goods have loaded. */
  run?: (record: GoodsRecord) => unknown
}

/** The SKU sheet of a variant, and where its buttons lead. */
export interface SheetVariant {
  price: (sku: GoodsSku) => Price
  labels: Partial<Record<BuyAction, string>>
  /** What the sheet offers when the row of the specifications opened it. */
  specActions: BuyAction[]
  /** Left out: the mall's. */
  stepper?: Stepper
  countError: (count: Id, stock: number) => string | undefined
  /** The steps at which the sheet stays open: adding to the cart, asking for a login or a region, and buying. */
  staysOpen: ('cart' | 'login' | 'region' | 'bought')[]
  /** The purchase fields besides the goods. `checkoutQuery` is the checkout page's query. */
  purchase: (query: Query) => Omit<Purchase, 'buy_type' | 'goods_arr'>
  checkoutQuery?: (query: Query) => Query
}

export interface ShareVariant {
  /** The `source` of the share code, and that of the card for chats and moments. */
  code: string
  card: string
  /** JSON that the share code carries besides the goods. */
  ext?: string
  method: 'GET' | 'POST'
  /** The first picture loses its processing suffix, and WeChat gets a smaller copy. */
  resizesPicture?: boolean
  /** Left out: there is no poster. With `renew` each tap draws a new one with a new code. */
  poster?: { renew: boolean }
}

/** One way of selling goods: all that sets its page apart. Its functions run while rendering and may read refs. */
export interface GoodsVariant {
  source: GoodsSource
  /** The query field that names the anchor whose live room led here. */
  anchor?: 'lid' | 'live_user_id'
  /** `source=scan_pay` in the query buys at once. */
  scanToPay?: boolean
  marks: ('share' | 'cart')[]
  /** Shows a ticker of recent sharers over the pictures. */
  rolls?: boolean
  favourite?: boolean
  /** The chat button contacts the shop's owner instead of customer service. */
  chat?: boolean
  /** The description keeps its spaces and line breaks. */
  preWrap?: boolean
  /** Builds the preview from the tapped list row. */
  preview?(row: object): GoodsPreview
  price: (goods: GoodsPreview) => Price
  couponUnit: '¥' | '积分'
  buttons: (query: Query) => FooterButton[]
  /** Left out: neither a SKU nor a quantity is chosen. */
  sheet?: SheetVariant
  /** Left out: the goods aren't shared. */
  share?: ShareVariant
}
