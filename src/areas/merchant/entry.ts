import { useOpening } from '@/common/data/submit'
import { accepted, request } from '@/config/request'
import { loading } from '@/kit/dialogs'
import { openPage, topPage } from '@/kit/pages'

/**
 * Opens the user's shop, their list of shops, or the page for creating a first one. Does nothing if the user leaves
 * meanwhile.
 */
export const { submit: openBackOffice } = useOpening(async () => {
  const opener = topPage.value
  const route = await findRoute().finally(loading())
  if (topPage.value === opener) await openPage(route)
})

async function findRoute() {
  const home = await accepted(request('shop/home', {}, { isBusiness: 1 }))
  // The host sends an empty object as an empty array.
  if (Object.keys(home?.home_info ?? {}).length) return 'pages/business/shop/index'
  const shops = await accepted(request('shop/index', {}, { isBusiness: 1 }))
  const hasShop = shops?.online_list?.length || shops?.offline_list?.length
  return hasShop ? 'pages/business/shop/shops' : 'pages/business/creatShop/index'
}
