import { screen } from '@testing-library/dom'
import user from '@testing-library/user-event'
import { nextTick } from 'vue'
import { onTestFinished, vi } from 'vitest'
import type { PushEvent } from '@/kit/device'
import type { Phone } from '@/kit/native'
import { app as server, closed, resetState, logIn, payBill, people, receive, type Connection } from '../../sandbox'

// There is no layout here: what is watched for coming into view does so at `scrollDown()`.
const watched = new Set<Sight>()
class Sight {
  seen: Element[] = []
  constructor(readonly tell: (entries: { isIntersecting: boolean; target: Element }[]) => void) {}
  observe = (element: Element) => void (this.seen.push(element), watched.add(this))
  unobserve = (element: Element) => void (this.seen = this.seen.filter(other => other !== element))
  disconnect = () => void watched.delete(this)
}
async function scrollDown() {
  for (const isIntersecting of [false, true, false]) {
    for (const { seen, tell } of watched) {
      const entries = seen.filter(target => !target.closest('.under')).map(target => ({ isIntersecting, target }))
      if (entries.length) tell(entries)
    }
    await nextTick()
  }
}
Element.prototype.checkVisibility ??= () => true

/** A socket whose other end is the sandbox in this very process. */
class LocalSocket extends EventTarget {
  readyState = 0
  onopen?: () => void
  onclose?: () => void
  onmessage?: (event: { data: string }) => void
  line: Connection
  constructor(readonly url: string) {
    super()
    this.line = { path: new URL(url).pathname, send: frame => void setTimeout(() => this.hear(JSON.stringify(frame))) }
    setTimeout(() => {
      this.readyState = 1
      this.tell('open', new Event('open'))
    })
  }
  private tell(name: 'open' | 'close' | 'message', event: Event) {
    this[`on${name}`]?.(event as never)
    this.dispatchEvent(event)
  }
  private hear = (data: string) => this.readyState === 1 && this.tell('message', new MessageEvent('message', { data }))
  send(text: string) {
    queueMicrotask(() => receive(this.line, text))
  }
  close() {
    if (this.readyState === 3) return
    this.readyState = 3
    closed(this.line)
    this.tell('close', new Event('close'))
  }
}

export const shopper = '13800000001'

/** Only what the top page and what lies over it show: the pages below are in the document too. */
const seen = (element: Element | null) => !!element && !element.closest('.under')
const see = (text: string | RegExp) =>
  screen.findByText(
    (found, element) => (typeof text === 'string' ? found.trim() === text : text.test(found)) && seen(element),
    {},
    { timeout: 5000 },
  )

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
  /** Starts with `net.down`. */
  offline?: boolean
  /** Runs on the fresh sandbox before the app sends anything: add presets or change rows here. */
  prepare?: () => unknown
}

/** The whole app on an empty phone, talking to a sandbox of its own. */
export async function openApp(address = '', { as, stored = {}, data, offline = false, prepare }: AppOptions = {}) {
  resetState()
  prepare?.()
  localStorage.clear()
  vi.resetModules()
  if (as)
    stored = {
      userinfo: logIn(
        people.find(person => person.mobile === as || person.email === as)!,
        location.origin,
      ),
      ...stored,
    }
  for (const [key, value] of Object.entries(stored)) localStorage.setItem(key, JSON.stringify(value))

  const sent: Sent[] = []
  const open = new Set<Promise<unknown>>()
  const net = { down: offline }
  vi.stubGlobal('WebSocket', LocalSocket)
  vi.stubGlobal('IntersectionObserver', Sight)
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
    const reply = Promise.resolve(server.request(url.href, init))
    open.add(reply)
    void reply.finally(() => open.delete(reply))
    return reply
  })
  const asked: { kind: string; fields: any }[] = []
  /** What the phone answers, by what it is asked; change it during a test. */
  const answers: Record<string, unknown> = {
    permissionState: 'authorized',
    permission: 'granted',
    position: { latitude: 25.6, longitude: 100.2 },
    pushId: 'push-1',
    pay: ({ order }: { order: string }) => (payBill(order), 'paid'),
    wechatLogin: { code: 'bound' },
    wechatShare: true,
  }
  let hearPush: (event: PushEvent) => unknown = () => {}
  const phone: Partial<Phone> = {
    platform: 'android',
    launchData: data,
    onPush: hear => (hearPush = hear),
    ask: async (kind, fields) => {
      asked.push({ kind, fields })
      const answer = answers[kind]
      return typeof answer === 'function' ? answer(fields) : answer
    },
  }
  vi.stubGlobal('phone', phone)
  history.replaceState(null, '', address || '#/')
  const { startPhone } = await import('@/phone')
  const where = document.body.appendChild(document.createElement('div'))
  where.id = 'app'
  const end = startPhone(where)
  onTestFinished(async () => {
    end()
    // What the app has begun it ends in its own town: in the next test's its user is a stranger.
    for (let quiet = 0, i = 0; quiet < 3 && i < 100; i++) {
      await new Promise(done => setTimeout(done, 5))
      quiet = open.size ? 0 : quiet + 1
    }
    document.body.innerHTML = ''
    vi.unstubAllGlobals()
  })
  return {
    see,
    /** Waits until no such text is seen. */
    gone: (text: string) =>
      vi.waitFor(() => {
        if (screen.queryAllByText(text).some(seen)) throw new Error(`"${text}" is still there`)
      }, 2000),
    tap: async (text: string | RegExp) => user.click(await see(text)),
    type: async (hint: string, text: string) => {
      const field = await vi.waitFor(() => screen.getAllByPlaceholderText(hint).find(seen)!)
      await user.clear(field)
      await user.type(field, text)
    },
    back: () => history.back(),
    scrollDown,
    /** Whether a request is waiting for its reply. */
    isWaiting: () => open.size > 0,
    net,
    asked,
    answers,
    /** A push notice arrives, or is tapped. */
    push: (event: PushEvent) => hearPush(event),
    sent,
    /** What went to one action, in order. */
    sentTo: (action: string) =>
      sent.filter(call => call.action.toLowerCase() === action.toLowerCase()).map(call => call.fields),
  }
}
