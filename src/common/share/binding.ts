import { request, type Options } from '@/config/request'
import { storage } from '@/kit/storage'
import type { BoundShare } from '../api'

declare module '@/kit/storage' {
  interface Stored {
    /** The share that the next order is credited to. */
    shareCodeNew: BoundShare
  }
}

/** Follows somebody's share code, so that the next order is credited to them. Undefined: refused, nothing changes. */
export async function bindShareCode(share_code: string, options?: Pick<Options, 'isReturn'>) {
  const { code, data } = await request('share/bind', { share_code }, options)
  if (code !== 200) return undefined
  storage.set('shareCodeNew', data.share_code_data)
  return data.share_code_data
}
