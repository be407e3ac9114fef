import { shallowRef } from 'vue'
import { endLoading } from '@/kit/dialogs'
import { publish } from '@/kit/events'
import { openForResult, stack } from '@/kit/pages'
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
  }
}

const stored = storage.get('userinfo', recordWith({ token: isText, id: isTextOrNumber }))
const record = shallowRef<LoginRecord | null>(stored?.token ? stored : null)
/** The last user's id, kept after the login has ended. */
let lastId = record.value?.id
function save(user: LoginRecord) {
  record.value = user
  storage.set('userinfo', user)
}

/** The only owner of the login record: read `session.user`, never store a copy. */
export const session = {
  get user() {
    return record.value
  },
  get token() {
    return record.value?.token ?? ''
  },
  /** True if the user has changed, so that open pages may still show the previous user's data. */
  start(user: LoginRecord): boolean {
    const isOther = lastId !== undefined && String(lastId) !== String(user.id)
    lastId = user.id
    save(user)
    return isOther
  },
  patch(changes: Partial<LoginRecord>) {
    if (record.value) save({ ...record.value, ...changes })
  },
  /** Ends the login and publishes `loggedOut`. `clearStorage` is only for a logout or a closed account. */
  end({ clearStorage = false } = {}) {
    record.value = null
    storage.remove('userinfo')
    storage.remove('imAccount')
    if (clearStorage) storage.clear()
    publish('loggedOut')
  },
}

/* ---- opening the login page ---- */

let visit: { openedAt: number; ended: Promise<boolean> } | undefined
/** When the login page was last shown. A page that reloads on return must not reopen it at once. */
let lastSeen = -Infinity

/** Opens the login page, once for all concurrent callers. True if somebody is logged in afterwards. */
function visitLogin() {
  lastSeen = performance.now()
  visit ??= {
    openedAt: lastSeen,
    ended: openForResult('pages/login/login')
      .then(() => !!session.user)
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
    const ended = visitLogin()
    return waits && ended
  }
  return waits && loginInProgress(sentAt)
}

/** Waits for the login page if it opened after the call left. True: somebody logged in there. */
export const loginInProgress = async (sentAt: number) => !!visit && sentAt < visit.openedAt && visit.ended

/**
 * True if logged in. Otherwise it opens the login page, runs `reload` after a login and returns false: the user must
 * tap again. Pass the host's login flag as `loggedIn` where there is one.
 */
export async function requireLogin(loggedIn: unknown = session.user, reload?: () => unknown): Promise<boolean> {
  if (loggedIn) return true
  if (await visitLogin()) reload?.()
  return false
}
