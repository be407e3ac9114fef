import { useRecord, type RecordOptions } from '@/common/data/record'
import { request, type Id } from '@/config/request'
import { recordWith } from '@/kit/shape'
import type { Activity } from '../api'

export const useActivity = (id: Id, options?: RecordOptions<Activity>) =>
  useRecord(() => request('activity_region/show', { id }), { ...options, shape: recordWith() })
export type ActivityRecord = ReturnType<typeof useActivity>
