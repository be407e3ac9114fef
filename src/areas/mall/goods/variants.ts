import type { Purchase } from '@/areas/order/api'
import type { Query } from '@/kit/pages'
import type { MallGoods } from '../api'
import type { Goods, GoodsSku, GoodsSource } from './api'
import { mallCountError } from './count'

type Id = string | number

/** What a tap on a buying button leads to: the checkout, the cart, or the form of those who buy to sell. */
export type BuyAction = 'buy' | 'cart' | 'apply'

/** An amount as it is drawn: "¥68.00" or "680积分", and beside it what members pay. */
export interface Price {
  sign?: '¥' | '￥'
  amount: Id
  unit?: '积分'
  member?: Id
}

/** What a page shows of goods before the host has answered. */
export type GoodsPreview = Pick<Goods, 'long_title' | 'multi_images'> & Partial<Goods>

/** One way of selling goods: all that sets its page apart from the others'. */
export interface GoodsVariant {
  source: GoodsSource
  /** The address names the anchor whose live room led here under this name. */
  anchor?: 'lid' | 'live_user_id'
  marks: ('share' | 'cart')[]
  /** Who shared the goods lately rolls over the pictures. */
  rolls?: boolean
  favourite?: boolean
  /** Questions go to the shop's owner, or else to the customer service. */
  chat?: boolean
  /** The description keeps its spaces and line breaks. */
  preWrap?: boolean
  /** Reads the row of the list that was tapped. */
  preview: (row: any) => GoodsPreview
  price: (goods: GoodsPreview) => Price
  skuPrice: (sku: GoodsSku) => Price
  couponUnit: '¥' | '积分'
  /** The buttons at the page's foot, each of which opens the sheet; there they are called as `actions` says. */
  buttons: (query: Query) => Partial<Record<BuyAction, string>>
  actions: Partial<Record<BuyAction, string>>
  /** What can be done in the sheet when the row of the specifications opened it. */
  specActions: BuyAction[]
  countError: (count: Id, stock: number) => string | undefined
  /** The sheet stays open as the goods go into the cart, when a login or a region is missing, and after a purchase. */
  sheetStays: ('cart' | 'login' | 'region' | 'bought')[]
  /** What the checkout is told besides the goods, and what its address carries. */
  purchase: (query: Query) => Omit<Purchase, 'buy_type' | 'goods_arr'>
  checkoutQuery?: (query: Query) => Query
  /** Names the goods in share codes and on cards. Left out: they aren't shared. */
  share?: { code: string; card: string; poster?: boolean }
}

export const mall: GoodsVariant = {
  source: 'mall',
  anchor: 'lid',
  marks: ['share', 'cart'],
  rolls: true,
  favourite: true,
  chat: true,
  preWrap: true,
  preview: ({ thumb, title, price, no_price }: MallGoods) => ({
    multi_images: [thumb],
    long_title: title,
    price,
    no_price,
  }),
  price: ({ no_price = '', price }) => ({ sign: '¥', amount: no_price, member: price }),
  skuPrice: ({ no_sku_price, sku_price }) => ({ sign: '￥', amount: no_sku_price, member: sku_price }),
  couponUnit: '¥',
  buttons: ({ source }) =>
    source === 'houseIn'
      ? { buy: '进货' }
      : source === 'bill'
        ? { apply: '立即申购' }
        : { cart: '加入购物车', buy: '立即购买' },
  actions: { cart: '加入购物车', buy: '立即购买', apply: '立即申购' },
  specActions: ['buy'],
  countError: mallCountError,
  sheetStays: [],
  purchase: ({ source, hid = '' }) => ({
    source: source === 'houseIn' ? 'cloud_store_in' : 'mall',
    cloud_store_id: hid,
  }),
  checkoutQuery: ({ hid = '' }) => ({ hid }),
  share: { code: 'mall_goods', card: 'mall', poster: true },
}
