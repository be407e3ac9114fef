import { shallowRef } from 'vue'
import { removeFiles, removeNotices } from '@/kit/device'
import { endLoading } from '@/kit/dialogs'
import { publish } from '@/kit/events'
import { fileStorage } from '@/kit/fileStorage'
import { address, openAddress, openForResult, stack } from '@/kit/pages'
import { isText, isTextOrNumber, recordWith } from '@/kit/shape'
import { storage } from '@/kit/storage'

/** The logged-in user, as the host sent it at login. */
export interface LoginRecord {
  token: string
  id: string | number
  username?: string
  nickname?: string
  avatar?: string
  mobile?: string
  email?: string
  /** "son": a merchant's sub-account. */
  mode?: string
  /** The chat account, known once chat has logged in. */
  im?: string
}

declare module '@/kit/storage' {
  interface Stored {
    userinfo: LoginRecord
    imAccount: string
    /** The id of the user whose login has run out: the storage still holds his data. */
    lastUser: string
  }
}

const readStored = () => {
  const stored = storage.get('userinfo', recordWith({ token: isText, id: isTextOrNumber }))
  return stored?.token ? stored : null
}
const record = shallowRef<LoginRecord | null>(readStored())
/** Whose data the open pages may show: a login that the chat service ends clears the storage, but closes no page. */
let latestId = record.value?.id
function save(user: LoginRecord) {
  record.value = user
  latestId = user.id
  storage.set('userinfo', user)
}

/** Somebody else may have logged in in another browser tab: what is stored is his by now. */
export const isStoredLogin = () => {
  const stored = readStored()
  return !!stored && String(stored.id) === String(record.value?.id)
}

/** The user's files, and the notices that still stand in the phone's list. */
const removeTraces = () =>
  Promise.all([
    removeFiles().catch(console.warn),
    removeNotices().catch(console.warn),
    fileStorage.clear().catch(() => {}),
  ])

/** The only owner of the login record: read `session.user`, never store a copy. */
export const session = {
  get user() {
    return record.value
  },
  /** How often another user than the last one has logged in: what was begun before must not go out now. */
  changesOfUser: 0,
  get token() {
    return record.value?.token ?? ''
  },
  /**
   * True if it is another user than the last one. Whatever was kept for that one has then been dropped, but the open
   * pages still show it.
   */
  start(user: LoginRecord): boolean {
    const lastUsers = [latestId, readStored()?.id ?? storage.get('lastUser', isText)]
    const isOther = lastUsers.some(id => id !== undefined && String(id) !== String(user.id))
    if (isOther) {
      session.changesOfUser++
      storage.clearUser()
      void removeTraces()
      session.end()
    }
    save(user)
    return isOther
  },
  /** Whose texts and forms this tab keeps, also while his login has run out. Undefined: a guest's. */
  get ownerId(): string | undefined {
    const id = record.value?.id ?? latestId ?? storage.get('lastUser', isText)
    return id === undefined ? undefined : String(id)
  },
  patch(changes: Partial<LoginRecord>) {
    if (!record.value) return
    session.takeUpRenewal()
    const isStored = isStoredLogin()
    record.value = { ...record.value, ...changes }
    if (isStored) storage.set('userinfo', record.value)
  },
  /** Another browser tab may have renewed the same user's token. */
  takeUpRenewal() {
    if (isStoredLogin()) record.value = readStored()
  },
  /**
   * Ends the login and publishes `loggedOut`. With `clearStorage`, which is only for a logout or a closed account, it
   * resolves once the user's files and notices are deleted too.
   */
  async end({ clearStorage = false } = {}) {
    const ownsStorage = !record.value || !readStored() || isStoredLogin()
    if (ownsStorage) {
      storage.remove('userinfo', 'imAccount')
      if (record.value) storage.set('lastUser', String(record.value.id)) // in a full storage there is room only now
    }
    record.value = null
    if (clearStorage && ownsStorage) storage.clear()
    publish('loggedOut')
    if (clearStorage && ownsStorage) await removeTraces()
  },
}

/* ---- opening the login page ---- */

let visit: { openedAt: number; ended: Promise<boolean> } | undefined
/** When the login page was last shown. A page that reloads on return must not reopen it at once. */
let lastSeen = -Infinity

/**
 * Opens the login page, once for all concurrent callers. True if the user goes on where he was. Another one, whose login
 * closes all pages, must not send what the last one had begun.
 */
export function openLogin() {
  lastSeen = performance.now()
  const { changesOfUser } = session
  visit ??= {
    openedAt: lastSeen,
    ended: openForResult('pages/login/login')
      .then(() => !!session.user && session.changesOfUser === changesOfUser)
      .finally(() => {
        visit = undefined
        lastSeen = performance.now()
      }),
  }
  return visit.ended
}

/** Handles a 401. True if the request may be resent. Only requests sent before the login page opened wait for it. */
export async function loginAgain(sentAt: number, waits: boolean): Promise<boolean> {
  endLoading()
  const open = visit ?? stack.some(page => page.route === 'pages/login/login')
  if (session.user) session.end()
  if (!open) {
    if (performance.now() - lastSeen < 1000) return false
    const ended = openLogin()
    return waits && ended
  }
  return waits && loginInProgress(sentAt)
}

/** Waits for the login page if it opened after the call left. True: its sender logged in there. */
export const loginInProgress = async (sentAt: number) => !!visit && sentAt < visit.openedAt && visit.ended

/**
 * True if logged in. Otherwise it opens the login page, runs `reload` after a login and returns false: the user must
 * tap again. Pass the host's login flag as `loggedIn` where there is one. It is for pages that guests may open, since
 * another user who logs in there stays on the page; elsewhere call `openLogin`.
 */
export async function requireLogin(loggedIn: unknown = session.user, reload?: () => unknown): Promise<boolean> {
  if (loggedIn) return true
  const page = stack.at(-1)!
  if (await openLogin()) reload?.()
  else if (session.user) openAddress(address(page.route, page.query))
  return false
}
