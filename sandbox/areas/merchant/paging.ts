import type { CountedPage } from '@/areas/merchant/api'
import { pageOf } from '../../core/handlers'

/** One page of the back office's lists, which name no last page, only a total. Only its own rows are converted. */
export function countedPage<From, Row>(all: From[], page: string, convert: (row: From) => Row): CountedPage<Row> {
  const { last_page, ...found } = pageOf(all, page)
  return { ...found, data: found.data.map(convert), pages_count: last_page }
}
