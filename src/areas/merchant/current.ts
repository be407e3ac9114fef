import { computed, shallowRef } from 'vue'
import { request } from '@/config/request'
import { listen } from '@/kit/events'
import { isText, isTextOrNumber } from '@/kit/shape'
import { storage } from '@/kit/storage'
import type { ShopHome, ShopId } from './api'
import { kindOf, type ShopKind } from './kinds'

declare module '@/kit/storage' {
  interface Stored {
    shopId: string
    shopType: string
    shopStatus: string
    shopImg: string
  }
}

export interface CurrentShop {
  id: string
  kind: ShopKind
  /** The host's status of the shop; 3: open for business. Unknown until the home has been read. */
  status?: number
  image: string
}

function readStored(): CurrentShop | undefined {
  const [id, type, status] = (['shopId', 'shopType', 'shopStatus'] as const).map(key =>
    storage.get(key, isTextOrNumber),
  )
  if (!id || !type) return undefined
  const image = storage.get('shopImg', isText) ?? ''
  return { id: String(id), kind: kindOf(type), status: status ? Number(status) : undefined, image }
}

const chosen = shallowRef(readStored())

/**
 * The shop that the merchant works in. This module is its only owner. It stays after an expired login, so that what the
 * merchant goes on with then is for the same shop.
 */
export const currentShop = computed(() => chosen.value)

export function chooseShop({ id, ...shop }: Omit<CurrentShop, 'id'> & { id: ShopId }) {
  chosen.value = { id: String(id), ...shop }
  storage.set('shopId', String(id))
  storage.set('shopType', String(shop.kind.type))
  storage.set('shopStatus', String(shop.status ?? ''))
  storage.set('shopImg', shop.image)
}

// A logout and another user's login clear the storage; an expired login doesn't.
listen('loggedOut', () => (chosen.value = readStored()))

/** Reads the current shop's home, or without one that of the shop which the host remembers, and keeps what it says. */
export async function readHome(): Promise<{ code: number; msg: string; data: ShopHome | undefined }> {
  const asked = currentShop.value?.id
  const { code, msg, data } = await request('shop/home', { shop_id: asked ?? '' }, { isBusiness: 1, isReturn: 1 })
  const { info, wallet, stat } = (code === 200 && data?.home_info) || {}
  const now = currentShop.value?.id
  // Another shop was chosen meanwhile: this reply must not bring the old one back.
  if (now && now !== asked && now !== String(info?.shop_id)) return readHome()
  if (!info) return { code, msg, data: undefined }
  chooseShop({ id: info.shop_id, kind: kindOf(info.shop_type), status: info.shop_status, image: info.dtl_headimage })
  return { code, msg, data: { info, wallet, stat } }
}

/**
 * Runs a request for the current shop. A page that was opened by its address may find none: then the home is read
 * first, and a failure of that is the reply.
 */
export async function withShop<Reply extends { code: number; msg: string }>(
  ask: (shop: CurrentShop) => Promise<Reply>,
): Promise<Reply> {
  if (currentShop.value) return ask(currentShop.value)
  const { code, msg } = await readHome()
  if (currentShop.value) return ask(currentShop.value)
  const refusal = code === 200 ? { code: 0, msg: '请先选择店铺' } : { code, msg }
  return { ...refusal, data: null } as Reply & { data: null }
}

/** Runs a request for this shop, such as the one that a page's address names, or else for the current one. */
export const withShopId = <Reply extends { code: number; msg: string }>(
  shopId: ShopId | undefined,
  ask: (shop_id: ShopId) => Promise<Reply>,
) => (shopId ? ask(shopId) : withShop(({ id }) => ask(id)))
