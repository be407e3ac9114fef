import { refusals } from '@/config/relogin'
import { ImError, ImUnanswered } from './errors'

/**
 * The outcome of a chat call in the form of the host's replies, for `accepted`, `useRecord` and `usePagedList`. As with
 * the host, `data` is only there for code 200.
 */
export async function asReply<T>(call: Promise<T>): Promise<{ code: number; msg: string; data: T }> {
  try {
    return { code: 200, msg: '', data: await call }
  } catch (error) {
    if (!(error instanceof ImError || error instanceof ImUnanswered)) throw error
    if (error instanceof ImError) refusals.count++
    return { code: error.code, msg: error.message, data: null as T }
  }
}
