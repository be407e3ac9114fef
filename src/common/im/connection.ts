import { useTimeoutFn } from '@vueuse/core'
import { ref, watch } from 'vue'
import { Unanswered, type Data, type Send } from '@/config/request'
import { loginAgain, session } from '@/config/session'
import { isQuiet } from '@/kit/quiet'
import type { Calls, ConversationPage, Frame, Update } from './contract'
import { reconnectDelay } from '../app/timers'
import { ImError, ImLoginNeeded, ImUnanswered } from './errors'
import { openSocket, type Socket } from './socket'

/** The chat account and its signature, as issued by the host. */
export interface Identity {
  account: string
  user_sig: string
}

/** Callbacks for what the service sends. */
interface Listeners {
  welcome(first: ConversationPage | null, isReturn: boolean): void
  news(news: Update): void
  /** Queued updates are delivered before a reply, so that pages see events in order. */
  flushUpdates(): void
  lost(): void
}
let listeners: Listeners
export const setListeners = (own: Listeners) => void (listeners = own)

/* ---- login and reconnection ---- */

export const isReady = ref(false)

let identify: (() => Promise<Identity>) | undefined
let identity: Identity | undefined
/** The `at` of the last frame received. It outlasts a logout, so that the same account catches up at its next login. */
let lastReceived: number | undefined
let lastAccount: string | undefined
let socket: Socket | undefined
let connecting: Promise<void> | undefined

/** Those who wait for the present try alone. */
const firstTries = new Set<(error: unknown) => void>()
/** Rejects when the present try to connect fails, although `login` goes on with the next one. */
export const failedTry = () => new Promise<never>((_, fail) => firstTries.add(fail))

/** Retries until logged in. Rejects only if the service refuses a fresh signature, or on logout. */
export function login(how: () => Promise<Identity>): Promise<void> {
  identify ??= how
  if (isReady.value) return Promise.resolve()
  return (connecting ??= connect().finally(() => (connecting = undefined)))
}

export function logout() {
  identify = identity = undefined
  isReady.value = false
  socket?.close()
  wake()
  for (const { fail } of waiting) fail(new ImUnanswered())
  waiting.clear()
}

async function connect() {
  while (identify) {
    const how = identify
    const isNew = !identity
    try {
      const found = identity ?? (await how())
      if (identify !== how) continue
      identity = found
      return await open(found)
    } catch (error) {
      if (identify !== how) continue
      if (error instanceof ImError && error.code === 401) {
        identity = undefined
        if (!isNew) continue
        identify = undefined
        throw error
      }
      for (const fail of firstTries) fail(error instanceof Unanswered ? error : new ImUnanswered())
      firstTries.clear()
    }
    await pause()
  }
  throw new ImUnanswered()
}

const open = ({ account, user_sig }: Identity) =>
  new Promise<void>((done, fail) => {
    if (account !== lastAccount) lastReceived = undefined
    lastAccount = account
    const since = lastReceived
    let openedAt = Infinity
    const patience = useTimeoutFn(() => current.close(), 10_000)
    const current = (socket = openSocket({
      open: () =>
        current.send(
          JSON.stringify({ id: 'login', call: 'login', data: { userID: account, userSig: user_sig, since } }),
        ),
      frame(frame) {
        if (!('id' in frame) || frame.id !== 'login') {
          if (patience.isPending.value) patience.start() // what was missed comes before the reply
          return handleFrame(frame)
        }
        if ('code' in frame) {
          fail(new ImError(frame.code, frame.message))
          return current.close()
        }
        patience.stop()
        openedAt = performance.now()
        lastReceived = frame.at
        isReady.value = true
        firstTries.clear()
        resendWaiting()
        listeners.welcome(frame.data as ConversationPage | null, since !== undefined)
        done()
      },
      close() {
        fail(new ImUnanswered())
        if (performance.now() - openedAt >= 30_000) failures = 0
        if (!isReady.value || socket !== current) return
        isReady.value = false
        listeners.lost()
      },
    }))
  })

/* ---- the wait between two tries: cut short when the network may be back, or by a new token ---- */

let failures = 0
let wake = () => {}
const pause = () =>
  new Promise<void>(done => {
    wake = done
    setTimeout(done, reconnectDelay(failures++))
  })

/** A phone that changes its network may keep the old connection open, although nothing gets through any more. */
const probe = () => void (isReady.value && socket?.probe(4000))
function onNetwork() {
  wake()
  probe()
}
addEventListener('online', onNetwork)
watch(
  () => session.token,
  () => wake(),
)
document.addEventListener('visibilitychange', () => document.visibilityState === 'visible' && onNetwork())

/* ---- calls ---- */

interface Waiting {
  id: string
  call: keyof Calls
  data: unknown
  done(data: unknown): void
  fail(error: Error): void
}
/** Calls awaiting a reply. They are sent again after a reconnect; the service deduplicates them by id. */
const waiting = new Set<Waiting>()

const transmit = ({ id, call, data }: Waiting) => socket!.send(JSON.stringify({ id, call, data }))

const isRead = ({ call }: Waiting) => /^(get|check)/.test(call)

function resendWaiting() {
  for (const asked of waiting) {
    // Under its old id a read would get its first answer, which is older than the changes that have just come.
    if (isRead(asked)) asked.id = newId()
    transmit(asked)
  }
}

/** Unlike `crypto.randomUUID`, this also works outside a secure context. */
export const newId = () => Array.from(crypto.getRandomValues(new Uint32Array(4)), part => part.toString(36)).join('')

/**
 * Waits for the connection, if necessary, and for the reply: 15 s in all. Without a login it opens the login page, as a
 * 401 of the host does, unless it is called `quietly`.
 */
export async function call<C extends keyof Calls>(name: C, data: Send<Calls[C]>): Promise<Data<Calls[C]>> {
  if (!session.user && (isQuiet() || !(await loginAgain(performance.now(), true)))) throw new ImLoginNeeded()
  return new Promise<Data<Calls[C]>>((done, fail) => {
    const asked: Waiting = { id: newId(), call: name, data, done: done as (data: unknown) => void, fail }
    waiting.add(asked)
    // Early enough to send it again over a new connection. A read may just be taking long on a slow line.
    if (!isRead(asked)) setTimeout(() => waiting.has(asked) && probe(), 5000)
    setTimeout(() => waiting.delete(asked) && fail(new ImUnanswered()), 15_000)
    if (isReady.value) transmit(asked)
    else wake() // it would time out before the longest pause ends
  })
}

function handleFrame(frame: Frame) {
  lastReceived = frame.at
  if ('news' in frame) listeners.news(frame.news)
  else {
    listeners.flushUpdates()
    const asked = [...waiting].find(({ id }) => id === frame.id)
    if (!asked) return
    waiting.delete(asked)
    if ('code' in frame) asked.fail(new ImError(frame.code, frame.message))
    else asked.done(frame.data)
  }
}
