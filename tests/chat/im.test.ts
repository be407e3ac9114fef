/*
 * Tests the app's chat client against the sandbox's chat service: login, delivery over failing
 * connections, history, lists, friends, groups and special messages. `openChat` starts the app as
 * users_1 on a connection that the test can cut, silence or hang. `phoneOf` plays another user, or
 * another device of the same one, by talking to the service directly, so the app's troubles don't
 * touch it. A test breaks the connection, acts on either side, mends it and compares the app's
 * state with the other client's or with the service's own records. Timers are put back to real
 * ones after each test.
 */
import { afterEach, describe, expect, onTestFinished, test, vi } from 'vitest'
import type { Calls, Frame } from '@/common/im/contract'
import type { Message } from '@/common/im'
import type { Data, Send } from '@/config/request'
import { people, receive, type Connection } from '../../sandbox'
import { log } from '../../sandbox/core/log'
import { addMembers, administrator, sendSystemNotice, makeGroup, sendAs } from '../../sandbox/services/chat'
import { sign } from '../../sandbox/services/chat/accounts'
import { befriend } from '../../sandbox/services/chat/friends'
import { accountStateOf } from '../../sandbox/services/chat/store'
import { openApp, pause, settle, shopper } from '../support/app'
import { loseLogin } from '../support/logInAgain'
import { refuseOnce } from '../support/presets'

/** Another user's client, on its own connection. */
function phoneOf(userID: string, userSig = sign(userID)) {
  // Holds replies as well as news, in the order in which the service sent them; `ask` and `heard`
  // each pick their part.
  const frames: any[] = []
  const line: Connection = { path: '/im', send: frame => void frames.push(frame) }
  /** The service's reply, or {`code`, `message`} for a refusal. */
  const ask = <C extends keyof Calls>(call: C, data: Send<Calls[C]>): Data<Calls[C]> => {
    const id = crypto.randomUUID()
    receive(line, JSON.stringify({ id, call, data }))
    // The reply is looked up right after the call, which works because the sandbox answers before
    // `receive` returns. The test for `undefined` matters: a successful call may answer `null`,
    // and that must come back as `null`, not as a refusal.
    const { data: answer, ...refusal } = frames.find(frame => frame.id === id)
    return answer === undefined ? refusal : answer
  }
  // Logs in at once, since the calls that follow need an account. A rejected signature doesn't
  // throw; `entered` then holds the refusal.
  const entered = ask('login', { userID, userSig })
  const shared: Pick<Message, 'cloudCustomData' | 'atUserList' | 'conversationType'> = {
    cloudCustomData: '',
    atUserList: [],
    conversationType: 'C2C',
  }
  return {
    ask,
    entered,
    // `more` is spread last, so a caller can replace the defaults, such as `conversationType` to
    // write to a group.
    write: (to: string, text: string, more: Partial<Send<Calls['sendMessage']>> = {}) =>
      ask('sendMessage', { ...shared, ID: crypto.randomUUID(), to, type: 'TIMTextElem', payload: { text }, ...more }),
    /** A message of the app's own kinds; answers its id. */
    send(to: string, payload: { data: string; description: string; extension: string }) {
      const ID = crypto.randomUUID()
      ask('sendMessage', { ...shared, ID, to, type: 'TIMCustomElem', payload })
      return ID
    },
    heard: () => frames.flatMap(({ news }) => (news?.what === 'received' ? [news.message as Message] : [])),
  }
}

/** The app, with a chat connection that can fail. */
async function openChat(
  trouble: { isDown?: boolean; isDeaf?: boolean; forges?: boolean } = {},
  stored: Record<string, unknown> = {},
) {
  const app = await openApp('', { as: shopper, stored })
  // The tests change this object while the app runs, and the socket below reads it at each frame.
  // So trouble can begin and end in the middle of a connection.
  const line = { isDeaf: false, frames: [] as Frame[], ...trouble }
  const sockets: WebSocket[] = []
  let hanging: WebSocket | undefined
  vi.stubGlobal(
    'WebSocket',
    class extends WebSocket {
      constructor(url: string) {
        super(url)
        // Other sockets work undisturbed and aren't counted, so `cut` and `hang` hit the latest
        // chat connection.
        if (!url.endsWith('/im')) return
        sockets.push(this)
        const { connection: end } = this as unknown as { connection: Connection }
        const { send } = end
        // Wraps the service's end of the line. A dropped frame is lost on the way to the app,
        // while what the app sends still arrives and is carried out. This makes the case of a call
        // that succeeded without the caller knowing.
        end.send = frame => {
          if (line.isDeaf || hanging === this) return
          line.frames.push(frame as Frame)
          send(frame)
        }
        // Closes in a later task, after the constructor has returned and the app could attach its
        // handlers.
        if (line.isDown) setTimeout(() => this.close())
      }
      override send(text: string) {
        // A signature begins with its expiry in milliseconds. Turning the leading 1 into a 2 moves
        // that time far ahead without signing it anew.
        super.send(line.forges ? text.replace('"userSig":"1', '"userSig":"2') : text)
      }
    },
  )
  const { im } = await import('@/common/im')
  const { TXIM } = await import('@/common/tim')
  const { tabBar } = await import('@/kit/pages')
  const { session } = await import('@/config/session')
  // Ends the login also when a test fails, so that its client doesn't go on into the next one.
  onTestFinished(() => session.end())
  const received: Message[] = []
  // Keeps the message objects themselves, not copies. What the app marks on them later, such as
  // `isDeleted`, can therefore be read here.
  im.on('received', messages => received.push(...messages))
  const cut = () => sockets.at(-1)!.close()
  /** The present connection stays open, but brings nothing any more. */
  const hang = () => void (hanging = sockets.at(-1))
  return { ...app, im, TXIM, tabBar, session, line, received, cut, hang }
}

const texts = (messages: Message[]) => messages.map(({ payload }) => (payload as { text: string }).text)
const friend = 'users_2'
const text = (words: string, to = friend) => ({ to, payload: { text: words } })

afterEach(() => void vi.useRealTimers())

describe('login', () => {
  // The signatures are functions, so each is made when its test runs. In the third case the
  // leading digit of the expiry becomes 9: the time is far off, but the rest no longer matches it.
  test.each([
    ['of another account', () => sign('users_3')],
    ['that has expired', () => sign(friend, Date.now() - 1)],
    ['with a forged expiry', () => sign(friend).replace(/^\d/, '9')],
    ['that is malformed', () => ''],
  ])('the service refuses a signature %s', (_, signature) => {
    expect(phoneOf(friend, signature()).entered).toMatchObject({ code: 401 })
  })

  test('concurrent calls share one login, and logging in again is harmless', async () => {
    const { TXIM, im, sentTo, see } = await openChat()
    await see('商城')
    // Two logins at once and a third afterwards must lead to a single request to `im/home`.
    await Promise.all([TXIM.login(), TXIM.login()])
    await TXIM.login()
    expect(im.isReady).toBe(true)
    expect(sentTo('im/home').length).toBe(1)
    expect(JSON.parse(localStorage.userinfo).im).toBe('users_1')
    expect(JSON.parse(localStorage.imAccount)).toBe('users_1')
  })

  test('a page that returns without a login doesn’t ask for one by reading its chat data again', async () => {
    const { im, see } = await openChat()
    await see('商城')
    await loseLogin()
    const { quietly } = await import('@/kit/quiet')
    // The reason is caught and turned into the result at once, so the rejection is already handled
    // while the test waits and looks at the address.
    const outcome = quietly(() => im.getMyProfile()).catch(({ why }) => why)
    await settle()
    expect(window.location.hash).not.toContain('login')
    expect(await outcome).toBe('login')
  })

  // The app sends the altered signature itself here, and the service answers 401. That clears the
  // stored login, whereas `isDebug`, which belongs to the environment and not to the user, must
  // survive.
  test('only a refused account ends the app’s login; the environment is kept', async () => {
    const { TXIM, see } = await openChat({ forges: true })
    localStorage.setItem('isDebug', '"dev"')
    await expect(TXIM.login()).rejects.toMatchObject({ name: 'ImError', code: 401 })
    await see('登录失败')
    expect(Object.keys(localStorage)).toEqual(['isDebug'])
    expect(localStorage.isDebug).toBe('"dev"')
  })

  // The number is the time during which login must still be waiting. With a service that is down
  // it may fail at once; with a silent one it must end between 9.9 and 10.1 s.
  test.each([
    ['down', { isDown: true }, 0],
    ['silent', { isDeaf: true }, 9_900],
  ])('with the service %s, login tells so in time, keeps the session and connects later', async (_, trouble, ms) => {
    vi.useFakeTimers()
    const { TXIM, im, line } = await openChat(trouble)
    const ended = vi.fn()
    // Reports the end of the login whether it succeeds or fails. It isn't awaited, because the
    // faked clock has to be moved first.
    void TXIM.login().catch(ended).then(ended)
    await vi.advanceTimersByTimeAsync(ms)
    if (ms) expect(ended).not.toHaveBeenCalled()
    await vi.advanceTimersByTimeAsync(200)
    expect(ended).toHaveBeenCalled()
    expect(localStorage.userinfo).toContain('token')
    Object.assign(line, { isDown: false, isDeaf: false })
    // Nothing is asked of the client in these 30 s: it has to find its way back to the service by
    // itself.
    await vi.advanceTimersByTimeAsync(30_000)
    expect(im.isReady).toBe(true)
  })

  test('whoever asks for something connects at once, however long the service has been down', async () => {
    vi.useFakeTimers()
    const { TXIM, im, line } = await openChat({ isDown: true })
    void TXIM.login()
    // After 63 s without a service the client may be waiting for its next attempt. The request
    // below must not wait for that: it has one second to connect, log in and get its answer.
    await vi.advanceTimersByTimeAsync(63_000)
    line.isDown = false
    const profile = im.getMyProfile()
    await vi.advanceTimersByTimeAsync(1000)
    expect(await profile).toMatchObject({ userID: 'users_1' })
  })
})

describe('messages', () => {
  test('messages missed while disconnected arrive once and in order; a lost reply sends nothing twice', async () => {
    const { TXIM, im, line, cut, received } = await openChat()
    await TXIM.login()
    const other = phoneOf(friend)
    other.write('users_1', '一')
    await vi.waitFor(() => expect(texts(received)).toEqual(['一']))
    const groups = (await im.getGroupList()).length
    // From here the service still receives and carries out the app's calls, but no reply and no
    // news reaches the app.
    line.isDeaf = true
    const message = im.create('text', text('在吗'))
    const shown = vi.fn()
    im.on('sent', shown)
    const sent = im.sendMessage(message)
    const made = im.createGroup({ name: '茶会', memberList: ['users_3'] })
    // The page is told of the message before the service has confirmed it, which is why it can be
    // shown as `sending`.
    expect(shown).toHaveBeenCalledWith(message)
    expect(message.status).toBe('sending')
    await vi.waitFor(() => expect(texts(other.heard())).toEqual(['在吗']))
    other.write('users_1', '二')
    other.write('users_1', '三')
    await settle()
    // The order matters: were the line cut first, the new connection would be deaf as well.
    line.isDeaf = false
    cut()
    await Promise.all([sent, made])
    expect(message.status).toBe('success')
    // The group was made on the old line and its reply was lost. Asking again must return that
    // group, so the count rises by one and not by two.
    expect((await im.getGroupList()).length).toBe(groups + 1)
    // `filter(Boolean)` drops messages without a text, such as the notices of the new group.
    expect(texts(received).filter(Boolean)).toEqual(['一', '二', '三'])
    expect(texts(other.heard())).toEqual(['在吗'])
    const { messageList } = await im.getMessageList({ conversationID: `C2C${friend}` })
    expect(texts(messageList.slice(-4))).toEqual(['一', '在吗', '二', '三'])
    // The third from the end is 在吗. It must be the very object that the test has created, since a
    // page that holds it sees its status change there.
    expect(messageList.at(-3)).toBe(message)
  })

  test('a message written just after a change of the network goes out once, over a new connection', async () => {
    const { TXIM, im, hang } = await openChat()
    await TXIM.login()
    const other = phoneOf(friend)
    // The login above runs in real time; from here the test moves the clock itself.
    vi.useFakeTimers()
    // Unlike `isDeaf`, this silences the present socket alone. A connection that the client opens
    // instead works, and the message has to get through on it within 14 s.
    hang()
    const message = im.create('text', text('我出门了'))
    void im.sendMessage(message)
    await vi.advanceTimersByTimeAsync(14_000)
    expect(message.status).toBe('success')
    expect(texts(other.heard())).toEqual(['我出门了'])
  })

  test('a message without a receipt is marked as failed; resending doesn’t duplicate it', async () => {
    const { TXIM, im, line } = await openChat()
    await TXIM.login()
    const other = phoneOf(friend)
    vi.useFakeTimers()
    line.isDeaf = true
    const message = im.create('text', text('写了很久的一段话'))
    // The failure is turned into a value right away, so that it doesn't count as unhandled while
    // the clock moves on.
    const sent = im.sendMessage(message).catch(error => error)
    await vi.advanceTimersByTimeAsync(16_000)
    expect(await sent).toMatchObject({ code: 408, message: '网络异常，请检查网络' })
    expect(message.status).toBe('fail')
    // The failed message is stored, so it would outlive the app; after the successful resending
    // the store is empty again.
    expect(localStorage.unsent).toContain('写了很久的一段话')
    line.isDeaf = false
    // The service did get the message the first time, and it is now sent twice more. The other
    // side must still have it once.
    const again = [im.sendMessage(message), im.sendMessage(message)]
    await vi.advanceTimersByTimeAsync(14_000) // the silent connection is being replaced
    await Promise.all(again)
    expect(message.status).toBe('success')
    expect(texts(other.heard())).toEqual(['写了很久的一段话'])
    expect(localStorage.unsent).toBe('[]')
  })

  test('unsent messages survive a restart, and those that had arrived appear once', async () => {
    const old = {
      type: 'TIMTextElem',
      from: 'users_1',
      to: friend,
      conversationType: 'C2C',
      conversationID: `C2C${friend}`,
    }
    // Each message has its own text as `ID`, which makes the two easy to tell apart. Both were
    // still `sending` when the app ended.
    const unsent = ['到了', '没到'].map(words => ({ ...old, ID: words, payload: { text: words }, status: 'sending' }))
    const { TXIM, im, line } = await openChat({ isDown: true }, { unsent })
    // Puts the first message into the service under the ID that the phone has stored. The app has
    // to find by that ID that it had arrived, and mark the other one as failed.
    sendAs('users_1', friend, '到了', { ID: '到了' })
    line.isDown = false
    await TXIM.login()
    const { messageList } = await im.getMessageList({ conversationID: `C2C${friend}` })
    const stand = messageList.filter(({ ID }) => unsent.some(message => message.ID === ID))
    expect(stand.map(({ ID, status }) => [ID, status])).toEqual([
      ['到了', 'success'],
      ['没到', 'fail'],
    ])
    const other = phoneOf(friend)
    await im.sendMessage(messageList.at(-1)!)
    expect(texts(other.heard())).toEqual(['没到'])
  })

  test('a message written before the chat account is known is listed among the unsent ones', async () => {
    const { TXIM, im, session } = await openChat()
    await TXIM.login()
    // The block makes the sending fail, so that the message ends up among the unsent ones.
    phoneOf(friend).ask('addToBlacklist', { userIDList: ['users_1'] })
    // Without the account in the session the message is created with its sender unknown. The
    // account is put back before the list is read, and the message must still be found in it.
    session.patch({ im: undefined })
    const message = im.create('text', text('刚登录'))
    await im.sendMessage(message).catch(() => {})
    session.patch({ im: 'users_1' })
    expect((await im.getMessageList({ conversationID: `C2C${friend}` })).messageList).toContain(message)
  })

  test('a blocked sender is refused and told so', async () => {
    const { TXIM, im } = await openChat()
    await TXIM.login()
    phoneOf(friend).ask('addToBlacklist', { userIDList: ['users_1'] })
    const message = im.create('text', text('在吗'))
    await expect(im.sendMessage(message)).rejects.toMatchObject({ code: 403, message: '对方已拒收你的消息' })
    expect(message.status).toBe('fail')
    expect(await TXIM.isInBlackList(friend)).toBe(1)
  })

  test('a file is uploaded before its message is sent, and its path can’t be overwritten', async () => {
    const { TXIM, im, sent } = await openChat()
    await TXIM.login()
    const path = `${location.origin}/files/pic/deer.png`
    // The name says text and the type says HTML. The stored file gets a new name that keeps the
    // ending of the original, and the message keeps the name the user knows.
    const file = { path, name: '路线.txt', size: 9, type: 'text/html' }
    const message = await im.sendMessage(im.create('file', { to: friend, payload: { file } }))
    const { fileUrl, fileName } = message.payload as { fileUrl: string; fileName: string }
    expect([fileName, fileUrl]).toEqual(['路线.txt', expect.stringMatching(/\/files\/im\/[\w-]+\.txt$/)])
    expect((await fetch(fileUrl)).status).toBe(200)
    // Takes the key from the upload the app has just made and uses it for the same address again.
    // The service must refuse with 403, or a file could be changed after its message was sent.
    const { key } = sent.find(({ fields }) => fields.key)!.fields
    expect((await fetch(`${fileUrl}?key=${key}`, { method: 'PUT', body: new Blob(['other']) })).status).toBe(403)
  })

  test('a large file gets more than a minute to upload', async () => {
    const { TXIM, im } = await openChat()
    await TXIM.login()
    // The spy lets the real function run, so the upload works, and merely notes the limit that was
    // asked for: 80,000 ms for this file of a million bytes.
    const timeout = vi.spyOn(AbortSignal, 'timeout')
    onTestFinished(() => timeout.mockRestore())
    const film = Object.assign(new File([new Uint8Array(1_000_000)], '采茶.mp4'), { path: 'blob:film' })
    await im.sendMessage(im.create('file', { to: friend, payload: { file: film } }))
    expect(timeout).toHaveBeenCalledWith(80_000)
  })

  test('concurrent marks on a card are both kept, and nobody can change anything else in another’s message', async () => {
    const { TXIM, im } = await openChat()
    await TXIM.login()
    const extension = (...accounts: string[]) => JSON.stringify({ hasReceive: accounts })
    const card = im.create('custom', { to: friend, payload: { data: 'redBag', extension: extension() } })
    await im.sendMessage(card)
    const other = phoneOf(friend)
    // The other user tries to change the card, naming the version that he believes to be current.
    const change = (version: number, more: object) => {
      const payload = { data: 'redBag', description: '', extension: extension(friend), ...more }
      return other.ask('modifyMessage', { ID: card.ID, version, payload, cloudCustomData: '' })
    }
    // Made before the other's mark, so it carries the old version and lists users_1 alone. Were it
    // accepted, it would wipe out that mark.
    const stale = { ...card, payload: { data: 'redBag', description: '', extension: extension('users_1') } } as Message
    // Three changes that are not one's own mark: another description, a mark in the name of
    // users_1, and another field of the extension. They are refused with 2481 and leave the
    // version as it is, so the proper mark after them still fits version 0.
    for (const more of [
      { description: '改过的' },
      { extension: extension('users_1') },
      { extension: '{"explain":"1"}' },
    ])
      expect(change(0, more)).toMatchObject({ code: 2481 })
    expect(change(0, {})).toMatchObject({ version: 1 })
    await expect(im.modifyMessage(stale)).rejects.toMatchObject({ code: 2480 })
    // By now the record holds the other's mark.
    expect(card).toMatchObject({ version: 1, payload: { extension: extension(friend) } })
    // The second try starts from the updated record and adds its mark to the one already there,
    // which makes version 2.
    const both = { data: 'redBag', description: '', extension: extension(friend, 'users_1') }
    await im.modifyMessage({ ...card, payload: both } as Message)
    expect(card).toMatchObject({ version: 2, payload: both })
  })

  test('a shown message keeps its words and its card, whatever the service says of them later', async () => {
    const { TXIM, im } = await openChat()
    await TXIM.login()
    const other = phoneOf(friend)
    const quote = { data: 'quote', description: '好', extension: '{"payload":{"text":"借我10元"}}' }
    const packet = { data: 'redBag', description: '7', extension: '{"explain":"恭喜"}' }
    const ids = [quote, packet].map(payload => other.send('users_1', payload))
    const { messageList } = await im.getMessageList({ conversationID: `C2C${friend}` })
    const modify = (ID: string, payload: object) =>
      other.ask('modifyMessage', { ID, version: 0, cloudCustomData: '', payload: payload as Message['payload'] })
    // The app has read both messages by now. The changed sum in the quote must not show at all,
    // and of the packet's changes only the list `hasFinish` is taken over; description and
    // greeting stay.
    modify(ids[0]!, { ...quote, extension: '{"payload":{"text":"借我10000元"}}' })
    modify(ids[1]!, { ...packet, description: '8', extension: '{"explain":"没了","hasFinish":["users_2"]}' })
    // The packet is changed last, so once its new version is here, the change to the quote has had
    // its turn too.
    await vi.waitFor(() => expect(messageList.at(-1)!.version).toBe(1))
    expect(messageList.slice(-2).map(({ payload }) => payload)).toEqual([
      quote,
      { ...packet, extension: '{"explain":"恭喜","hasFinish":["users_2"]}' },
    ])
  })

  test('a message can be revoked for all within two minutes, and deleted for oneself', async () => {
    const { TXIM, im } = await openChat()
    await TXIM.login()
    const [old, fresh] = [sendAs('users_1', friend, '旧的'), sendAs('users_1', friend, '新的')]
    // One second more than the two minutes allowed. It is set on the service's record before the
    // app reads the list.
    old.time -= 121
    const { messageList } = await im.getMessageList({ conversationID: `C2C${friend}` })
    const [older, newer] = messageList.slice(-2) as [Message, Message]
    await expect(im.revokeMessage(older)).rejects.toMatchObject({ message: '消息超过2分钟无法撤回' })
    await im.revokeMessage(newer)
    await im.deleteMessage([older])
    expect([newer.isRevoked, older.isDeleted]).toEqual([true, true])
    const other = phoneOf(friend)
    const seen = other.ask('getMessageList', { conversationID: 'C2Cusers_1' }).messageList.slice(-2)
    // For the other user the deleted message is still there, as deletion concerns one's own list,
    // while the revoked one has lost its text.
    expect(texts(seen)).toEqual(['旧的', ''])
    expect(other.ask('revokeMessage', { ID: fresh.ID })).toMatchObject({ code: 403 })
  })

  test('history is complete, whichever way it is paged', async () => {
    const { TXIM, im } = await openChat()
    await TXIM.login()
    // A group of its own, so that the history holds these 90 messages and the notices that
    // `isText` filters out.
    const { groupID } = makeGroup('users_1', { memberList: [friend] })
    const now = Math.floor(Date.now() / 1000)
    // Some messages share a second, and one second has more than a batch holds.
    const times = Array.from({ length: 90 }, (_, i) => now + (i < 30 ? i : i < 50 ? 30 : i))
    // The text is the message's index. Messages 0 to 29 have a second each, 30 to 49 share one,
    // and 50 to 89 have their own again.
    for (const [i, time] of times.entries()) sendAs(friend, groupID, String(i), { time })
    const conversationID = `GROUP${groupID}`
    const all = times.map((_, i) => String(i))
    const isText = ({ type }: Message) => type === 'TIMTextElem'

    const pages: Message[] = []
    let cursor: string | undefined
    for (let isCompleted = false; !isCompleted;) {
      const page = await im.getMessageList({ conversationID, nextReqMessageID: cursor })
      // Each page is older than the one before but runs from old to new in itself, so it goes in
      // front as a whole.
      pages.unshift(...page.messageList)
      ;({ nextReqMessageID: cursor, isCompleted } = page)
    }
    expect(texts(pages.filter(isText))).toEqual(all)

    // Message 40 lies in the middle of the crowded second, where paging by time alone could most
    // easily skip or repeat something.
    const from = pages.find(({ payload }) => (payload as { text?: string }).text === '40')!
    for (const by of ['time', 'sequence'] as const) {
      const found: Message[] = []
      for (const direction of [1, 0] as const) {
        // Forward begins at the message itself and backward one step before, so the two halves
        // meet without overlapping. By time that means from second 30 onward, which includes 30 to
        // 49, and from second 29 back.
        let place = from[by] - (direction ? 0 : 1)
        for (let isCompleted = false; !isCompleted;) {
          const start = by === 'time' ? { time: place } : { sequence: place }
          const batch = await im.getMessageListHopping({ conversationID, direction, ...start })
          if (direction) found.push(...batch.messageList)
          else found.unshift(...batch.messageList)
          place = by === 'time' ? batch.nextMessageTime : batch.nextMessageSequence
          isCompleted = batch.isCompleted
        }
      }
      expect(texts(found.filter(isText))).toEqual(all)
    }
  })
})

test('the list and the badge follow what is read, pinned and deleted', async () => {
  const { TXIM, im, tabBar, session } = await openChat()
  await TXIM.login()
  // The badge appears some time after the login; the numbers to compare with are taken once it is
  // there.
  await vi.waitFor(() => expect(tabBar.badges[2]).toBeTruthy())
  const before = im.getTotalUnreadMessageCount()
  const badge = Number(tabBar.badges[2])
  const other = phoneOf(friend)
  other.write('users_1', '在吗')
  // This message asks to be left out of the unread count and of the list's preview. So the badge
  // grows by one for two messages, and 在吗 stays the last one shown.
  other.write('users_1', '不算数', { noUnread: true, notLast: true })
  await vi.waitFor(() => expect(tabBar.badges[2]).toBe(String(badge + 1)))
  expect(im.conversations[0]).toMatchObject({ unreadCount: 1, lastMessage: { messageForShow: '在吗' } })
  await im.pinConversation({ conversationID: 'C2Cusers_3', isPinned: true })
  // Pinned, it stands above the conversation that has just received a message.
  expect(im.conversations[0]!.conversationID).toBe('C2Cusers_3')
  await TXIM.setMsgRead(`C2C${friend}`)
  expect(im.getTotalUnreadMessageCount()).toBe(before)
  await im.deleteConversation({ conversationID: `C2C${friend}` })
  expect(im.conversations.some(({ conversationID }) => conversationID === `C2C${friend}`)).toBe(false)
  await vi.waitFor(() => expect(tabBar.badges[2]).toBe(String(badge)))
  session.end()
  await vi.waitFor(() => expect([im.conversations.length, tabBar.badges[2]]).toEqual([0, undefined]))
})

test('a very long message adds little to the conversation list, which a slow line must load', () => {
  phoneOf(friend).write('users_1', '长'.repeat(30_000))
  const { conversations } = phoneOf('users_1').entered!
  const talk = conversations.find(({ conversationID }) => conversationID === `C2C${friend}`)!
  expect(talk.lastMessage!.messageForShow).toMatch(/^长+$/)
  // 30,000 characters would take far more than this; the preview has to be cut by the service,
  // since its login answer is read directly here.
  expect(JSON.stringify(talk).length).toBeLessThan(6000)
})

test('conversations stay hidden after a logout in the middle of a busy chat', async () => {
  const { TXIM, im, session } = await openChat()
  await TXIM.login()
  const other = phoneOf(friend)
  for (const text of ['一', '二', '三']) {
    other.write('users_1', text) // the last one is still queued when the login ends
    await settle()
  }
  session.end()
  // Gives a queued update time to run. Handled after the end of the login, it would fill the
  // emptied list again.
  await pause()
  expect(im.conversations).toEqual([])
})

describe('long lists', () => {
  const neighbours = Array.from({ length: 120 }, (_, at) => `neighbour_${at + 1}`)
  const ids = (rows: { conversationID: string }[]) => rows.map(({ conversationID }) => conversationID)
  /** The list as the service has it. */
  function conversationsOf(account: string) {
    const phone = phoneOf(account)
    // The login answers with the first page of the list; while an answer carries `next`, there is
    // more to ask for.
    const pages = [phone.entered!]
    while (pages.at(-1)!.next) pages.push(phone.ask('getConversationList', { next: pages.at(-1)!.next! }))
    return pages.flatMap(({ conversations }) => conversations)
  }

  test('the newest conversations come first, and a reconnect brings only what has changed', async () => {
    const { TXIM, im, line, cut } = await openChat()
    // The times rise with the number, so neighbour_120 is the newest of them and the order is
    // fixed.
    for (const [at, account] of neighbours.entries()) sendAs(account, 'users_1', '早', { time: 1_700_000_000 + at })
    const all = conversationsOf('users_1')
    await TXIM.login()
    // Right after the login the first 30 conversations are there; the rest follows by itself.
    expect(ids(im.conversations)).toEqual(ids(all).slice(0, 30))
    // More than 100 with 30 conversations loaded: the total comes from the service and isn't
    // summed up from what the app has so far. It must not change when the rest arrives.
    const unread = im.getTotalUnreadMessageCount()
    expect(unread).toBeGreaterThan(100)
    await vi.waitFor(() => expect(ids(im.conversations)).toEqual(ids(all)))
    expect(im.getTotalUnreadMessageCount()).toBe(unread)

    line.isDeaf = true
    const tablet = phoneOf('users_1')
    tablet.ask('pinConversation', { conversationID: 'C2Cneighbour_7', isPinned: true })
    tablet.ask('deleteConversation', { conversationID: 'C2Cneighbour_8' })
    for (const text of ['一', '二']) sendAs(neighbours[8]!, 'users_1', text)
    await settle()
    line.isDeaf = false
    // Emptied before the cut, so that the frames counted below are those of the new connection.
    line.frames = []
    cut()
    await vi.waitFor(() => expect(ids(im.conversations)).toEqual(ids(conversationsOf('users_1'))))
    // Picks the news on conversations that are changed or gone. Three entries are expected for
    // four changes, because the two messages of neighbour_9 end in one entry with the later text.
    const told = line.frames.flatMap(frame =>
      'news' in frame ? (frame.news.conversation ?? frame.news.gone ?? []) : [],
    )
    expect(told).toMatchObject([
      { conversationID: 'C2Cneighbour_7', isPinned: true },
      'C2Cneighbour_8',
      { lastMessage: { messageForShow: '二' } },
    ])
  })

  test('a list that was answered before the line was cut lacks what came since, so it is read again', async () => {
    const { TXIM, im, line, cut } = await openChat()
    await TXIM.login()
    line.isDeaf = true
    // The service answers this reading, but the answer is lost. The friend is deleted next, by
    // another device, so handing out that first answer after the reconnect would bring users_3
    // back.
    const reading = im.getFriendList()
    await settle()
    phoneOf('users_1').ask('deleteFriend', { userIDList: ['users_3'] })
    line.isDeaf = false
    cut()
    expect((await reading).map(({ userID }) => userID)).not.toContain('users_3')
  })

  test('a restarted service doesn’t know what has changed, so the lists begin anew', async () => {
    const { TXIM, im, cut } = await openChat()
    await TXIM.login()
    await im.getFriendList()
    const state = accountStateOf('users_1')
    // Without its log the account has no record of changes, as after a restart. The two deletions
    // go straight into the state and are announced to nobody, so only a complete new reading can
    // show them.
    state.log = undefined
    state.participants.delete('C2Cusers_3')
    state.friends.delete('users_3')
    await pause()
    cut()
    await vi.waitFor(() => expect(ids(im.conversations)).not.toContain('C2Cusers_3'))
    await vi.waitFor(() => expect(im.friends.map(({ userID }) => userID)).toEqual([...state.friends.keys()]))
  })

  test('friends are read once, and each change comes by itself', async () => {
    const { TXIM, im, session } = await openChat()
    for (const account of neighbours) befriend('users_1', account)
    await TXIM.login()
    // Two readings at once share the same calls. The log at the end shows two, one for each page,
    // where separate readings would need four; the later reading adds none either.
    await Promise.all([im.getFriendList(), im.getFriendList()])
    const { friends } = accountStateOf('users_1')
    const accounts = () => im.friends.map(({ userID }) => userID)
    await vi.waitFor(() => expect(accounts()).toEqual([...friends.keys()]))
    // The changes come from another device and from the service itself, and the app must take them
    // over without reading the list again.
    phoneOf('users_1').ask('updateFriend', { userID: 'neighbour_5', remark: '小五' })
    phoneOf('users_1').ask('deleteFriend', { userIDList: ['neighbour_6'] })
    befriend('users_1', 'neighbour_500')
    await vi.waitFor(() => expect(accounts()).toEqual([...friends.keys()]))
    expect((await im.getFriendList()).find(({ userID }) => userID === 'neighbour_5')!.remark).toBe('小五')
    expect(log().filter(({ what }) => what === 'getFriendList')).toHaveLength(2) // one for each page
    session.end()
    await vi.waitFor(() => expect(im.friends).toEqual([]))
  })
})

test('strangers become friends by a request, or at once where that is allowed', async () => {
  const { TXIM, im } = await openChat()
  await TXIM.login()
  const [stranger, other] = ['users_7', phoneOf('users_7')]
  const relation = async () => (await im.checkFriend({ userIDList: [stranger] }))[0]!.relation
  // Clears what lies between the two from before, so that the request made below is the first in
  // the list.
  other.ask('deleteFriendApplication', { userID: 'users_1' })
  expect(await relation()).toBe('SNS_TYPE_NO_RELATION')
  // 30539 stands for a request that waits for its answer. The remark given with it takes effect
  // once it is accepted, as the friend's profile shows below.
  expect(await im.addFriend({ to: stranger, wording: '你好', remark: '伙计' })).toMatchObject({ code: 30539 })
  expect(other.ask('getFriendApplicationList', {}).friendApplicationList[0]).toMatchObject({ wording: '你好' })
  other.ask('acceptFriendApplication', { userID: 'users_1' })
  expect(await relation()).toBe('SNS_TYPE_BOTH_WAY')
  expect((await im.getFriendProfile({ userIDList: [stranger] }))[0]!.remark).toBe('伙计')
  await im.deleteFriend({ userIDList: [stranger] })
  // With this setting the same call answers 0 and both are friends at once, without an acceptance.
  other.ask('updateMyProfile', { allowType: 'ALLOW_TYPE_ALLOW_ANY' })
  expect(await im.addFriend({ to: stranger })).toMatchObject({ code: 0 })
  expect(await relation()).toBe('SNS_TYPE_BOTH_WAY')
})

describe('groups', () => {
  test('all members are listed, a hundred per call', async () => {
    const { TXIM } = await openChat()
    await TXIM.login()
    // Adds 250 people, ids 100 to 349, so that at a hundred per call the members need at least
    // three calls.
    for (let id = 100; id < 350; id++) people.add({ ...people.get(1)!, id })
    const { groupID } = makeGroup('users_1', { memberList: people.all.map(({ id }) => `users_${id}`) })
    const other = makeGroup('users_1', { memberList: [friend] })
    // Both groups are read at the same time, which shows that the pages of one list don't get into
    // the other. The set of accounts reveals a page that was read twice or left out.
    const [all, two] = await Promise.all([groupID, other.groupID].map(gid => TXIM.getMemberList({ gid })))
    expect([new Set(all!.map(({ userID }) => userID)).size, two!.length]).toEqual([people.all.length, 2])
    await expect(TXIM.getMemberList({ gid: 'none' })).rejects.toMatchObject({ code: 404 })
  })

  // users_1 is the owner, users_2 and users_3 are admins, users_4 and users_5 members, users_6 isn't in it.
  test.each<[string, boolean, ...{ [C in keyof Calls]: [C, Omit<Send<Calls[C]>, 'groupID'>] }[keyof Calls]]>([
    ['users_4', false, 'updateGroupProfile', { name: '新名字' }],
    ['users_2', true, 'updateGroupProfile', { name: '新名字' }],
    ['users_4', false, 'deleteGroupMember', { userIDList: ['users_5'] }],
    ['users_2', false, 'deleteGroupMember', { userIDList: ['users_5', 'users_3'] }],
    ['users_2', true, 'deleteGroupMember', { userIDList: ['users_5'] }],
    ['users_2', false, 'setGroupMemberRole', { userID: 'users_4', role: 'admin' }],
    ['users_2', false, 'setGroupMemberMuteTime', { userID: 'users_1', muteTime: 60 }],
    ['users_4', false, 'setGroupMemberNameCard', { userID: 'users_5', nameCard: '笨蛋' }],
    ['users_4', true, 'setGroupMemberNameCard', { nameCard: '小四' }],
    ['users_2', false, 'dismissGroup', {}],
    ['users_1', false, 'quitGroup', {}],
    ['users_1', true, 'dismissGroup', {}],
    ['users_6', false, 'getGroupMemberList', {}],
    ['users_6', false, 'getMessageList', { conversationID: 'GROUP' }],
  ])('%s is allowed (%s) to call %s %o', async (account, may, call, data) => {
    const owner = phoneOf('users_1')
    // Each case gets a group of its own, so a removal or a dismissal in one row can't affect the
    // next.
    const { groupID } = owner.ask('createGroup', { name: '群', memberList: [2, 3, 4, 5].map(id => `users_${id}`) })
    for (const userID of ['users_2', 'users_3']) owner.ask('setGroupMemberRole', { groupID, userID, role: 'admin' })
    // The rows can't know the new group's id. It goes into `conversationID` for the call that
    // reads messages and into `groupID` for the others.
    const sent = 'conversationID' in data ? { conversationID: `GROUP${groupID}` } : { ...data, groupID }
    const answer = phoneOf(account).ask(call, sent as never) as { code?: number } | null
    // A permitted call answers `null` or data without a `code`, so `undefined` means that it went
    // through.
    expect(answer?.code).toBe(may ? undefined : 403)
  })

  test('joining a group with approval waits for an admin; removed and muted members can’t send', async () => {
    const { TXIM, im } = await openChat()
    await TXIM.login()
    const { groupID } = await im.createGroup({ name: '茶会', joinOption: 'approval', memberList: ['users_3'] })
    const other = phoneOf(friend)
    const write = () => other.write(groupID, '大家好', { conversationType: 'GROUP' })
    expect(other.ask('joinGroup', { groupID })).toEqual({ status: 'waiting' })
    expect(write()).toMatchObject({ code: 403 })
    expect((await im.getGroupApplicationList({ groupID })).map(({ userID }) => userID)).toEqual([friend])
    await im.answerGroupApplication({ groupID, userID: friend, agree: true })
    expect(write()).toHaveProperty('sequence')
    await im.setGroupMemberMuteTime({ groupID, userID: friend, muteTime: 60 })
    expect(write()).toMatchObject({ message: '您已被禁言' })
    // The mute is lifted before the removal, so that the next refusal is due to the missing
    // membership and not to the mute.
    await im.setGroupMemberMuteTime({ groupID, userID: friend, muteTime: 0 })
    await im.deleteGroupMember({ groupID, userIDList: [friend] })
    expect(write()).toMatchObject({ message: '您不在该群聊中' })
    // The removed member is told in a notice of his own. The group's history, read by the owner
    // below, must not contain it.
    expect(other.heard().at(-1)).toMatchObject({ type: 'GroupNotice', payload: { operationType: 4 } })
    const { messageList } = await im.getMessageList({ conversationID: `GROUP${groupID}` })
    expect(messageList.map(({ type }) => type)).not.toContain('GroupNotice')
  })

  test('an admin can let somebody in later whom the full group has refused', () => {
    const owner = phoneOf('users_1')
    const memberList = ['users_3']
    const { groupID } = owner.ask('createGroup', {
      name: '茶会',
      joinOption: 'approval',
      maxMemberCount: 2,
      memberList,
    })
    phoneOf(friend).ask('joinGroup', { groupID })
    const admit = () => owner.ask('answerGroupApplication', { groupID, userID: friend, agree: true })
    // The refusal must leave the application in place. With users_3 gone the same answer succeeds,
    // and then the application is used up.
    expect(admit()).toMatchObject({ message: '群成员已满' })
    owner.ask('deleteGroupMember', { groupID, userIDList: memberList })
    expect(admit()).toBeNull()
    expect(owner.ask('getGroupApplicationList', { groupID })).toEqual([])
  })

  test('anybody can join a live room, and it appears in no conversation list', async () => {
    const { TXIM, im, received } = await openChat()
    await TXIM.login()
    const { groupID } = makeGroup(friend, { groupID: '77001', type: 'LiveRoom' })
    // The count is compared after a message has arrived from the room, since that is what would
    // make an ordinary group appear in the list.
    const count = im.conversations.length
    expect(await im.joinGroup({ groupID })).toEqual({ status: 'joined' })
    phoneOf(friend).write(groupID, '欢迎', { conversationType: 'GROUP' })
    await vi.waitFor(() => expect(texts(received)).toContain('欢迎'))
    expect(im.conversations.length).toBe(count)
  })
})

test('signals, tips and host notices are handled on any page, after the pages have received them', async () => {
  const { TXIM, im, received } = await openChat()
  await TXIM.login()
  const { groupID } = makeGroup(friend, { memberList: ['users_1'] })
  const custom = (data: string) =>
    ({ type: 'TIMCustomElem', payload: { data, description: '', extension: '' } }) as const
  let deletedEarly = false
  // Stands for a page that listens. It would notice a message that was already marked as deleted
  // when it was handed over, which would mean that the app had handled it too early.
  im.on('received', messages => (deletedEarly ||= messages.some(({ isDeleted }) => isDeleted)))
  // Broken JSON comes first on purpose: the messages after it must still be handled.
  sendAs(administrator, 'users_1', custom('{broken'))
  sendAs(friend, 'users_1', custom('siliao'))
  sendAs(friend, 'users_1', '留下')
  sendAs(friend, groupID, custom('closeLive'))
  addMembers(groupID, ['users_3'])
  // A payment notice sent by an ordinary user must have no effect, so `meetPayState` stays unset.
  // The one sent as a system notice below does set its state.
  sendAs(friend, 'users_1', custom(JSON.stringify({ source: 'activity.sign.pay_ok' })))
  sendSystemNotice('users_1', { source: 'activity_tc.sign.pay_ok' })
  await vi.waitFor(() => expect(localStorage.trainPayState).toBe('1'))
  expect(localStorage.meetPayState).toBe(undefined)
  await vi.waitFor(() =>
    expect(received.filter(({ isDeleted }) => isDeleted).map(({ payload }) => payload)).toMatchObject([
      { operationType: 'joined' },
      { data: 'siliao' },
      { operationType: 'joined' },
    ]),
  )
  expect(deletedEarly).toBe(false)
  await vi.waitFor(() =>
    expect(im.conversations.find(({ conversationID }) => conversationID === 'C2Cadministrator')!.unreadCount).toBe(0),
  )
})

test('accounts and user ids convert both ways, and a refusal rejects', async () => {
  const { TXIM, see } = await openChat()
  expect(await TXIM.genAccount(3)).toBe('users_3')
  expect(await TXIM.parseAccount('users_3')).toBe('3')
  refuseOnce('im/genAccount', '用户已注销')
  // The refusal is shown to the user and also rejects, so a caller can't go on with a missing
  // account.
  await expect(TXIM.genAccount(3)).rejects.toMatchObject({ name: 'Unanswered' })
  await see('用户已注销')
})
