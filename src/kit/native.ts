export type NetworkType = 'none' | '2g' | '3g' | '4g' | '5g' | 'wifi' | 'unknown'

/** What is asked of the phone itself, by name: `send` goes to it, `reply` comes back. Each part of `kit/device` adds its own. */
export interface Asks {}
export type Send<E> = E extends { send: infer S } ? S : {}
export type Answer<E> = E extends { reply: infer R } ? R : void

export interface Phone {
  platform: 'ios' | 'android'
  /** Of the installed app, where the shell knows it. */
  version?: string
  /** In px; the app draws beneath the status bar. */
  statusBarHeight: number
  /** The `data` of the page that the app starts at, for a shell that opens a page directly. */
  launchData?: unknown
  networkType(): NetworkType
  /** Calls for each push notice that arrives or is tapped. */
  onPush(hear: (event: any) => unknown): void
  ask<K extends keyof Asks>(kind: K, fields: Send<Asks[K]>): Promise<Answer<Asks[K]>>
}

/** What the phone's shell may put on `window.phone` before the app starts. What it leaves out, the app does itself. */
export interface Shell extends Partial<Omit<Phone, 'ask'>> {
  /** `own` is the app's own way to do it. */
  ask?<K extends keyof Asks>(
    kind: K,
    fields: Send<Asks[K]>,
    own: () => Promise<Answer<Asks[K]>>,
  ): Promise<Answer<Asks[K]>>
}

interface Connection {
  type?: string
  effectiveType?: string
}
function networkOfBrowser(): NetworkType {
  if (navigator.onLine === false) return 'none'
  const { type, effectiveType = 'unknown' } = (navigator as { connection?: Connection }).connection ?? {}
  // `effectiveType` alone is a guess from past loads, also on wifi
  return type === 'wifi'
    ? 'wifi'
    : type === 'cellular'
      ? (effectiveType.replace('slow-', '') as NetworkType)
      : 'unknown'
}

interface Bridge {
  isNativePlatform?(): boolean
}
/** The app runs in a phone's web view, with plugins behind it, and not in a browser. */
export const installed = !!(window as { Capacitor?: Bridge }).Capacitor?.isNativePlatform?.()

/** Who hears of pushes, and of taps on notices. */
export const pushListeners: ((event: any) => unknown)[] = []
function onPush(hear: (event: any) => unknown) {
  pushListeners.push(hear)
  if (installed) void import('./shell/notices').then(({ listenForPushes }) => listenForPushes())
}

const { ask, ...given } = (window as { phone?: Shell }).phone ?? {}
// Loaded with the first thing that is asked: the app starts without it.
const own: Phone['ask'] = async (kind, fields) => (await import('./shell')).answer(kind, fields)

export const phone: Phone = {
  platform: /iPhone|iPad|Macintosh/.test(navigator.userAgent) ? 'ios' : 'android',
  statusBarHeight: parseFloat(getComputedStyle(document.documentElement).getPropertyValue('--status-bar')) || 0,
  networkType: networkOfBrowser,
  onPush,
  ...given,
  ask: (kind, fields) => (ask ? ask(kind, fields, () => own(kind, fields)) : own(kind, fields)),
}
export const networkType = () => phone.networkType()
