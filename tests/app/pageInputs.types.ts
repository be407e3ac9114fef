// Checked by the compiler only: each marked line must stay an error.
import { openForResult, openPage, usePage } from '@/kit/pages'
import type { Route } from '@/routes'

export async function pageInputsAreChecked(anyRoute: Route) {
  await openPage(anyRoute, { anything: 1 })
  // @ts-expect-error misspelt field
  await openPage('pages/order/pay_details', { order_id: 1, tabel: 'order_info' })
  // @ts-expect-error the query has a required field
  await openForResult('pages/order/pay_details')
  // @ts-expect-error the page declares no inputs
  await openPage('pages/tabBar/collect', { id: 1 })
  // @ts-expect-error wrong data
  await usePage().replace('pages/template/set/unbound', {}, { code: 1 })
  // @ts-expect-error misspelt field
  return usePage<'pages/order/pay_details'>().query.orderid
}
