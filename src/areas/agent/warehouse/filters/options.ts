import { computed, reactive } from 'vue'
import type { CurrentOptions } from '@/common/data/current'
import { useRecord } from '@/common/data/record'
import { request, type Id } from '@/config/request'
import type { GoodsOption } from '../api'

export const allOption = { id: '', title: '全部' } as const

/** The warehouse's goods, for its filters. */
export function useGoodsOptions(hid: Id, current?: CurrentOptions) {
  const record = useRecord(() => request('cloud_store/searchConf', { cloud_store_id: hid }), current)
  const options = computed<GoodsOption[]>(() => record.data?.goods_list ?? [])
  return reactive({ options, load: record.load, retry: record.retry })
}
