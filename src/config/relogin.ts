import { until } from '@vueuse/core'
import { modal } from '@/kit/dialogs'
import { openPage } from '@/kit/pages'
import { storage } from '@/kit/storage'
import { Unanswered } from '@/kit/unanswered'
import type { Options } from './request'
import { loginAgain, loginInProgress, session } from './session'
import { settings } from './settings'

/** What the client itself reads of a reply. */
export interface Envelope {
  code?: number
  msg?: string
  data?: { token?: string } | null
}

/** How many replies were refusals. `useSubmit` compares it, to learn whether the host has refused an action. */
export const refusals = { count: 0 }

const origins = [settings.api, settings.secondApi].map(base => new URL(base).origin)

/**
 * Sends a request, and resends it after a new login or a renewed token. The other codes that concern the whole app end it
 * with `Unanswered`. `onTurnedAway` hears of each 401: the host has done nothing then.
 */
export async function sendWithRelogin(
  address: string,
  options: Options & {
    /** The caller gets a service notice as any other refusal. */
    takesNotice?: boolean
  },
  send: (headers: Record<string, string>) => Promise<Envelope>,
  onTurnedAway?: () => void,
): Promise<any> {
  const sentAt = performance.now()
  const ours = origins.includes(new URL(address).origin)
  let renewed = false
  for (;;) {
    const { token, user: sender } = session
    const isSenderHere = () => !sender || String(sender.id) === String(session.user?.id)
    const shared = { ...(ours && { token }), platform: settings.platform, build: settings.build }
    const reply = await trackCall(token, send({ ...shared, ...options.header }))
    const code = reply?.code
    if (code === 1111 && !options.takesNotice) await notice(reply?.msg)

    if (code === 401) {
      onTurnedAway?.()
      if (options.isLogin === 2) throw new Unanswered('login')
      await possibleRenewal(token)
      session.takeUpRenewal()
      // A refusal of an older token says nothing about the present one.
      const stale = session.token && session.token !== token
      const isLoggedIn = stale || (await loginAgain(sentAt, options.isAgain !== 1))
      if (!isLoggedIn || !isSenderHere()) throw new Unanswered('login')
      continue
    }

    // Another call's 401 may have ended the login: if the sender logs in again, the reply is still theirs.
    if (!isSenderHere() && !options.changesLogin) await loginInProgress(sentAt)
    if (code === 10014) {
      if (options.isLogin === 2 || !isSenderHere()) throw new Unanswered('login')
      if (renewed || !reply?.data?.token) throw new Unanswered('failed')
      renewed = true
      continue
    }
    if (!isSenderHere() && !options.changesLogin) throw new Unanswered('userChanged')
    if (code === 10015) {
      if (options.isLogin !== 2) void openPage('pages/template/set_region/set_region')
      throw new Unanswered('region')
    }
    if (!reply || (options.movesMoney && typeof code !== 'number')) throw new Unanswered('failed')
    if (typeof code === 'number' && code !== 200) refusals.count++
    return reply
  }
}

/** The calls under way, each with the token that it carries. */
const openCalls = new Map<Promise<unknown>, string>()

/** Keeps a renewed token, whatever becomes of the call. Undefined: no usable reply came. */
function trackCall(token: string, sending: Promise<Envelope>): Promise<Envelope | undefined> {
  const call = sending
    .catch(() => undefined)
    .then(reply => {
      openCalls.delete(call)
      const newToken = reply?.code === 10014 && reply.data?.token
      if (newToken && token === session.token) session.patch({ token: newToken })
      return reply
    })
  openCalls.set(call, token)
  return call
}

/** A renewal makes the host refuse the old token, and that 401 can overtake the reply that carries the new one. */
async function possibleRenewal(token: string) {
  const others = [...openCalls].filter(([, carried]) => carried === token).map(([call]) => call)
  if (!token || !others.length) return
  await Promise.race([Promise.all(others), until(() => session.token).not.toBe(token, { timeout: 5000 })])
}

async function notice(msg?: string): Promise<never> {
  if (!storage.get('isStop')) {
    storage.set('isStop', true)
    void modal({ title: '提示', content: msg, cancel: false, outlivesPage: true }).finally(() =>
      storage.set('isStop', false),
    )
  }
  throw new Unanswered('notice')
}
