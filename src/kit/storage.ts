import type { Shape } from './shape'

/** The persistent storage's keys and value types. Each area declares its own. */
export interface Stored {
  fontPercent: number
  /** The host in use: "dev" for test, "www" for production. */
  isDebug: 'dev' | 'www'
}

/**
 * What stays on the phone when another user logs in: its own settings, and lists that name the owner of each entry.
 * Every key that isn't listed belongs to the user and goes with him.
 */
const phoneKeys: (keyof Stored)[] = [
  'fontPercent',
  'isDebug',
  'isVoice',
  'isDiy',
  'bookFontSize',
  'bookBgcTag',
  'clientid',
  'guestShareCode',
  'noDisturb',
  'unsent',
  'unsettledPayments',
]

// `?phone=2` gives a tab its own storage, so that two users can be logged in in one browser.
const phone = new URLSearchParams(location.search).get('phone') ?? '1'
const prefix = phone === '1' ? '' : `phone${phone}.`
const own = (key: string) => (prefix ? key.startsWith(prefix) : !/^phone\w+\./.test(key))

/** Undefined where the browser blocks it: there every access throws. */
const disk = (() => {
  try {
    return localStorage
  } catch {
    return undefined
  }
})()
/** What could not be stored, because the storage is full or blocked. It lasts until the app is closed. */
const unstored = new Map<string, string>()

function removeItem(key: string) {
  unstored.delete(key)
  disk?.removeItem(key)
}

/** A stored value of the wrong shape is as good as none. */
function get<K extends keyof Stored>(key: K, shape: Shape): Stored[K] | undefined
/** Unchecked, for flags that are only compared. */
function get(key: keyof Stored): unknown
function get(key: keyof Stored, shape?: Shape) {
  try {
    const value: unknown = JSON.parse(unstored.get(prefix + key) ?? disk?.getItem(prefix + key) ?? '')
    return !shape || shape(value) ? (value ?? undefined) : undefined
  } catch {
    return undefined
  }
}

function clearExcept(keys: (keyof Stored)[]) {
  const kept = keys.map(key => prefix + key)
  for (const key of [...Object.keys(disk ?? {}), ...unstored.keys()])
    if (own(key) && !kept.includes(key)) removeItem(key)
}

export const storage = {
  get,
  set<K extends keyof Stored>(key: K, value: Stored[K]) {
    const text = JSON.stringify(value)
    // The old value goes first: were it to outlast a failure, a restart would take it for the present one.
    removeItem(prefix + key)
    const write = () => disk!.setItem(prefix + key, text)
    try {
      write()
    } catch {
      try {
        // The home tab's copy only speeds up the start. A payment's mark, for one, must outlast it.
        disk!.removeItem(`${prefix}home`)
        write()
      } catch {
        unstored.set(prefix + key, text)
      }
    }
  },
  remove(...keys: (keyof Stored)[]) {
    for (const key of keys) removeItem(prefix + key)
  },
  /** Reads a value that another page has handed over, and removes it. */
  take<K extends keyof Stored>(key: K, shape: Shape): Stored[K] | undefined {
    const value = get(key, shape)
    storage.remove(key)
    return value
  },
  /** For a logout. Who doubts a payment logs in anew and tries again: that second payment must still ask first. */
  clear() {
    clearExcept(['unsettledPayments'])
  },
  /** For a change of user: the phone keeps its own settings. */
  clearUser() {
    clearExcept(phoneKeys)
  },
}
