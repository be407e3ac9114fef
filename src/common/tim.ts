import { request, Unanswered, type Reply } from '@/config/request'
import { session } from '@/config/session'
import { toast } from '@/kit/dialogs'
import { listen } from '@/kit/events'
import { hasNetwork } from '@/kit/native'
import { isQuiet } from '@/kit/quiet'
import { storage } from '@/kit/storage'
import type { Member, Message } from './im'

/** The chat client is imported on first use. */
let loading: ReturnType<typeof load> | undefined
const load = async () => {
  const [{ im }] = await Promise.all([import('./im'), import('./im/chatEvents')])
  return im
}
const client = () =>
  (loading ??= load().catch(() => {
    loading = undefined
    throw new Unanswered('failed')
  }))

const pause = (ms: number) => new Promise<void>(done => setTimeout(done, ms))

/* ---- login ---- */

let owner: string | number | undefined
/** The host's last refusal of the chat account. Further tries with the same one say nothing. */
let lastRefusal = ''
/** A token that the host has rejected. Chat doesn't retry with it; it waits for another request to renew it. */
let rejectedToken = ''

/** Fetches the chat account and a fresh signature. The stored account identifies the user's own messages. */
async function identify() {
  const { token } = session
  if (token === rejectedToken) throw new Unanswered('login')
  if (!hasNetwork()) throw new Unanswered('offline')
  const { code, msg, data } = await request('im/home', {}, { isLogin: 2, isReturn: 1 }).catch(error => {
    if (error.why === 'login') rejectedToken = token
    throw error
  })
  if (code !== 200) {
    if (msg !== lastRefusal) toast(msg)
    lastRefusal = msg
    throw new Unanswered('refused')
  }
  lastRefusal = ''
  session.patch({ im: data.account })
  storage.set('imAccount', data.account)
  return data
}

async function logIn() {
  const im = await client()
  // Not at the first login: the page that the app opened on may already have calls waiting for it.
  if (owner !== undefined && owner !== session.user?.id) im.reset()
  owner = session.user?.id
  await im.login(identify).catch(refused)
  void TXIM.getChatDot()
}

/** If the service rejects the account or its signature, the whole app login ends. */
function refused(error: Error & { code?: number }) {
  if (error.code === 401 && session.user) {
    toast('登录失败')
    const isDebug = storage.get('isDebug') === 'dev' ? 'dev' : 'www'
    session.end({ clearStorage: true })
    storage.set('isDebug', isDebug)
  }
  throw error
}

listen('loggedOut', () => {
  void TXIM.loginOut()
  counting = undefined
  lastRefusal = ''
})

/* ---- the badge of the chat tab ---- */

let counting: Promise<void> | undefined
async function count() {
  if (!session.user) return
  const im = await client()
  if (!session.user || !im.isReady) return // logging in triggers a recount
  const { getUnreadCount, getMailData } = await import('./im/counts')
  await Promise.all([getUnreadCount(), getMailData()])
}

async function firstOf<Row>(call: Promise<Reply<{ reply: Row[] }>>): Promise<Row> {
  const isSilent = isQuiet()
  const { code, msg, data } = await call
  if (code === 200 && data?.[0]) return data[0]
  if (!isSilent) toast(msg || '用户不存在')
  throw new Unanswered('refused')
}

/** The app's interface to the chat service. Conversation ids are "C2C" + account or "GROUP" + group id. */
export const TXIM = {
  /**
   * Safe to call repeatedly. Rejects with an `ImError` if the service refuses the account, and with `Unanswered` if the
   * first try fails otherwise. Resolves after 10 s at the latest. After a failure or a silence it goes on connecting in
   * the background.
   */
  login(): Promise<void> {
    const failed = async () => (await client()).failedTry()
    const entered = session.user ? Promise.race([logIn(), failed(), pause(10_000)]) : Promise.resolve()
    entered.catch(() => {}) // the user has already been told, so callers needn't handle it
    return entered
  },
  async loginOut(): Promise<void> {
    if (loading) (await loading).logout()
  },
  /** 1: online. 2: offline, and a login has been started. */
  async getUserState(): Promise<1 | 2> {
    if ((await client()).isReady) return 1
    void TXIM.login()
    return 2
  },
  genAccount: async (userId: string | number): Promise<string> =>
    (await firstOf(request('im/genAccount', { user_ids: [userId] }, { json: true, isReturn: 1 }))).account,
  parseAccount: async (account: string): Promise<string> =>
    (await firstOf(request('im/parseAccount', { accounts: [account] }, { json: true, isReturn: 1 }))).user_id,
  /** All members of a group, in the service's order. */
  async getMemberList({ gid }: { gid: string }): Promise<Member[]> {
    const im = await client()
    const all: Member[] = []
    let offset = 0
    do {
      const page = await im.getGroupMemberList({ groupID: gid, count: 100, offset })
      all.push(...page.memberList)
      offset = page.offset
    } while (offset)
    return all
  },
  /** 2: the account is on the user's blacklist. */
  isInBlackList: async (account: string): Promise<1 | 2> =>
    (await (await client()).getBlacklist()).includes(account) ? 2 : 1,
  setMsgRead: async (conversationID: string): Promise<unknown> => (await client()).setMessageRead({ conversationID }),
  /** Also removes it from the pages that show it. */
  deleteMessage: async (message: Message): Promise<void> => (await client()).deleteMessage([message]),
  /** Recounts the chat tab's badge: unread messages, friend requests and notices. */
  getChatDot: (): Promise<void> => (counting ??= count().finally(() => (counting = undefined))),
}
