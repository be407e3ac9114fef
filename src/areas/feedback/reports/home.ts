/*
 * Loads the home reply for either kind of report; the kind's controller picks the endpoint, so
 * "inform" asks for `inform/home`.
 */
import { useRecord } from '@/common/data/record'
import { request } from '@/config/request'
import { listOf, recordWith } from '@/kit/shape'
import type { Kind } from './kinds'

/** The categories and whether an answer is waiting. */
export function useReportHome({ controller, isHomeSilent }: Kind) {
  return useRecord(() => request(`${controller}/home`), {
    silent: isHomeSilent,
    shape: recordWith({ cate_list: listOf(recordWith()) }),
  })
}
