import {
  computed,
  getCurrentScope,
  inject,
  markRaw,
  onScopeDispose,
  reactive,
  shallowReactive,
  shallowRef,
  type Component,
  type InjectionKey,
} from 'vue'
import { routes, tabs, type PageWindow, type Route, type TabRoute } from '../routes'
import { toast } from './dialogs'
import { closeTopLayer } from './layers'
import { phone } from './native'
import { loadView } from './views'

export type Query = Record<string, string | number | undefined>

/**
 * What each page takes and gives, declared in the `api.ts` of the area that owns it:
 * `'pages/x': { query: { id: Id; tab?: 'new' }; data: Row; result: Choice }`. Leave out what the page doesn't have.
 * A route that isn't declared takes any query.
 */
export interface PageInputs {}
/** Fails to compile when a key of `PageInputs` is no route. */
type DeclaredRoute<R extends Route = keyof PageInputs> = R
type Declared<R, Key extends string, Absent, Undeclared> = Route extends R
  ? Undeclared
  : R extends DeclaredRoute
    ? Key extends keyof PageInputs[R]
      ? PageInputs[R][Key]
      : Absent
    : Undeclared
export type QueryOf<R extends Route> = Declared<R, 'query', Record<string, never>, Query>
export type DataOf<R extends Route> = Declared<R, 'data', undefined, unknown>
export type ResultOf<R extends Route> = Declared<R, 'result', undefined, unknown>
/** The arguments after the route. The query may be left out unless it has a required field. */
export type Inputs<R extends Route> =
  {} extends QueryOf<R> ? [query?: QueryOf<R>, data?: DataOf<R>] : [query: QueryOf<R>, data?: DataOf<R>]
/** The query as the page reads it: all strings, and a stale link may lack any field. */
type ReceivedQuery<R extends Route> = Route extends R
  ? Record<string, string>
  : { [K in R extends Route ? keyof QueryOf<R> : never]?: string }

/** What a page can be told. */
interface Hooks {
  show: () => unknown
  hide: () => unknown
  pullDown: () => unknown
  reachBottom: () => unknown
  scroll: (top: number) => unknown
  /** For the user's own way back (key, swipe, arrow): true keeps the page. */
  back: () => boolean | void
  titleButton: () => unknown
}

/** `at` is the page's place in the browser's history: the one number that ties the two together. */
export interface Page {
  id: number
  at: number
  readonly route: Route
  readonly window: PageWindow
  /** What stands in the address, as texts. */
  readonly query: Record<string, string>
  /** What the opener handed over besides: records, secrets. Gone after a reload. */
  readonly data: unknown
  title: string
  shown: boolean
  readonly view: Component
  readonly hooks: { [K in keyof Hooks]: Hooks[K][] }
  /** Told once, when the page is closed, with what it answered. */
  closed: (answer: unknown) => void
  reply: unknown
}

const home = tabs[0].route
export const isTab = (route: Route): route is TabRoute => tabs.some(tab => tab.route === route)

/** The way back: the last one is what the user sees. */
export const stack = shallowReactive<Page[]>([])
/** Tab pages that have been opened stay alive. */
const keptTabs = shallowReactive<Page[]>([])
/** All living pages, in an order that never moves one that stays: moving would lose its scroll position. */
export const mountedPages = computed(() => [...keptTabs, ...stack.filter(page => !keptTabs.includes(page))])
export const topPage = computed(() => stack.at(-1))
/** How the last change should look: 'none' when the browser has already drawn it, or nothing slides. */
export const motion = shallowRef<'page' | 'none'>('none')

/* ---- addresses ---- */

export function address(route: Route, query: Query = {}) {
  const pairs = Object.entries(query).flatMap(([name, value]) => (value === undefined ? [] : [[name, String(value)]]))
  return `#/${route}${pairs.length ? `?${new URLSearchParams(pairs)}` : ''}`
}

/** Reads "/pages/order/order_list?status=1"; undefined for what is no page of ours. */
export function parseAddress(text: string): { route: Route; query: Record<string, string> } | undefined {
  const [, path, search] = /^#?\/?([^?]*)\??(.*)$/s.exec(text)!
  if (!Object.hasOwn(routes, path!)) return undefined
  return { route: path as Route, query: Object.fromEntries(new URLSearchParams(search)) }
}

/* ---- making and leaving pages ---- */

let lastId = 0
async function create(at: number, { route, query }: { route: Route; query: Record<string, string> }, data?: unknown) {
  const kept = keptTabs.find(page => page.route === route)
  if (kept) return kept
  const { view, isBuilt } = await loadView(route).catch(error => {
    toast('网络异常，请检查网络')
    throw error
  })
  const window: PageWindow = isBuilt
    ? routes[route]
    : { ...routes[route], pullDown: false, button: undefined, ownHeader: isTab(route) }
  const page = reactive<Page>({
    id: ++lastId,
    at,
    route,
    window,
    query,
    data: data && typeof data === 'object' ? markRaw(data) : data,
    title: window.title ?? '澄岫视界',
    shown: false,
    view: markRaw(view),
    hooks: { show: [], hide: [], pullDown: [], reachBottom: [], scroll: [], back: [], titleButton: [] },
    closed: () => {},
    reply: undefined,
  }) as Page
  return page
}

/** The one place where the stack changes: whoever waits for a page that goes is told. */
function put(from: number, ...pages: Page[]) {
  keptTabs.push(...pages.filter(page => isTab(page.route) && !keptTabs.includes(page)))
  const gone = stack.splice(from, Infinity, ...pages).filter(page => !pages.includes(page) && !keptTabs.includes(page))
  for (const page of gone.reverse()) page.closed(page.reply)
}

// One move at a time: a page that is opened right after `goBack()` waits until the browser has gone back.
let moves: Promise<unknown> = Promise.resolve()
const move = <T>(run: () => Promise<T>): Promise<T> => {
  const done = moves.then(run)
  moves = done.catch(() => {})
  return done
}
/** Settles when the moves requested so far are done. */
export const navigationEnd = () => moves

/** Set while the app itself goes back in the browser's history. */
let arrive: (() => void) | undefined
const travel = (steps: number) =>
  new Promise<boolean>(done => {
    // Only a browser that is full may have forgotten the entry; else it comes, however slow the phone.
    const lost = setTimeout(
      () => {
        arrive = undefined
        done(false)
      },
      history.length < 50 ? 10_000 : 1000,
    )
    arrive = () => {
      clearTimeout(lost)
      done(true)
    }
    // A web page in a frame writes its own steps into the same history: they are no pages of ours.
    const { navigation } = window as { navigation?: Navigation }
    const entry = navigation?.entries()[navigation.currentEntry!.index - steps]
    if (entry) navigation!.traverseTo(entry.key)
    else history.go(-steps)
  })
/** False: the browser keeps some fifty entries only, and the wanted one is gone. It then stands at its first. */
async function travelBack(steps: number) {
  if (await travel(steps)) return true
  while (await travel(1));
  return false
}

let opening = ''
export function openPage<R extends Route>(route: R, ...inputs: Inputs<R>): Promise<Page | undefined>
export async function openPage(route: Route, query?: Query, data?: unknown) {
  if (isTab(route)) return switchTab(route)
  const hash = address(route, query)
  if (hash === opening) return undefined // the second half of a double tap
  opening = hash
  return move(async () => {
    const page = await create(stack.at(-1)!.at + 1, parseAddress(hash)!, data)
    motion.value = 'page'
    history.pushState({ at: page.at }, '', hash)
    put(stack.length, page)
    return page
  }).finally(() => (opening = ''))
}

/** Opens what a text from outside names, with the query that it brings. False: no page of ours, nothing opens. */
export function openAddress(text: string, data?: unknown): boolean {
  const found = parseAddress(text)
  if (found) void openPage(found.route, found.query, data)
  return !!found
}

/** Settles with what the page answers, or with undefined when it is left without an answer. */
export async function openForResult<R extends Route>(route: R, ...inputs: Inputs<R>): Promise<ResultOf<R> | undefined> {
  const page = await openPage(route, ...inputs)
  return page && new Promise(done => (page.closed = answer => done(answer as ResultOf<R> | undefined)))
}

/** The new page also answers for the one whose place it takes. */
export function replacePage<R extends Route>(route: R, ...inputs: Inputs<R>): Promise<unknown>
export function replacePage(route: Route, query?: Query, data?: unknown) {
  return isTab(route)
    ? switchTab(route)
    : move(async () => {
        const hash = address(route, query)
        const old = stack.at(-1)!
        const page = await create(old.at, parseAddress(hash)!, data)
        if (!isTab(old.route)) [page.closed, old.closed] = [old.closed, page.closed]
        motion.value = 'none'
        history.replaceState({ at: page.at }, '', hash)
        put(stack.length - 1, page)
      })
}

const becomeOnly = async (make: () => Promise<Page>) => {
  const page = await make()
  const steps = stack.at(-1)!.at - 1
  if (steps > 0) await travelBack(steps)
  motion.value = 'none'
  page.at = 1
  history.replaceState({ at: 1 }, '', address(page.route, page.query))
  tabBar.hidden = false
  put(0, page)
  return page
}
/** Shows a tab as the user left it; all pages above the tabs close. */
export const switchTab = (route: TabRoute) => move(() => becomeOnly(() => create(1, { route, query: {} })))
/** Leaves all pages, the tabs too, for a new one. */
export const relaunch = (route: Route, query?: Query) =>
  move(() =>
    becomeOnly(() => {
      keptTabs.length = 0
      return create(1, parseAddress(address(route, query))!)
    }),
  )
/** Every page beneath this one starts anew where it stands; without it all do. */
export function remountPages(over?: Page) {
  motion.value = 'none'
  const stay = over ? stack.slice(stack.indexOf(over)) : []
  for (const page of mountedPages.value)
    if (!stay.includes(page)) Object.assign(page, { id: ++lastId, shown: false, reply: undefined })
}
/** More steps than there are pages lead to the home tab. */
export const goBack = (count = 1): Promise<unknown> =>
  move(async () => {
    const below = stack.at(-1 - count)
    if (count >= stack.at(-1)!.at) return becomeOnly(() => create(1, { route: home, query: {} }))
    if (!(await travelBack(count))) {
      if (!below) return becomeOnly(() => create(1, { route: home, query: {} }))
      history.replaceState({ at: below.at }, '', address(below.route, below.query))
    }
    return land(history.state.at)
  })

/** Goes back from a page, whatever has been opened over it. Nothing happens where the user has left it himself. */
export const closePage = async (page: Page | undefined, count = 1) => {
  if (page && stack.includes(page)) await goBack(stack.at(-1)!.at - page.at + count)
}

/* ---- the browser's and the phone's back key ---- */

/** The finger has already drawn the way back. */
export const swipe = { drawn: false }

/** Vant closes its popups by itself when the browser goes back. */
const vantPopup = () =>
  [...document.querySelectorAll<HTMLElement>('.van-popup:not(.van-toast,.van-notify)')].some(
    popup => !popup.closest('.under') && popup.checkVisibility({ visibilityProperty: true }),
  )

let turn = 0
/** Brings the pages to where the browser's history now stands. */
async function land(at: number, drawn = swipe.drawn) {
  motion.value = drawn ? 'none' : 'page'
  swipe.drawn = false
  const mine = ++turn
  const keep = () => stack.findLastIndex(page => page.at < at) + 1
  if (stack[keep()]?.at === at) return put(keep() + 1)
  const page = await create(at, parseAddress(location.hash) ?? { route: home, query: {} }) // after a reload, or forward again
  if (mine === turn) put(keep(), page)
}

async function follow(event: PopStateEvent) {
  if (arrive) {
    event.stopImmediatePropagation()
    arrive()
    arrive = undefined
    return
  }
  const top = stack.at(-1)!
  const typed = !event.state && parseAddress(location.hash)
  if (!event.state && !typed) {
    // an address that is no page of ours opens nothing
    event.stopImmediatePropagation()
    return history.back()
  }
  const at: number = event.state?.at ?? top.at + 1
  if (typed) {
    history.replaceState({ at }, '')
    if (isTab(typed.route)) {
      top.at = at
      return void switchTab(typed.route)
    }
  }
  const back = at < top.at
  const layer = back && closeTopLayer() // it lies over the page's popups
  const popup = back && !layer && vantPopup() // Vant closes it at this very event …
  if (!popup) event.stopImmediatePropagation() // … but would also close those of the pages below
  if (layer || popup || (back && top.hooks.back.some(hook => hook() === true))) return history.go(top.at - at)
  // The entry before the first page: here the app is left. Where there is nothing to go back to, it stays.
  if (at === 0) {
    history.back()
    return void setTimeout(() => history.state?.at === 0 && history.forward(), 300)
  }
  return land(at, event.hasUAVisualTransition)
}

const comeOrGo = () => {
  const top = stack.at(-1)
  if (top) setPageShown(top, document.visibilityState === 'visible')
}

/** Opens what the address names, and follows the browser from then on. Ends with the returned function. */
export async function startPages() {
  addEventListener('popstate', follow)
  document.addEventListener('visibilitychange', comeOrGo)
  if (!history.state?.at) {
    history.replaceState({ at: 0 }, '')
    history.pushState({ at: 1 }, '')
  }
  // Who opens a page meanwhile waits for this one.
  await move(async () => {
    put(0, await create(history.state.at, parseAddress(location.hash) ?? { route: home, query: {} }, phone.launchData))
  })
}
export function stopPages() {
  removeEventListener('popstate', follow)
  document.removeEventListener('visibilitychange', comeOrGo)
  stack.length = keptTabs.length = 0
  tabBar.hidden = false
  tabBar.badges = {}
}

/** Tells a page that it is seen, or no longer. */
export function setPageShown(page: Page, shown: boolean) {
  if (page.shown === shown) return
  page.shown = shown
  for (const hook of [...page.hooks[shown ? 'show' : 'hide']]) hook()
}

/* ---- what pages call ---- */

export const pageKey: InjectionKey<Page> = Symbol('page')
/** Name the route, `usePage<'pages/x'>()`, to get `query`, `data` and `answer` as `PageInputs` declares them. */
export function usePage<R extends Route = Route>() {
  const page = inject(pageKey)!
  const whileSeen =
    (go: typeof replacePage) =>
    async <To extends Route>(route: To, ...inputs: Inputs<To>) => {
      if (stack.at(-1) === page) await go(route, ...inputs)
    }
  return {
    query: page.query as ReceivedQuery<R>,
    /** Undefined after a reload. */
    data: page.data as DataOf<R> | undefined,
    get shown() {
      return page.shown
    },
    setTitle: (title: string) => void (page.title = title),
    /** For what comes after an answer of the host: the user may have gone on or back meanwhile. */
    close: (count?: number) => closePage(page, count),
    open: whileSeen(openPage),
    replace: whileSeen(replacePage),
    /** What `openForResult` gets when this page closes. */
    answer: (value: ResultOf<R>) => void (page.reply = value),
    /** The route of the page below, if there is one. */
    get below() {
      return stack[stack.indexOf(page) - 1]?.route
    },
  }
}

const on =
  <K extends keyof Hooks>(name: K) =>
  (hook: Hooks[K]) => {
    const hooks = inject(pageKey)!.hooks[name] as Hooks[K][]
    hooks.push(hook)
    if (getCurrentScope()) onScopeDispose(() => hooks.splice(hooks.indexOf(hook), 1))
  }
/** Each time the page comes to be seen: opened, returned to, or the app comes to the front. */
export const onShow = on('show')
export const onHide = on('hide')
/** The indicator ends when the returned promise does. */
export const onPullDown = on('pullDown')
export const onReachBottom = on('reachBottom')
export const onScroll = on('scroll')
/** True keeps the page. Only the user's own way back asks, `goBack()` doesn't. */
export const onBack = on('back')
export const onTitleButton = on('titleButton')

export const tabBar = reactive({
  hidden: false,
  badges: {} as Record<number, string | undefined>,
  show: () => void (tabBar.hidden = false),
  hide: () => void (tabBar.hidden = true),
  badge: (index: number, text?: string) => void (tabBar.badges[index] = text),
})

/** What the arrow in a title bar and a swipe from the edge do: as the phone's back key, but the first page leads home. */
export async function pressBack() {
  if (!stack.at(-1)!.hooks.back.some(hook => hook() === true)) await goBack()
}
