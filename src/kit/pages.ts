import { until } from '@vueuse/core'
import {
  computed,
  getCurrentScope,
  hasInjectionContext,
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
import { isOutdated, ownBuild } from './deployment'
import { modal, toast } from './dialogs'
import { backPressUndone, goBackInHistory, handleOwnStep, noteOpenPages, startHistory, undoBackPress } from './history'
import { closeTopLayer } from './layers'
import { installed, phone } from './native'
import { networkErrorText } from './unanswered'
import { loadView } from './views'

export type Query = Record<string, string | number | undefined>

/**
 * What each page takes and gives, declared in the `api.ts` of the area that owns it:
 * `'pages/x': { query: { id: Id; tab?: 'new' }; data: Row; result: Choice }`. Leave out what the page doesn't have.
 * A route that isn't declared takes and gives nothing: the compiler then wants "never".
 */
export interface PageInputs {}
/** Fails to compile when a key of `PageInputs` is no route. */
type DeclaredRoute<R extends Route = keyof PageInputs> = R
/** What a route declares under `Key`. A caller that leaves the route open, as `usePage()` does, gets `OfAnyRoute`. */
type Declared<R, Key extends string, Absent, OfAnyRoute> = Route extends R
  ? OfAnyRoute
  : R extends DeclaredRoute
    ? Key extends keyof PageInputs[R]
      ? PageInputs[R][Key]
      : Absent
    : Absent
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

/** A page's lifecycle hooks. */
interface Hooks {
  show: () => unknown
  hide: () => unknown
  pullDown: () => unknown
  reachBottom: () => unknown
  scroll: (top: number) => unknown
  /** Runs when the user goes back (key, swipe, arrow). Returning true keeps the page. */
  back: () => boolean | void
  titleButton: () => unknown
}

/** `at` is the page's index in the browser history, which keeps the stack and the history in step. */
export interface Page {
  id: number
  at: number
  readonly route: Route
  readonly window: PageWindow
  /** The query of the page's address, as strings. */
  readonly query: Record<string, string>
  /** What the opener passed outside the URL, such as records or secrets. Lost on a reload. */
  data: unknown
  title: string
  hidesButton?: boolean
  /** True while the page runs something that must not end without a question, such as a live. */
  isBusy: () => boolean
  shown: boolean
  readonly view: Component
  readonly hooks: { [K in keyof Hooks]: Hooks[K][] }
  /** Called once, when the page closes, with its result. */
  closed: (answer: unknown) => void
  reply: unknown
}

const home = tabs[0].route
export const isTab = (route: Route): route is TabRoute => tabs.some(tab => tab.route === route)

/** The page stack. The last page is on top. */
export const stack = shallowReactive<Page[]>([])
/** Tab pages that have been opened stay alive. */
const keptTabs = shallowReactive<Page[]>([])
/** All mounted pages, in a stable order: moving a page's element would reset its scroll position. */
export const mountedPages = computed(() => [...keptTabs, ...stack.filter(page => !keptTabs.includes(page))])
export const topPage = computed(() => stack.at(-1))
/**
 * The transition for the last navigation. 'none' if the browser or a swipe has already animated it, or nothing slides.
 */
export const motion = shallowRef<'page' | 'none'>('none')

/* ---- addresses ---- */

export function address(route: Route, query: Query = {}) {
  const isGiven = (value: unknown) => value !== undefined && value !== null // which the host may have sent
  const pairs = Object.entries(query).flatMap(([name, value]) => (isGiven(value) ? [[name, String(value)]] : []))
  return `#/${route}${pairs.length ? `?${new URLSearchParams(pairs)}` : ''}`
}

/** Parses "/pages/order/order_list?status=1". Undefined if it names no route. */
export function parseAddress(text: string): { route: Route; query: Record<string, string> } | undefined {
  const [, path, search] = /^#?\/?([^?]*)\??(.*)$/s.exec(text)!
  if (!Object.hasOwn(routes, path!)) return undefined
  return { route: path as Route, query: Object.fromEntries(new URLSearchParams(search)) }
}

/* ---- opening and closing pages ---- */

let lastId = 0
async function create(at: number, { route, query }: { route: Route; query: Record<string, string> }, data?: unknown) {
  const kept = keptTabs.find(page => page.route === route)
  if (kept) return kept
  const view = await loadView(route).catch(async error => {
    // With the dev server, what fails is the page's code.
    if (import.meta.env.MODE === 'development') toast(String(error), { ms: 10_000 })
    else if (history.state.reloaded !== ownBuild && (await isOutdated())) await reloadAt(at, address(route, query))
    else toast(networkErrorText)
    throw error
  })
  const window: PageWindow = routes[route]
  const page = reactive<Page>({
    id: ++lastId,
    at,
    route,
    window,
    query,
    data: data && typeof data === 'object' ? markRaw(data) : data,
    title: window.title ?? '澄岫视界',
    isBusy: () => false,
    shown: false,
    view: markRaw(view),
    hooks: { show: [], hide: [], pullDown: [], reachBottom: [], scroll: [], back: [], titleButton: [] },
    closed: () => {},
    reply: undefined,
  }) as Page
  return page
}

/** The only place that changes the stack. It calls `closed` on each page that it removes. */
function put(from: number, ...pages: Page[]) {
  keptTabs.push(...pages.filter(page => isTab(page.route) && !keptTabs.includes(page)))
  const gone = stack.splice(from, Infinity, ...pages).filter(page => !pages.includes(page) && !keptTabs.includes(page))
  if (installed) noteOpenPages(stack.map(({ at, route, query }) => ({ at, hash: address(route, query) })))
  for (const page of gone.reverse()) page.closed(page.reply)
}

// Navigations are queued: a page opened right after `goBack()` waits until the browser has gone back.
let moves: Promise<unknown> = Promise.resolve()
const move = <T>(run: () => Promise<T>): Promise<T> => {
  const done = moves.then(run)
  moves = done.catch(() => {})
  return done
}
/** Settles when the moves requested so far are done. */
export const navigationEnd = () => moves

/** Opens a page with the host's new build. */
async function reloadAt(at: number, hash: string) {
  // Such a page may hold what the user has typed.
  const isAsked = stack.some(page => page.at < at && page.hooks.back.length)
  const question = '应用已更新，需要重新载入才能继续，前面页面中填写的内容不会保留。要重新载入吗？'
  if (isAsked && !(await modal({ content: question, ok: '重新载入', outlivesPage: true }))) return
  const present: number = history.state.at
  if (at < present) await goBackInHistory(present - at)
  // A cache may send the old build again, which would reload for ever.
  history[at > present ? 'pushState' : 'replaceState']({ at, reloaded: ownBuild }, '', hash)
  location.reload()
  await new Promise(() => {})
}

let opening = ''
export function openPage<R extends Route>(route: R, ...inputs: Inputs<R>): Promise<Page | undefined>
export async function openPage(route: Route, query?: Query, data?: unknown) {
  if (isTab(route)) return switchTab(route)
  const hash = address(route, query)
  if (hash === opening) return undefined // the second half of a double tap
  opening = hash
  return move(async () => {
    const opener = stack.at(-1)!
    const page = await create(opener.at + 1, parseAddress(hash)!, data)
    if (stack.at(-1) !== opener) return undefined // the user went back while the page's code was loading
    motion.value = 'page'
    history.pushState({ at: page.at }, '', hash)
    put(stack.length, page)
    return page
  }).finally(() => (opening = ''))
}

/** Opens an address that the host sent, with its query. False if it names no route; nothing opens then. */
export function openAddress(text: string, data?: unknown): boolean {
  const found = parseAddress(text)
  if (found) void openPage(found.route, found.query, data)
  return !!found
}

/** Resolves to the page's result, or to undefined if it closes without one. */
export async function openForResult<R extends Route>(route: R, ...inputs: Inputs<R>): Promise<ResultOf<R> | undefined> {
  const page = await openPage(route, ...inputs)
  return page && new Promise(done => (page.closed = answer => done(answer as ResultOf<R> | undefined)))
}

/** A caller waiting for the replaced page's result gets that of the new page. */
export function replacePage<R extends Route>(route: R, ...inputs: Inputs<R>): Promise<unknown>
export function replacePage(route: Route, query?: Query, data?: unknown) {
  return isTab(route)
    ? switchTab(route)
    : move(async () => {
        const hash = address(route, query)
        const old = stack.at(-1)!
        const page = await create(old.at, parseAddress(hash)!, data)
        await backPressUndone() // called from `onBack`, this would else overwrite the entry of the page below
        if (stack.at(-1) !== old) return // the user went back while the page's code was loading
        if (!isTab(old.route)) [page.closed, old.closed] = [old.closed, page.closed]
        motion.value = 'none'
        history.replaceState({ at: page.at }, '', hash)
        put(stack.length - 1, page)
      })
}

const resetStackTo = async (make: () => Promise<Page>) => {
  const page = await make()
  await backPressUndone()
  // The app may have been unmounted while the page's code was loading.
  if (!stack.length) return page
  const steps = stack.at(-1)!.at - 1
  if (steps > 0) await goBackInHistory(steps)
  motion.value = 'none'
  page.at = 1
  history.replaceState({ at: 1 }, '', address(page.route, page.query))
  tabBar.hidden = false
  put(0, page)
  return page
}
const openAnew = (route: Route, query?: Query) => {
  keptTabs.length = 0
  return create(1, parseAddress(address(route, query))!)
}
/** Closes all pages. A busy one gets a back press instead, and asks the user. */
async function leaveAll(open: () => Promise<Page>) {
  const busy = stack.findLast(page => page.isBusy())
  if (!busy) return move(() => resetStackTo(open))
  if (busy !== stack.at(-1)) await closePage(busy, 0)
  await pressBack()
}
/** Shows a tab as the user left it; all pages above the tabs close. */
export const switchTab = (route: TabRoute) => leaveAll(() => create(1, { route, query: {} }))
/** Closes all pages, including the tabs, and opens a new one. */
export const relaunch = (route: Route, query?: Query) => leaveAll(() => openAnew(route, query))
/** For another user: closes even busy pages and opens the tab below them anew; without one, the home tab. */
export const startOver = () =>
  move(() => resetStackTo(() => openAnew(stack[0] && isTab(stack[0].route) ? stack[0].route : home)))
/** Going back past the first page leads to the home tab. */
export const goBack = (count = 1): Promise<unknown> =>
  move(async () => {
    await backPressUndone() // after a dialog that the back key has closed, the browser is still one entry too low
    const below = stack.at(-1 - count)
    if (count >= stack.at(-1)!.at) return resetStackTo(() => create(1, { route: home, query: {} }))
    if (!(await goBackInHistory(count))) {
      if (!below) return resetStackTo(() => create(1, { route: home, query: {} }))
      history.replaceState({ at: below.at }, '', address(below.route, below.query))
    }
    return syncWithHistory(history.state.at)
  })

/** Closes a page and any opened over it. Does nothing if the user has already left it. */
export const closePage = async (page: Page | undefined, count = 1) => {
  if (page && stack.includes(page)) await goBack(stack.at(-1)!.at - page.at + count)
}

/* ---- the browser's and the phone's back key ---- */

/** `drawn`: an edge swipe has already animated the way back. */
export const swipe = { drawn: false }

let latestSync = 0
/** Updates the stack to match the browser's current history entry. */
async function syncWithHistory(at: number, drawn = swipe.drawn) {
  motion.value = drawn ? 'none' : 'page'
  swipe.drawn = false
  const syncId = ++latestSync
  const keep = () => stack.findLastIndex(page => page.at < at) + 1
  if (stack[keep()]?.at === at) return put(keep() + 1)
  // After a reload, or going forward, the entry has no page yet.
  const page = await create(at, parseAddress(location.hash) ?? { route: home, query: {} }).catch(error => {
    if (syncId === latestSync) history.go(stack.at(-1)!.at - at) // return to the page that is still shown
    throw error
  })
  if (syncId === latestSync) put(keep(), page)
}

async function onPopState(event: PopStateEvent) {
  event.stopImmediatePropagation() // Vant would close its popups on every page
  if (handleOwnStep()) return
  const top = stack.at(-1)
  if (!top) return void (history.state?.at === 0 && history.forward()) // the first page is still loading
  const typed = !event.state && parseAddress(location.hash)
  if (!event.state && !typed) return history.back() // an address that names no route opens nothing
  const at: number = event.state?.at ?? top.at + 1
  if (typed) {
    history.replaceState({ at }, '')
    if (isTab(typed.route)) {
      top.at = at
      return void switchTab(typed.route)
    }
  }
  const back = at < top.at
  const stay = () => undoBackPress(top.at - at)
  if (back && (closeTopLayer(top.id) || top.hooks.back.some(hook => hook() === true))) return stay()
  // A page may be alone because the phone has ended the app: it leads home. Only the tabs leave the installed app.
  if (at === 0 && installed && !isTab(top.route)) {
    stay()
    return void goBack()
  }
  // The entry before the first page: leave the app, or return if there is nothing before it.
  if (at === 0) {
    if (installed) phone.ask('quit', {}).catch(() => {})
    else history.back()
    return void setTimeout(() => history.state?.at === 0 && history.forward(), 300)
  }
  return syncWithHistory(at, event.hasUAVisualTransition)
}

const onVisibilityChange = () => {
  const top = stack.at(-1)
  if (top) setPageShown(top, document.visibilityState === 'visible')
}

/** Opens the page in the URL and follows the browser history until `stopPages`. */
export async function startPages() {
  addEventListener('popstate', onPopState)
  document.addEventListener('visibilitychange', onVisibilityChange)
  startHistory()
  // Queue navigation behind the first page.
  await move(async () => {
    put(0, await create(history.state.at, parseAddress(location.hash) ?? { route: home, query: {} }, phone.launchData))
  })
}
export function stopPages() {
  removeEventListener('popstate', onPopState)
  document.removeEventListener('visibilitychange', onVisibilityChange)
  stack.length = keptTabs.length = 0
  tabBar.hidden = false
  tabBar.badges = {}
}

/** Sets a page's visibility and runs its show or hide hooks. */
export function setPageShown(page: Page, shown: boolean) {
  if (page.shown === shown) return
  page.shown = shown
  for (const hook of [...page.hooks[shown ? 'show' : 'hide']]) hook()
}

/* ---- the API for pages ---- */

export const pageKey: InjectionKey<Page> = Symbol('page')
/** The page of the calling component. Undefined for what belongs to none, such as a service that all pages share. */
export const ownPage = () => (hasInjectionContext() ? inject(pageKey, undefined) : undefined)
/**
 * The calling component's page. Under other pages it stays mounted, and keeps its place.
 * Name the route, `usePage<'pages/x'>()`, to get `query`, `data` and `answer` as `PageInputs` declares them.
 */
export function usePage<R extends Route = Route>() {
  const page = ownPage()!
  const ifOnTop =
    (go: typeof replacePage) =>
    async <To extends Route>(route: To, ...inputs: Inputs<To>) => {
      if (stack.at(-1) === page) await go(route, ...inputs)
    }
  return {
    query: page.query as ReceivedQuery<R>,
    /** Undefined after a reload. */
    data: page.data as DataOf<R> | undefined,
    /**
     * False under another page, in the background, and once it is closed. What moves by itself stops then, such as a
     * swipe: `:autoplay="page.shown ? 3000 : 0"`.
     */
    get shown() {
      return page.shown && stack.includes(page)
    },
    /** False under another page. Behind another app it stays true, so that what ends there isn't lost. */
    get isOnTop() {
      return stack.at(-1) === page
    },
    get isClosed() {
      return !stack.includes(page)
    },
    setTitle: (title: string) => void (page.title = title),
    /** While `isBusy` is true, a tap on the way to a tab leads back to this page, and its `onBack` asks. */
    guard: (isBusy: () => boolean) => void (page.isBusy = isBusy),
    /** Shows or hides the title bar's button, which the route declares. */
    showButton: (isShown: boolean) => void (page.hidesButton = !isShown),
    // For use after an `await`, when the user may have navigated: `close` waits until the page is on top again, the others
    // do nothing.
    async close(count?: number) {
      await until(() => page.shown || !stack.includes(page)).toBe(true)
      await closePage(page, count)
    },
    open: ifOnTop(openPage),
    replace: ifOnTop(replacePage),
    /** What `openForResult` gets when this page closes. */
    answer: (value: ResultOf<R>) => void (page.reply = value),
    /** For `onBack`: closes the page and the one below, which may ask first. */
    async passBack() {
      const below = stack[stack.indexOf(page) - 1]
      await closePage(page)
      await new Promise(done => setTimeout(done)) // whoever has awaited this page, such as a form's submit, goes on first
      if (below && stack.at(-1) === below) await pressBack()
    },
    /** The route of the page below, if there is one. */
    get below() {
      return stack[stack.indexOf(page) - 1]?.route
    },
  }
}

const on =
  <K extends keyof Hooks>(name: K) =>
  (hook: Hooks[K]) => {
    const hooks = ownPage()!.hooks[name] as Hooks[K][]
    hooks.push(hook)
    if (getCurrentScope()) onScopeDispose(() => hooks.splice(hooks.indexOf(hook), 1))
  }
/** Runs each time the page becomes visible: when opened, returned to, or the app comes to the foreground. */
export const onShow = on('show')
export const onHide = on('hide')
/** Runs when the page comes back to the top or the foreground, but not as it opens. */
export function onReturn(hook: () => unknown) {
  const page = ownPage()!
  let hasShown = page.shown
  onShow(() => {
    if (hasShown) void hook()
    hasShown = true
  })
}
/** The indicator ends when the returned promise does. */
export const onPullDown = on('pullDown')
export const onReachBottom = on('reachBottom')
export const onScroll = on('scroll')
/** Returning true keeps the page. It runs only when the user goes back, not for `goBack()`. */
export const onBack = on('back')
export const onTitleButton = on('titleButton')

export const tabBar = reactive({
  hidden: false,
  badges: {} as Record<number, string | undefined>,
  show: () => void (tabBar.hidden = false),
  hide: () => void (tabBar.hidden = true),
  badge: (index: number, text?: string) => void (tabBar.badges[index] = text),
})

/** For the title bar's arrow and the edge swipe: like the back key, except that the first page leads home. */
export async function pressBack() {
  if (!stack.at(-1)!.hooks.back.some(hook => hook() === true)) await goBack()
}
