import { useRecord } from '@/common/data/record'
import { request, type Id } from '@/config/request'
import { recordWith } from '@/kit/shape'

export const useActivity = (id: Id) => useRecord(() => request('activity_region/show', { id }), { shape: recordWith() })
export type ActivityRecord = ReturnType<typeof useActivity>
