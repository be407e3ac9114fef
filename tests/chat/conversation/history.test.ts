/*
 * Checks what an open conversation shows and what it asks of the chat service: paging, read marks,
 * kinds without a row, group details, mutes and pages that start at a found message. A test puts
 * messages into the simulated service with sendAs or `say`, mostly before the page opens, and then
 * compares the rows on screen with the stored state or the log of calls. Refusals are set with
 * nextCall just before the step that meets them. The clock is moved by hand where a row or a bar
 * depends on time.
 */
import { expect, test, vi } from 'vitest'
import { sendAs } from '../../../sandbox/services/chat'
import { custom, photo } from '../../../sandbox/services/chat/elements'
import { messageCalls } from '../../../sandbox/services/chat/messages'
import { accountStateOf, groups } from '../../../sandbox/services/chat/store'
import { removeMembers } from '../../../sandbox/services/chat/groups'
import { nowInSeconds } from '../../../sandbox/core/time'
import { largeGroupId } from '../../../sandbox/areas/chat/history/largeGroup'
import { openApp, pause, settle, shopper } from '../../support/app'
import { nextCall } from '../../support/presets'
import { addresses, chatCalls, group, location, me, openConversation, peer, rows } from './support'

/**
 * Both ends count: numbered(26, 45) gives 20 texts, from 第26条 to 第45条.
 */
const numbered = (from: number, to: number) => Array.from({ length: to - from + 1 }, (_, at) => `第${from + at}条`)
/**
 * Five minutes back, so that even the last of 120 messages, at start + 119, is still about three
 * minutes old and none lies in the future.
 */
const start = Math.floor(Date.now() / 1000) - 300
/** One message a second; in the group the nth has the sequence n + 2. */
const say = (count: number, to = me) =>
  numbered(1, count).map((text, at) => sendAs(peer, to, text, { time: start + at }))
/**
 * Group rows also hold the sender's name, which is cut off here so that they compare with
 * `numbered`. A row with neither text, such as a vote, stays whole.
 */
const texts = () => rows().map(row => /第\d+条|你好/.exec(row)?.[0] ?? row)

test('opens with the newest page, marks it read, and a failed older page is asked for again', async () => {
  const app = await openConversation(addresses.single, () => say(45))
  await app.see('顾清和')
  expect(rows()).toEqual(numbered(26, 45))
  expect(accountStateOf(me).participants.get(`C2C${peer}`)!.unread).toBe(0)

  // The refusal holds for one call, so the second tap succeeds. The 45 messages come as 26 to 45,
  // then 6 to 25, then 1 to 5, and a page lost or doubled by the failure would show in the last
  // comparison.
  nextCall('getMessageList', { code: 403, msg: '服务繁忙' })
  await app.tap('下拉加载更多')
  await settle()
  expect(rows()).toEqual(numbered(26, 45))
  await app.tap('下拉加载更多')
  await app.see('第6条')
  await app.tap('下拉加载更多')
  await app.see('暂无更多记录')
  expect(rows()).toEqual(numbered(1, 45))
})

test('a conversation that can’t load says so, and has its title all the same', async () => {
  const app = await openConversation(addresses.single, () => sendAs(peer, group, '八点出发'))
  // Both the messages and the profile are refused once. The title must therefore come without the
  // profile, and the reload must clear the error text.
  for (const call of ['getMessageList', 'getGroupProfile']) nextCall(call, { code: 500, msg: '服务繁忙' })
  await app.open(addresses.group)
  await app.see('周末采茶小分...')
  await app.tap('重新加载')
  await app.see('八点出发')
  await app.gone('没有加载出来')
})

test('kinds that are not kept are deleted, and a thin first page is followed by exactly one more', async () => {
  await openConversation(addresses.single, () => {
    say(25)
    // With pages of 20, the first call brings the event and 19 of these 36, the second the other
    // 17 and the texts 23 to 25. That leaves four rows after exactly two calls, and 36 messages
    // deleted for this user but still stored.
    for (let i = 0; i < 36; i++) sendAs(peer, me, custom(i % 2 ? 'long' : 'dice'))
    sendAs(peer, me, custom('event', '我们已经是好友了'))
  })
  expect(rows()).toEqual([...numbered(23, 25), '我们已经是好友了'])
  expect(chatCalls('getMessageList')).toHaveLength(2)
  const { messages } = accountStateOf(me).participants.get(`C2C${peer}`)!.chat
  expect(messages.filter(({ deletedBy }) => deletedBy.has(me))).toHaveLength(36)
})

test('a new group in which nobody has written keeps its place in the list after a look into it', async () => {
  await openConversation(addresses.group)
  const { im } = await import('@/common/im')
  expect(im.conversations[0]).toMatchObject({
    conversationID: `GROUP${group}`,
    lastMessage: { payload: { data: 'group_create' } },
  })
})

test('only messages of this conversation join it and are marked read, also while it lies under another page', async () => {
  const app = await openConversation()
  // Sent before the message that belongs here: once 在吗 is on screen, a row wrongly made from this
  // one would have had its chance to appear.
  sendAs('users_2', me, '别处的话')
  sendAs(peer, me, '在吗')
  await app.see('在吗')
  await settle()
  expect(rows()).toEqual(['在吗'])
  const unread = (account: string) => accountStateOf(me).participants.get(`C2C${account}`)!.unread
  expect([unread(peer), unread('users_2')]).toEqual([0, 1])

  // Covers the conversation with another page. The message that arrives now must be marked read
  // before the way back, not because of it.
  await app.open('#/pages/chat/mail/kefu')
  sendAs(peer, me, '你在哪儿')
  await vi.waitFor(() => expect(unread(peer)).toBe(0))
  app.back()
  await app.see('你在哪儿')
})

test('a packet that is marked gets its time, which it had no need of when it came', async () => {
  const packet = { explain: '恭喜', hasReceive: [], hasTimeout: [], hasFinish: [] as string[] }
  let card!: ReturnType<typeof sendAs>
  // The card has to exist before the page opens, and its ID and version are kept because
  // modifyMessage needs both.
  const app = await openConversation(addresses.single, () => (card = sendAs(peer, me, custom('redBag', 1, packet))))
  await app.see('恭喜')
  await app.gone(/\d\d:\d\d:\d\d/)
  // Without fake timers this replaces just the Date, so the timers that the page waits on go on
  // running.
  vi.setSystemTime(Date.now() + 11 * 60_000)
  const { payload } = custom('redBag', 1, { ...packet, hasFinish: [me] })
  messageCalls.modifyMessage({ ID: card.ID, version: card.version, payload, cloudCustomData: '' }, peer)
  // Anchored at both ends, so it asks for an element that holds nothing but the time. The check
  // before the change also rules out a time inside a longer text.
  await app.see(/^\d\d:\d\d:\d\d$/)
})

test('messages appear, and calls go out, although the clock has been set back an hour', async () => {
  vi.useFakeTimers({ toFake: ['Date'], shouldAdvanceTime: true })
  const app = await openConversation()
  const { request } = await import('@/config/request')
  sendAs(peer, me, '在吗')
  await app.see('在吗')
  await request('user_money/withdrawMoney')
  // Code that compares now with the time of its last run would get a gap of minus one hour and
  // could hold back messages or calls until the clock has caught up. That is why both are used
  // once before this step and again after it.
  vi.setSystemTime(Date.now() - 3_600_000)
  await pause()
  sendAs(peer, me, '有事找你')
  await app.see('有事找你')
  expect((await request('user_money/withdrawMoney')).code).toBe(200)
})

test('the gallery holds the pictures in their order, without recalled ones', async () => {
  const app = await openConversation(addresses.single, () => {
    sendAs(peer, me, photo('cat'))
    // Recalled in the store before the page opens. The fox is then second of two, at index 1; if
    // the dog still counted, it would be at 2.
    sendAs(me, peer, photo('dog')).isRevoked = true
    sendAs(peer, me, photo('fox'))
  })
  await app.press('图片', 'img')
  expect(app.asked.at(-1)).toMatchObject({
    kind: 'preview',
    fields: { at: 1, images: [expect.stringContaining('cat'), expect.stringContaining('fox')] },
  })
})

test('a found message stands first; with one person everything after it loads, and older rows on request', async () => {
  // The first message has the time `start`, so start + 19 is that of 第20条. The rows from 20 to 80
  // load without a tap, and the tap then puts 5 to 19 before them.
  const app = await openConversation(`#/pages/chat/chat/chatSearch?username=${peer}&time=${start + 19}`, () => say(80))
  await app.see('第80条')
  expect(rows()).toEqual(numbered(20, 80))
  await app.tap('下拉加载更多')
  await app.see('第5条')
  expect(rows()).toEqual(numbered(5, 80))
})

test('in a group the found message loads 50 rows; nothing jumps the gap, and sending goes to the end', async () => {
  // Sequence 12 is 第10条, by the rule n + 2. Rows 10 to 69 load, and 70 to 120 remain a gap below
  // them.
  const app = await openConversation(`#/pages/chat/groupChat/chatSearch?id=${group}&sequence=12`, () => say(120, group))
  await app.see('周末采茶小分队(3)')
  expect(texts()).toEqual(numbered(10, 69))

  // Arrives beyond the gap. It is marked read but must not be put below 第69条, where it would look
  // like the next message; quoting must not move the list either.
  sendAs(peer, group, '第121条')
  await vi.waitFor(() => expect(accountStateOf(me).participants.get(`GROUP${group}`)!.unread).toBe(0))
  await app.choose('第11条', '引用')
  await settle()
  expect(texts()).toEqual(numbered(10, 69))
  await app.press('取消引用')

  await app.write('你好')
  await app.see('第121条')
  await settle()
  const shown = texts()
  // The number of rows at the end is left open. With 20 rows, 你好 follows 19 numbered ones, which
  // start at 123 - 20 = 103, and an older page of 20 then starts at 103 - 20 = 83.
  expect(shown).toEqual([...numbered(123 - shown.length, 121), '你好'])
  await app.tap('下拉加载更多')
  await vi.waitFor(() => expect(texts()).toEqual([...numbered(103 - shown.length, 121), '你好']))
})

test('what is sent from a found message stands in the conversation beneath too, and a vote is sent once', async () => {
  const app = await openConversation(addresses.group, () => say(2, group))
  await app.open(`#/pages/chat/groupChat/chatSearch?id=${group}&sequence=4`)
  await app.write('你好')
  ;(await import('@/kit/events')).publish('vote', { id: 5, title: '去哪儿' })
  await app.see('去哪儿')
  app.back()
  await app.see('第1条')
  expect(texts()).toEqual(['第1条', '第2条', '你好', '去哪儿投票'])
})

test('a group shows name cards and its own system lines, and cuts a long name', async () => {
  const app = await openConversation(addresses.group, () => {
    groups().get(group)!.group!.members.get(peer)!.nameCard = '队长'
    sendAs(peer, group, custom(JSON.stringify({ source: 'chat_group.user.add', data: { intro: '小鹿加入了群聊' } })))
    // With one person an event has a row of its own, but in a group it must leave none, so the
    // text is missing from the rows expected below.
    sendAs(peer, group, custom('event', '只给两个人看的'))
    sendAs(peer, group, '欢迎')
  })
  await app.see('周末采茶小分...(3)')
  removeMembers(group, [me], peer)
  await app.see('您已被踢出群聊')
  expect(rows()).toEqual(['小鹿加入了群聊', '队长欢迎', '您已被踢出群聊'])
})

test.each([
  ['an admin sees the dot of waiting applications', shopper, { dot: true, muted: false }],
  ['a member sees none', '13800000002', { dot: false, muted: false }],
  ['a muted member gets the mute bar', '13800000003', { dot: false, muted: true }],
])('in the group of 2,000 %s, and no member list is read', async (_, as, expected) => {
  const app = await openApp(`#/pages/chat/groupChat/chat?id=${largeGroupId}`, { as })
  await app.see('大理古城生活...(2000)')
  await settle()
  expect({
    dot: !!document.querySelector('[aria-label=更多功能] .bg-accent'),
    muted: document.body.textContent!.includes('禁言中'),
  }).toEqual(expected)
  // The dot, the mute and the count of 2000 have to come from other calls, because reading the
  // list would mean fetching 2,000 members.
  expect(chatCalls('getGroupMemberList')).toEqual([])
})

test('a member can write again as soon as his mute has ended', async () => {
  const app = await openConversation(addresses.group, () => {
    groups().get(group)!.group!.members.get(me)!.muteUntil = nowInSeconds() + 60
  })
  await app.see('禁言中')
  // One second past the end of the mute. Nothing arrives from the service at this moment, so the
  // page has to notice the end by the clock.
  vi.setSystemTime(Date.now() + 61_000)
  await app.gone('禁言中')
})

test('a shop answers under its own name and takes no red packet', async () => {
  const app = await openConversation('#/pages/chat/chat/chat?username=shop_1')
  await app.see('小满农场')
  await app.press('更多功能')
  // Waits for an entry that is there, so that the missing 红包 is judged on an open menu and not on
  // one still to be drawn.
  await app.see('文件')
  await app.gone('红包')
  await app.write('什么时候发货')
  await app.see(/48 小时内发货/)
})

test('without a partner the page goes back, or says what is missing', async () => {
  const app = await openConversation()
  await app.open('#/pages/chat/chat/chat')
  // The page without a username gives way to the conversation beneath it, while the group page
  // without an id stays and shows its message.
  await vi.waitFor(() => expect(location()).toBe(addresses.single))
  await app.open('#/pages/chat/groupChat/chat')
  await app.see('缺少群聊信息')
})
