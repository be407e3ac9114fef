import { computed, ref, watch } from 'vue'
import { useRecord } from '@/common/data/record'
import { chatWithShop } from '@/common/navigation/targets'
import { request } from '@/config/request'
import { requireLogin } from '@/config/session'
import { onPullDown } from '@/kit/pages'
import type { ShopGoodsRequest, ShopInfo, ShopRecord } from './api'

export interface Shop extends ShopRecord {
  /** The host knew the user when it answered. */
  isLoggedIn: boolean
}

/** `data` is undefined where the reply holds no shop, whatever its code. */
export async function readShop(shop_id: string) {
  const { msg, data, is_login } = await request('shop/shopIndex', { shop_id }, { isReturn: 1 })
  const shop: Shop | undefined = data?.shop_info ? { ...data, isLoggedIn: !!is_login } : undefined
  return { code: shop ? 200 : 0, msg, data: shop }
}

/** The record of the shop home. */
export function useShop(id: string) {
  const followed = ref(false)
  // A follow that is made while the record is on its way is newer than that record.
  let hasToggled = false
  watch(followed, () => (hasToggled = true), { flush: 'sync' })
  const shop = useRecord(
    () => {
      hasToggled = false
      return readShop(id)
    },
    { silent: true },
  )
  onPullDown(shop.load)

  const shopInfo = computed(() => shop.data?.shop_info)
  watch(shopInfo, info => hasToggled || (followed.value = !!info?.focus))
  return { shop, shopInfo, followed }
}

export const readShopGoods = (fields: ShopGoodsRequest, page: number) =>
  request('shop/shopGoodsList', fields, { query: { page } })

export async function chatWithOwner({ isLoggedIn, shop_info }: Shop) {
  if (await requireLogin(isLoggedIn)) await chatWithShop(shop_info.shop_user_id)
}

/**
 * The shop's own backgrounds. They are text from outside, so bind them only as the value of `background`.
 * The header's counts only with its final ";".
 */
export function themeOf(theme: ShopInfo['shop_theme'] | undefined) {
  const [up, down] = [theme?.up ?? '', theme?.down ?? '']
  return {
    header: up.endsWith(';') ? up.slice(0, -1) : undefined,
    hotSales: down.replace(/;\s*$/, '') || undefined,
  }
}
