export type NetworkType = 'none' | '2g' | '3g' | '4g' | '5g' | 'wifi' | 'unknown'

/**
 * Requests to the phone, by name: `send` is the input, `reply` the result. Modules declare their own, and
 * `docs/phones.md` says who answers each.
 */
export interface Asks {}
export type Send<E> = E extends { send: infer S } ? S : {}
export type Answer<E> = E extends { reply: infer R } ? R : void

export interface Phone {
  platform: 'ios' | 'android'
  /** The installed app's version, if the shell knows it. */
  version?: string
  /** In px; the app draws beneath the status bar. */
  statusBarHeight: number
  /** The `data` of the page that the app starts at, for a shell that opens a page directly. */
  launchData?: unknown
  networkType(): NetworkType
  /** Registers a listener for pushes that arrive or are tapped. */
  onPush(hear: (event: any) => unknown): void
  ask<K extends keyof Asks>(kind: K, fields: Send<Asks[K]>): Promise<Answer<Asks[K]>>
}

/** What the native shell may put on `window.phone` before launch. The app implements whatever it leaves out. */
export interface Shell extends Partial<Omit<Phone, 'ask'>> {
  /** `own` runs the app's own implementation. */
  ask?<K extends keyof Asks>(
    kind: K,
    fields: Send<Asks[K]>,
    own: () => Promise<Answer<Asks[K]>>,
  ): Promise<Answer<Asks[K]>>
}

/** Never "2g": a browser's `effectiveType` says that of any slow connection. Only a shell knows the generation. */
function networkOfBrowser(): NetworkType {
  if (navigator.onLine === false) return 'none'
  const { type } = (navigator as { connection?: { type?: string } }).connection ?? {}
  return type === 'cellular' ? '4g' : type === 'wifi' ? 'wifi' : 'unknown'
}

interface Bridge {
  isNativePlatform?(): boolean
}
/** Whether the app runs in a native web view with plugins, rather than in a browser. */
export const installed = !!(window as { Capacitor?: Bridge }).Capacitor?.isNativePlatform?.()

/** Listeners for pushes and for taps on notifications. */
export const pushListeners: ((event: any) => unknown)[] = []
function onPush(hear: (event: any) => unknown) {
  pushListeners.push(hear)
  if (installed) void import('./shell/notices').then(({ listenForPushes }) => listenForPushes())
}

export type Implementations = {
  [K in keyof Asks]?: (fields: Send<Asks[K]>) => Answer<Asks[K]> | Promise<Answer<Asks[K]>>
}
/** Own implementations that need more than the kit knows, such as the settings. The launch adds them. */
export const appImplementations: Implementations = {}

const { ask, ...given } = (window as { phone?: Shell }).phone ?? {}
/** A page in a plain browser, where shared links lead. */
export const inBrowser = !installed && !ask
// Imported on first use, to keep it out of the first screen.
const own: Phone['ask'] = async (kind, fields) => (await import('./shell')).answer(kind, fields)

export const phone: Phone = {
  platform: /iPhone|iPad|Macintosh/.test(navigator.userAgent) ? 'ios' : 'android',
  statusBarHeight: parseFloat(getComputedStyle(document.documentElement).getPropertyValue('--status-bar')) || 0,
  networkType: networkOfBrowser,
  onPush,
  ...given,
  ask: (kind, fields) => (ask ? ask(kind, fields, () => own(kind, fields)) : own(kind, fields)),
}
const networkType = () => phone.networkType()
/** 2G is too slow for the app and counts as none. */
export const hasNetwork = () => !['none', '2g'].includes(networkType())
