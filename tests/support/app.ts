import { nextTick, watch } from 'vue'
import { onTestFinished, vi } from 'vitest'
import type { PushEvent } from '@/kit/device'
import type { Phone } from '@/kit/native'
import { routes } from '@/routes'
import { app as server, closed, resetState, logIn, payBill, people, receive, type Connection } from '../../sandbox'
import { forgetToasts, gone, noteToast, press, see, tap, type } from './screen'
import { noteActivity, settle } from './wait'

export { expectLog } from './logs'
export { isShown, toasts } from './screen'
export { pause, settle } from './wait'

// happy-dom has no layout: observed elements come into view when a test calls `scrollDown()`.
const observers = new Set<FakeIntersectionObserver>()
class FakeIntersectionObserver {
  seen: Element[] = []
  constructor(readonly dispatch: (entries: { isIntersecting: boolean; target: Element }[]) => void) {}
  observe = (element: Element) => void (this.seen.push(element), observers.add(this))
  unobserve = (element: Element) => void (this.seen = this.seen.filter(other => other !== element))
  disconnect = () => void observers.delete(this)
}
async function scrollDown() {
  for (const isIntersecting of [false, true, false]) {
    for (const { seen, dispatch } of observers) {
      const entries = seen.filter(target => !target.closest('.under')).map(target => ({ isIntersecting, target }))
      if (entries.length) dispatch(entries)
    }
    await nextTick()
  }
}
Element.prototype.checkVisibility ??= () => true

/**
 * A websocket connected to the sandbox in this process, with only the `on…` handlers that the app uses. It is no
 * `EventTarget`: happy-dom's calls those handlers by itself, which would deliver every event twice.
 */
class LocalSocket {
  readyState = 0
  onopen?: () => void
  onclose?: () => void
  onmessage?: (event: { data: string }) => void
  connection: Connection
  constructor(readonly url: string) {
    this.connection = {
      path: new URL(url).pathname,
      send: frame => void setTimeout(() => this.deliver(JSON.stringify(frame))),
    }
    setTimeout(() => {
      this.readyState = 1
      this.onopen?.()
    })
  }
  private deliver = (data: string) => this.readyState === 1 && this.onmessage?.({ data })
  send(text: string) {
    noteActivity()
    queueMicrotask(() => receive(this.connection, text))
  }
  close() {
    if (this.readyState === 3) return
    this.readyState = 3
    closed(this.connection)
    this.onclose?.()
  }
}

export const shopper = '13800000001'

interface Sent {
  action: string
  fields: Record<string, string>
}

interface AppOptions {
  /** The mobile number or e-mail address that is logged in; left out: a guest. */
  as?: string
  stored?: Record<string, unknown>
  /** What an opener would have handed to the first page. */
  data?: unknown
  /** The tap on a notification that has started the app. */
  launchedBy?: PushEvent
  /** Starts with `net.down`. */
  offline?: boolean
  /** The web view was only reloaded: a back press opens the page below anew. */
  keepsHistory?: boolean
  /** Runs on the fresh sandbox before the app sends anything: add presets or change rows here. */
  prepare?: () => unknown
  /** Changes every reply of the API host, and the login record that a login has left. */
  changeReply?: (reply: unknown) => unknown
}

/**
 * Opens the whole app with an empty storage and a fresh sandbox. It loads the app's modules anew: what a test itself
 * needs of them it imports afterwards, with `await import('@/kit/pages')`.
 */
export async function openApp(address = '', options: AppOptions = {}) {
  await closeApp?.()
  resetState()
  options.prepare?.()
  return startApp(address, options)
}

let closeApp: (() => Promise<void>) | undefined

/** Closes the open app and opens it on another phone: an empty storage, but the same sandbox. */
export async function openOtherPhone(address: string, options: Omit<AppOptions, 'prepare'>) {
  await closeApp?.()
  return startApp(address, options)
}

/** Ends the open app and starts it again on the same phone: its storage, its login and the sandbox stay. */
export async function restartApp(
  address = location.hash,
  options: Pick<AppOptions, 'launchedBy' | 'offline' | 'keepsHistory'> = {},
) {
  const stored = Object.entries(localStorage)
  await closeApp?.()
  // A phone that ends an app leaves it no time to tidy up.
  localStorage.clear()
  for (const [key, value] of stored) localStorage.setItem(key, value)
  return startApp(address, { ...options, keepsStorage: true })
}

async function startApp(
  address: string,
  {
    as,
    stored = {},
    data,
    launchedBy,
    offline = false,
    keepsHistory,
    changeReply,
    keepsStorage,
  }: AppOptions & { keepsStorage?: boolean },
) {
  const route = /^#\/([^?]+)/.exec(address)?.[1]
  if (route && !Object.hasOwn(routes, route)) throw new Error(`src/routes.ts has no route "${route}"`)
  if (!keepsStorage) localStorage.clear()
  vi.resetModules()
  if (as) {
    const userinfo = logIn(
      people.find(person => person.mobile === as || person.email === as)!,
      location.origin,
    )
    stored = { userinfo: changeReply?.(userinfo) ?? userinfo, ...stored }
  }
  for (const [key, value] of Object.entries(stored)) localStorage.setItem(key, JSON.stringify(value))

  async function answer(url: URL, init?: RequestInit) {
    const reply = await server.request(url.href, init)
    const isChanged = changeReply && /^\/(api|business)\//.test(url.pathname)
    return isChanged ? Response.json(changeReply(await reply.json()), reply) : reply
  }
  const sent: Sent[] = []
  const net = { down: offline }
  vi.stubGlobal('WebSocket', LocalSocket)
  vi.stubGlobal('IntersectionObserver', FakeIntersectionObserver)
  vi.stubGlobal('fetch', async (input: string | URL, init?: RequestInit) => {
    const url = new URL(input, location.origin)
    if (url.protocol === 'blob:') throw new Error('no blobs here')
    if (net.down) throw new TypeError('Failed to fetch')
    const fields =
      init?.body instanceof URLSearchParams
        ? Object.fromEntries(init.body)
        : typeof init?.body === 'string'
          ? JSON.parse(init.body)
          : {}
    sent.push({
      action: url.pathname.replace(/^\/(api|business)\//, ''),
      fields: { ...Object.fromEntries(url.searchParams), ...fields },
    })
    noteActivity()
    return answer(url, init).finally(noteActivity)
  })
  const asked: { kind: string; fields: any }[] = []
  /** The phone's answers by request kind. A test may change them. */
  const answers: Record<string, unknown> = {
    permissionState: 'authorized',
    permission: 'granted',
    position: { latitude: 25.6, longitude: 100.2 },
    pushId: 'push-1',
    pay: ({ order }: { order: string }) => (payBill(order), 'paid'),
    wechatLogin: { code: 'bound' },
    wechatShare: true,
  }
  let pushListener: (event: PushEvent) => unknown = () => {}
  const phone: Partial<Phone> = {
    platform: 'android',
    launchData: data,
    onPush(listener) {
      pushListener = listener
      if (launchedBy) listener(launchedBy)
    },
    ask: async (kind, fields) => {
      asked.push({ kind, fields })
      const answer = answers[kind]
      return typeof answer === 'function' ? answer(fields) : answer
    },
  }
  vi.stubGlobal('phone', phone)
  history.replaceState(keepsHistory ? history.state : null, '', address || '#/')
  const { startPhone } = await import('@/phone')
  const { shown } = await import('@/kit/dialogs')
  const stopWatching = watch(() => shown.toast.text, noteToast)
  const where = document.body.appendChild(document.createElement('div'))
  where.id = 'app'
  const end = startPhone(where)
  let isClosed = false
  closeApp = async () => {
    if (isClosed) return
    isClosed = true
    end()
    // Wait for open requests: the next test's sandbox would reject their token with 401.
    await settle()
    stopWatching()
    forgetToasts()
    document.body.innerHTML = ''
    vi.unstubAllGlobals()
  }
  onTestFinished(closeApp)
  return {
    see,
    gone,
    tap,
    press,
    type,
    back: () => history.back(),
    scrollDown,
    net,
    asked,
    /** The fields of the phone's requests of one kind, in order. */
    askedFor: (kind: string) => asked.filter(ask => ask.kind === kind).map(ask => ask.fields),
    answers,
    /** Simulates a push that arrives or is tapped. */
    push: (event: PushEvent) => pushListener(event),
    sent,
    /** The fields sent to one action, in order. */
    sentTo: (action: string) =>
      sent.filter(call => call.action.toLowerCase() === action.toLowerCase()).map(call => call.fields),
  }
}
