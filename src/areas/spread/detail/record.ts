import { useRecord, type RecordOptions } from '@/common/data/record'
import { request, type Id } from '@/config/request'
import { recordWith } from '@/kit/shape'
import type { Activity } from '../api'

export const readActivity = (id: Id) => request('activity_region/show', { id }, { isReturn: 1 })
export const useActivity = (id: Id, options?: RecordOptions<Activity>) =>
  useRecord(() => readActivity(id), { ...options, shape: recordWith() })
export type ActivityRecord = ReturnType<typeof useActivity>
