import { request, Unanswered, type Reply } from '@/config/request'
import { session } from '@/config/session'
import { toast } from '@/kit/dialogs'
import { listen } from '@/kit/events'
import { networkType } from '@/kit/native'
import { tabBar } from '@/kit/pages'
import { storage } from '@/kit/storage'
import type { Member, Message } from './im'

/** What the host has to tell the user. The pages of the notices add their fields. */
export interface NoticeSummary {
  unread_count: number | string
}

/** The client comes with the first login: a guest's phone never loads it. */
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

/* ---- who is in ---- */

let owner: string | number | undefined
let lastComplaint = ''
/** The host knows it no longer, or wants it renewed: whoever asks next finds out, and chat waits for the new one. */
let deadToken = ''

/** The account with a new signature. From here on the app knows which messages are the user's own. */
async function identify() {
  const { token } = session
  if (token === deadToken) throw new Unanswered('login')
  if (['none', '2g'].includes(networkType())) throw new Unanswered('offline')
  const { code, msg, data } = await request('im/home', {}, { isLogin: 2, isReturn: 1 }).catch(error => {
    if (error.why === 'login') deadToken = token
    throw error
  })
  if (code !== 200) {
    if (msg !== lastComplaint) toast(msg)
    lastComplaint = msg
    throw new Unanswered('failed')
  }
  session.patch({ im: data.account })
  storage.set('imAccount', data.account)
  return data
}

async function enter() {
  const im = await client()
  if (owner !== session.user?.id) im.logout()
  owner = session.user?.id
  await im.login(identify).catch(refused)
  void TXIM.getChatDot()
}

/** Where the service doesn't accept the account or its signature, the whole login is void. */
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
  tabBar.badge(2)
})

/* ---- the badge of the chat tab ---- */

let counting: Promise<void> | undefined
async function count() {
  if (!session.user) return
  const im = await client()
  if (!im.isReady) return // getting in counts again
  const [{ code, data }, { unreadCount }] = await Promise.all([
    request('notify/home', {}, { isReturn: 1 }),
    im.getFriendApplicationList(),
  ])
  if (code !== 200) return
  const sum = Number(data.unread_count) + unreadCount + im.getTotalUnreadMessageCount()
  tabBar.badge(2, sum ? String(sum) : undefined)
}

async function firstOf<Row>({ code, msg, data }: Reply<{ reply: Row[] }>): Promise<Row> {
  if (code === 200 && data[0]) return data[0]
  toast(msg || '用户不存在')
  throw new Unanswered('failed')
}

/** The chat service as the app uses it. Ids of conversations are "C2C" + account and "GROUP" + group id. */
export const TXIM = {
  /**
   * Shared by all who call meanwhile, harmless to repeat. Rejects when the service refuses the account. One that is slow or
   * down is waited for 10 s; then chat comes when it can.
   */
  login(): Promise<void> {
    const entered = session.user ? Promise.race([enter(), pause(10_000)]) : Promise.resolve()
    entered.catch(() => {}) // who doesn't wait for it has been told all the same
    return entered
  },
  async loginOut(): Promise<void> {
    if (loading) (await loading).logout()
  },
  /** 1: the own account is online. If it isn't, it is on its way. */
  async getUserState(): Promise<1 | 2> {
    if ((await client()).isReady) return 1
    void TXIM.login()
    return 2
  },
  genAccount: async (userId: string | number): Promise<string> =>
    (await firstOf(await request('im/genAccount', { user_ids: [userId] }, { json: true, isReturn: 1 }))).account,
  parseAccount: async (account: string): Promise<string> =>
    (await firstOf(await request('im/parseAccount', { accounts: [account] }, { json: true, isReturn: 1 }))).user_id,
  /** Everybody in a group, in the order of the service. */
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
  /** 2: in one's own black list. */
  isInBlackList: async (account: string): Promise<1 | 2> =>
    (await (await client()).getBlacklist()).includes(account) ? 2 : 1,
  setMsgRead: async (conversationID: string): Promise<unknown> => (await client()).setMessageRead({ conversationID }),
  /** Also takes it out of the pages that show it. */
  deleteMessage: async (message: Message): Promise<void> => (await client()).deleteMessage([message]),
  /** Counts again what the chat tab's badge shows: unread messages, friend requests and notices. */
  getChatDot: (): Promise<void> => (counting ??= count().finally(() => (counting = undefined))),
}
