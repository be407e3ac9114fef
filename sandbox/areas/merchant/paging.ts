import type { CountedPage } from '@/areas/merchant/orders/api'
import { pageOf } from '../../core/handlers'

/** One page of the back office's lists. Only its own rows are converted. */
export function countedPage<From, Row>(all: From[], page: string, convert: (row: From) => Row): CountedPage<Row> {
  const found = pageOf(all, page)
  return { ...found, data: found.data.map(convert), pages_count: found.last_page }
}
