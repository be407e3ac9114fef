import { openPage } from '@/kit/pages'
import { TXIM } from '../tim'

type Id = string | number

/** Shops of type 1 sell online; all others are places to go to. */
export const openShop = (type: unknown, id: Id) =>
  openPage(Number(type) === 1 ? 'pages/template/shop/shop' : 'pages/around/index', { id })

const goodsPages = {
  daili: 'pages/cbean/goodsDetails',
  integral: 'pages/integral/goodsDetails',
  /** What a local shop offers. */
  service: 'pages/around/goodsInfo',
} as const
/** The goods of an order lie where its `source` says; any kind without a page of its own is in the mall. */
export const openGoods = (kind: keyof typeof goodsPages | (string & {}), id: Id) =>
  openPage(
    Object.hasOwn(goodsPages, kind)
      ? goodsPages[kind as keyof typeof goodsPages]
      : 'pages/template/goodsDetails/goodsDetails',
    { id },
  )

/** With the owner of a shop, by his user id. Ask for the login first. */
export async function chatWithShop(userId: Id) {
  const username = await TXIM.genAccount(userId)
  if (username) await openPage('pages/chat/chat/chat', { username })
}
