import type { Id } from '@/config/request'
import { openPage, topPage } from '@/kit/pages'
import { TXIM } from '../tim'

/** Type 1 is an online shop; any other is a local shop. */
export const openShop = (type: unknown, id: Id) =>
  openPage(Number(type) === 1 ? 'pages/template/shop/shop' : 'pages/around/index', { id })

const goodsPages = {
  daili: 'pages/cbean/goodsDetails',
  integral: 'pages/integral/goodsDetails',
  /** A local shop's service. */
  service: 'pages/around/goodsInfo',
} as const
/** Opens the goods page for an order's `source`. Sources without a page of their own use the mall's. */
export const openGoods = (kind: keyof typeof goodsPages | (string & {}), id: Id) =>
  openPage(
    Object.hasOwn(goodsPages, kind)
      ? goodsPages[kind as keyof typeof goodsPages]
      : 'pages/template/goodsDetails/goodsDetails',
    { id },
  )

/** Opens a chat with a shop's owner, by user id. Require the login first. Does nothing if the user leaves meanwhile. */
export async function chatWithShop(userId: Id) {
  const opener = topPage.value
  const username = await TXIM.genAccount(userId)
  if (username && topPage.value === opener) await openPage('pages/chat/chat/chat', { username })
}
