import { ref } from 'vue'
import type { Data, Send } from '@/config/request'
import type { Calls, Frame, Update, LoginReply } from './contract'
import { ImError, ImUnanswered } from './errors'
import { openSocket, type Socket } from './socket'

/** The account and the signature that proves it, as the host issues them. */
export interface Identity {
  account: string
  user_sig: string
}

/** Who acts on what the service says. */
interface Listeners {
  welcome(welcome: LoginReply, isReturn: boolean): void
  news(news: Update): void
  /** What has been heard is passed on before an answer is, so that pages learn things in their order. */
  flushUpdates(): void
  lost(): void
}
let listeners: Listeners
export const setListeners = (own: Listeners) => void (listeners = own)

/* ---- getting in, and in again ---- */

export const isReady = ref(false)

let identify: (() => Promise<Identity>) | undefined
let identity: Identity | undefined
/** The last of the account's news that were heard. */
let heardUpTo: number | undefined
let socket: Socket | undefined
let entering: Promise<void> | undefined

/** Goes on trying until the account is in. Rejects only when the service refuses even a new signature, or at a logout. */
export function login(how: () => Promise<Identity>): Promise<void> {
  identify ??= how
  if (isReady.value) return Promise.resolve()
  return (entering ??= enter().finally(() => (entering = undefined)))
}

export function logout() {
  identify = identity = heardUpTo = undefined
  isReady.value = false
  socket?.close()
  wake()
  for (const { fail } of waiting.values()) fail(new ImUnanswered())
  waiting.clear()
}

async function enter() {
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
    }
    await pause()
  }
  throw new ImUnanswered()
}

const open = ({ account, user_sig }: Identity) =>
  new Promise<void>((done, fail) => {
    const since = heardUpTo
    let openedAt = Infinity
    const mine = (socket = openSocket({
      open: () =>
        mine.send(JSON.stringify({ id: 'login', call: 'login', data: { userID: account, userSig: user_sig, since } })),
      frame(frame) {
        if (!('id' in frame) || frame.id !== 'login') return hear(frame)
        if ('code' in frame) {
          fail(new ImError(frame.code, frame.message))
          return mine.close()
        }
        openedAt = Date.now()
        heardUpTo = frame.at
        isReady.value = true
        listeners.welcome(frame.data as LoginReply, since !== undefined)
        for (const { text } of waiting.values()) mine.send(text)
        done()
      },
      close() {
        fail(new ImUnanswered())
        if (Date.now() - openedAt >= 30_000) failures = 0
        if (!isReady.value || socket !== mine) return
        isReady.value = false
        listeners.lost()
      },
    }))
    setTimeout(() => openedAt === Infinity && mine.close(), 10_000)
  })

/* ---- pauses between the tries: none, then 1, 2, 4 … 30 s; what looks like a network again ends them ---- */

let failures = 0
let wake = () => {}
const pause = () =>
  new Promise<void>(done => {
    wake = done
    setTimeout(done, failures && Math.min(30, 2 ** (failures - 1)) * 1000)
    failures++
  })

addEventListener('online', () => wake())
document.addEventListener('visibilitychange', () => {
  if (document.visibilityState !== 'visible') return
  wake()
  if (isReady.value) socket?.probe(4000)
})

/* ---- calls ---- */

/** Without an answer yet. A call that outlives its line goes out again: the service knows it by its id. */
const waiting = new Map<string, { text: string; done(data: unknown): void; fail(error: Error): void }>()

/** Also where the page isn't served safely, which `crypto.randomUUID` asks for. */
export const newId = () => Array.from(crypto.getRandomValues(new Uint32Array(4)), part => part.toString(36)).join('')

/** Waits for the line, if it must, and for the answer: 15 s for both. */
export function call<C extends keyof Calls>(name: C, data: Send<Calls[C]>): Promise<Data<Calls[C]>> {
  const id = newId()
  const text = JSON.stringify({ id, call: name, data })
  return new Promise<Data<Calls[C]>>((done, fail) => {
    waiting.set(id, { text, done: done as (data: unknown) => void, fail })
    setTimeout(() => waiting.delete(id) && fail(new ImUnanswered()), 15_000)
    if (isReady.value) socket!.send(text)
  })
}

function hear(frame: Frame) {
  heardUpTo = frame.at
  if ('news' in frame) listeners.news(frame.news)
  else {
    listeners.flushUpdates()
    const asked = waiting.get(frame.id)
    waiting.delete(frame.id)
    if ('code' in frame) asked?.fail(new ImError(frame.code, frame.message))
    else asked?.done(frame.data)
  }
}
