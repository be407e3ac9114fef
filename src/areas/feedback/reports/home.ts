import { useRecord } from '@/common/data/record'
import { request } from '@/config/request'
import { onShow } from '@/kit/pages'
import { listOf, recordWith } from '@/kit/shape'
import type { Kind } from './kinds'

/** The categories and whether an answer is waiting, read each time the page shows. */
export function useReportHome({ controller, isHomeSilent }: Kind) {
  const home = useRecord(() => request(`${controller}/home`), {
    immediate: false,
    silent: isHomeSilent,
    shape: recordWith({ cate_list: listOf(recordWith()) }),
  })
  onShow(home.load)
  return home
}
