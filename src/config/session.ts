import { shallowRef } from 'vue'
import { endLoading } from '@/kit/dialogs'
import { publish } from '@/kit/events'
import { openForResult, stack } from '@/kit/pages'
import { isText, isTextOrNumber, recordWith } from '@/kit/shape'
import { storage } from '@/kit/storage'

/** Who is logged in, as the host gave it at the login. */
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
  /** His account at the chat service, known after its login. */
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
/** Who was here last, also after his login has ended. */
let lastId = record.value?.id
function keep(user: LoginRecord) {
  record.value = user
  storage.set('userinfo', user)
}

/** The one owner of the login record: everybody reads `session.user`, nobody stores a copy. */
export const session = {
  get user() {
    return record.value
  },
  get token() {
    return record.value?.token ?? ''
  },
  /** True: the pages that are open may show what belongs to somebody else. */
  start(user: LoginRecord): boolean {
    const isOther = lastId !== undefined && String(lastId) !== String(user.id)
    lastId = user.id
    keep(user)
    return isOther
  },
  patch(changes: Partial<LoginRecord>) {
    if (record.value) keep({ ...record.value, ...changes })
  },
  /** Everything that knows the user forgets him. `clearStorage` is for logout and a closed account only. */
  end({ clearStorage = false } = {}) {
    record.value = null
    storage.remove('userinfo')
    storage.remove('imAccount')
    if (clearStorage) storage.clear()
    publish('loggedOut')
  },
}

/* ---- the way to the login page and back ---- */

let visit: { openedAt: number; ended: Promise<boolean> } | undefined
/** When the login page was last seen: what a page reads as it shows again doesn't lead back there at once. */
let lastSeen = -Infinity

/** Opens the login page, once for all who ask meanwhile. True: somebody is logged in now. */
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

/**
 * After the host refused the current login. True: the call may go out again.
 * Only calls that left before the login page opened wait for it.
 */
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
 * True: go on. Else the login opens, `reload` runs after it, and the user taps again.
 * Where the host has said whether it knows the user, pass that as `loggedIn`.
 */
export async function requireLogin(loggedIn: unknown = session.user, reload?: () => unknown): Promise<boolean> {
  if (loggedIn) return true
  if (await visitLogin()) reload?.()
  return false
}
