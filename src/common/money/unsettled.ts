import { session } from '@/config/session'
import { recordWith } from '@/kit/shape'
import { storage } from '@/kit/storage'
import { awaitNews } from '../data/current'

declare module '@/kit/storage' {
  interface Stored {
    /** By the user and what was paid for: until when another payment asks first. */
    unsettledPayments: Record<string, number>
  }
}

const DAY_MS = 86_400_000
/** The host may hear of a payment by WeChat Pay or Alipay this much later than the app. */
export const LAG_MS = 180_000

function read() {
  const stored = Object.entries(storage.get('unsettledPayments', recordWith()) ?? {})
  return Object.fromEntries(stored.filter(([, until]) => until > Date.now()))
}
// The phone may have ended the app behind WeChat: the host may hear of the payment only now.
if (Object.keys(read()).length) awaitNews()

const askUntil = (keys: string[], time: number) =>
  storage.set('unsettledPayments', { ...read(), ...Object.fromEntries(keys.map(key => [key, time])) })
const keyOf = (name: string) => `${session.user?.id} ${name}`

/** Whether the user may have paid for one of these already, although the host doesn't show it. */
export const mayBePaid = (...names: string[]) => names.some(name => keyOf(name) in read())

/**
 * Notes that a payment is being sent: unless the app hears more of it, another one asks first. It is stored, since phones
 * like to end the app while WeChat is in front.
 */
export function notePayment(names: string[]) {
  const keys = names.map(keyOf)
  const before = Math.max(0, ...keys.map(key => read()[key] ?? 0))
  const set = () => askUntil(keys, Date.now() + DAY_MS)
  set()
  return {
    set,
    /** Nothing was paid, so only an earlier payment still counts. */
    clear: () => askUntil(keys, before),
    /** `isStillOffered`: the host may still have to hear of it, and would take a second payment. */
    succeeded: (isStillOffered: boolean) => askUntil(keys, isStillOffered ? Date.now() + LAG_MS : 0),
  }
}

/** The host has confirmed the payment. */
export const settlePayment = (name: string) => askUntil([keyOf(name)], 0)
