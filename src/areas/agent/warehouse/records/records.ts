import { ref } from 'vue'
import { useFilter } from '@/common/data/filter'
import { usePagedList, type ListReply } from '@/common/data/list'
import type { Id } from '@/config/request'
import type { RecordQuery } from '../api'
import { useGoodsOptions } from '../filters/options'

export const noFilter = { goods: [] as Id[], ways: [] as Id[], start_at: '', end_at: '' }
type Total = { goods_count: number }

/** The records of what came into a warehouse or went out of it, with their search and filter. */
export function useStockRecords<Row>(
  hid: Id,
  ask: (query: RecordQuery, ways: string) => Promise<ListReply<Row, Total>>,
) {
  const keyword = ref('')
  const filter = useFilter(noFilter)
  const list = usePagedList<Row, Total>(
    (page, word) => {
      const { goods, ways, ...times } = filter.applied
      return ask({ page, cloud_store_id: hid, csg_id: goods.join(), ...times, keyword: word }, ways.join())
    },
    { of: () => filter.applied, word: keyword },
  )
  const goods = useGoodsOptions(hid)
  return { keyword, filter, list, goods }
}

export type StockRecords<Row> = ReturnType<typeof useStockRecords<Row>>
