import { useRecord } from '@/common/data/record'
import { request } from '@/config/request'
import { isText, recordWith } from '@/kit/shape'
import { storage } from '@/kit/storage'
import type { ActivityName } from './api'

export const hasName = recordWith({ name: isText })

export const useActivity = (activity_id: string) =>
  useRecord(() => request('activity/show', { activity_id }), { once: true, shape: hasName })

/** Tells the result page what is being signed up for. */
export const rememberActivity = ({ name, thumb }: ActivityName) => storage.set('reportInfo', { name, thumb })
