import { useOpening } from '@/common/data/submit'
import { request } from '@/config/request'
import { loading, toast } from '@/kit/dialogs'
import { openPage, topPage } from '@/kit/pages'

/**
 * Opens the user's shop, their list of shops, or the page for creating a first one. Does nothing if the user leaves
 * meanwhile.
 */
export const { submit: openBackOffice } = useOpening(async () => {
  const opener = topPage.value
  const route = await findRoute().finally(loading())
  if (route && topPage.value === opener) await openPage(route)
})

async function findRoute() {
  const home = await request('shop/home', {}, { isBusiness: 1 })
  if (home.code !== 200) return toast(home.msg)
  // The host sends an empty object as an empty array.
  if (Object.keys(home.data?.home_info ?? {}).length) return 'pages/business/shop/index'
  const shops = await request('shop/index', {}, { isBusiness: 1 })
  if (shops.code !== 200) return toast(shops.msg)
  const hasShop = shops.data?.online_list?.length || shops.data?.offline_list?.length
  return hasShop ? 'pages/business/shop/shops' : 'pages/business/creatShop/index'
}
