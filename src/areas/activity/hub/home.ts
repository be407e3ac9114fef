import { useRecord } from '@/common/data/record'
import { request } from '@/config/request'
import { listOf, recordWith } from '@/kit/shape'

/** The hub's banners and categories. */
export const useHubHome = () =>
  useRecord(() => request('activity/home'), { once: 'perUser', shape: recordWith({ cate_list: listOf(recordWith()) }) })
