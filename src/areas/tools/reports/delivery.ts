import { watchForNewRows } from '@/common/data/newRows'
import { sendOnce } from '@/common/data/sendOnce'
import { request, type Id } from '@/config/request'
import type { ReportFields } from '../api'

/** Returns the function that files a report, or corrects the report `id`. */
export function reportDelivery(id?: Id) {
  const findNewReport = id ? undefined : watchForNewRows(() => request('area_up/unitIndex', { page: 1 }))
  return sendOnce<ReportFields>({
    send(report) {
      const fields = { ...report, attachment: '' as const }
      return id ? request('area_up/unitUpdate', { id, ...fields }) : request('area_up/unitStore', fields)
    },
    // A correction makes no second report, so it may simply go out again.
    find: async ({ name }) => findNewReport?.(row => row.name.trim() === name.trim()),
    looksAtOnce: false,
  })
}
