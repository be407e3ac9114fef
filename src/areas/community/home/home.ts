/*
 * Reads the community's home record, with `recordWith()` as its expected shape.
 */
import { useRecord } from '@/common/data/record'
import { request } from '@/config/request'
import { recordWith } from '@/kit/shape'

export const useCommunityHome = () => useRecord(() => request('social_group/home'), { shape: recordWith() })
