export type NetworkType = 'none' | '2g' | '3g' | '4g' | '5g' | 'wifi' | 'unknown'

/** What is asked of the phone itself, by name: `send` goes to it, `reply` comes back. Each part of `kit/device` adds its own. */
export interface Asks {}
type Send<E> = E extends { send: infer S } ? S : {}
type Answer<E> = E extends { reply: infer R } ? R : void

/** What the phone's shell puts on `window.phone` before the app starts. In a plain browser it may be missing. */
export interface Phone {
  platform: 'ios' | 'android'
  /** In px; the app draws beneath the status bar. */
  statusBarHeight: number
  networkType(): NetworkType
  /** Calls for each push notice that arrives or is tapped. */
  onPush?(hear: (event: any) => unknown): void
  ask<K extends keyof Asks>(kind: K, fields: Send<Asks[K]>): Promise<Answer<Asks[K]>>
}

interface Connection {
  type?: string
  effectiveType?: string
}
const browser: Phone = {
  platform: /iPhone|iPad|Macintosh/.test(navigator.userAgent) ? 'ios' : 'android',
  statusBarHeight: 0,
  networkType() {
    if (navigator.onLine === false) return 'none'
    const { type, effectiveType = 'unknown' } = (navigator as { connection?: Connection }).connection ?? {}
    // `effectiveType` alone is a guess from past loads, also on wifi
    return type === 'wifi'
      ? 'wifi'
      : type === 'cellular'
        ? (effectiveType.replace('slow-', '') as NetworkType)
        : 'unknown'
  },
  ask: kind => Promise.reject(new Error(`Nothing here can do "${kind as string}"`)),
}

export const phone: Phone = Object.assign(browser, (window as { phone?: Partial<Phone> }).phone)
export const networkType = () => phone.networkType()
