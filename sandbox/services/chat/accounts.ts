import { createHmac, timingSafeEqual } from 'node:crypto'
import type { User } from '@/common/im/types'
import { memory } from '../../core/tables'
import { people, picture, type Person } from '../../core/people'
import { refuse } from '../../core/refuse'
import { regionText } from '../../core/regions'
import { day } from '../../core/time'
import { accountStateOf } from './store'

/** The account that sends system notices. Nobody can log in with it. */
export const administrator = 'administrator'

/** A user's chat account. The test environment has separate accounts. */
export const accountOf = ({ id }: Pick<Person, 'id'>, test = false) => `${test ? 'usersd' : 'users'}_${id}`
export const personOf = (account: string) => people.get(/^usersd?_(\d+)$/.exec(account)?.[1])

/** Somebody who can be written to but can't log in. With `answer` he replies to each message. */
export interface SimulatedAccount extends Pick<Person, 'nickname' | 'avatar'> {
  answer?(text: string): string
}
/** By the prefix of their accounts: "shop" finds who is behind "shop_12". Areas add theirs. */
export const simulatedAccounts = new Map<string, (id: number) => SimulatedAccount | undefined>()
export function simulatedAccountOf(account: string) {
  const [, prefix = '', id] = /^([a-z]+)_(\d+)$/.exec(account) ?? []
  return simulatedAccounts.get(prefix)?.(Number(id))
}

export const exists = (account: string) =>
  account === administrator || !!simulatedAccountOf(account) || !!personOf(account)

/** The CDN's origin, taken from the latest request for a signature. */
export const cdn = memory('im: cdn', () => ({ origin: '' }))

export function profileOf(userID: string): User {
  const person = personOf(userID)
  const { nickname = '系统消息', avatar = 'pic/bell.png' } = person ?? simulatedAccountOf(userID) ?? {}
  return {
    userID,
    nick: nickname,
    avatar: picture(avatar, cdn().origin),
    location: regionText(person?.region),
    allowType: accountStateOf(userID).allowType,
  }
}

/* ---- signatures: bound to the account, valid for a week ---- */

const secret = memory('im: secret', () => crypto.randomUUID())
const hmac = (account: string, until: string) =>
  createHmac('sha256', secret()).update(`${account} ${until}`).digest('base64url')

export function sign(account: string, until = Date.now() + 7 * day) {
  return `${until}.${hmac(account, String(until))}`
}

export function checkSignature(account: string, signature: string) {
  const [until = '', given = ''] = signature.split('.')
  const expected = hmac(account, until)
  if (
    given.length !== expected.length ||
    !timingSafeEqual(Buffer.from(given), Buffer.from(expected)) ||
    !personOf(account)
  )
    refuse('签名无效', 401)
  if (Number(until) < Date.now()) refuse('签名已过期', 401)
}
