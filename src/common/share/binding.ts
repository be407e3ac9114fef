import { request, type Options } from '@/config/request'
import { session } from '@/config/session'
import { isText } from '@/kit/shape'
import { storage } from '@/kit/storage'
import type { BoundShare } from '../api'
import { isLoginForgotten } from '../app/userInfo'

declare module '@/kit/storage' {
  interface Stored {
    /** The share that the next order is credited to. */
    shareCodeNew: BoundShare
    /** A share code that was followed without a login. */
    guestShareCode: string
    /** The same by a user whose login the host had forgotten. Unlike a guest's, it isn't for whoever logs in next. */
    lapsedShareCode: string
  }
}

let followed = 0
let newestBound = 0

/** Follows somebody's share code, so that the next order is credited to them. Undefined: refused, nothing changes. */
export async function bindShareCode(share_code: string, options?: Pick<Options, 'isReturn'>) {
  const mine = ++followed
  const { code, data } = await request('share/bind', { share_code }, options)
  if (code !== 200) return undefined
  if (mine < newestBound) return data.share_code_data // a link that was opened later has been answered first
  newestBound = mine
  storage.set('shareCodeNew', data.share_code_data)
  if (!session.user) storage.set('guestShareCode', share_code)
  // The host takes a user whose login it has forgotten for a guest, without refusing the bind.
  else void isLoginForgotten().then(forgotten => forgotten && storage.set('lapsedShareCode', share_code))
  return data.share_code_data
}

/** At a login: the host doesn't know yet whose code this user has followed. */
export async function bindGuestShareCode() {
  const lapsed = storage.take('lapsedShareCode', isText)
  const code = storage.take('guestShareCode', isText) ?? lapsed
  if (code) await bindShareCode(code, { isReturn: 1 })
}
