import { uniqueBy } from '@/common/data/unique'
import { request, type Id } from '@/config/request'

/** Reads all pages of a room's shelf, which its viewers and the anchor see as one list. */
export async function readShelf(live_id: Id) {
  const first = await request('live_new/goodsIndex', { live_id })
  const pageCount = (first.code === 200 && first.data?.last_page) || 1
  const later = await Promise.all(
    Array.from({ length: pageCount - 1 }, (_, at) =>
      request('live_new/goodsIndex', { live_id, page: at + 2 }, { isReturn: 1 }),
    ),
  )
  const refusal = later.find(({ code }) => code !== 200)
  if (refusal || !later.length) return refusal ?? first
  const rows = [first, ...later].flatMap(({ data }) => data.data)
  return { ...first, data: { ...first.data, data: uniqueBy(rows, ({ goods }) => goods.goods_id) } }
}
