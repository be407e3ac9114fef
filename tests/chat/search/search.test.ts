/*
 * Tests the search in a conversation's history: by text, by kind, by member and by day. Each page
 * test writes its history into the sandbox before the app opens, then searches and compares the
 * rows on the screen. Several also count the getMessageList calls, because one loaded history is
 * meant to serve the following searches. The calendar is tested on its own with fixed dates.
 */
import { expect, test, vi } from 'vitest'
import { getDays } from '@/areas/chat/search/calendar'
import { makeGroup, sendAs } from '../../../sandbox/services/chat'
import { custom, file, photo, place, video } from '../../../sandbox/services/chat/elements'
import { settle } from '../../support/app'
import { nextCall } from '../../support/presets'
import { chatCalls } from '../conversation/support'
import { openPages, shown } from '../groups/support'

const [me, friend, group] = ['users_1', 'users_2', '777']
const myGroups = 'chat/groupChat/groupChat'
const settings = `chat/groupChat/groupInfo?groupId=${group}`
const search = `chat/mail/searchGroupMsg?id=${group}`
const found = () => shown('div[role=button] p:not(.row)').map(row => row.textContent)
/**
 * Compares the complete list in order, newest first, and repeats until it matches, since rows may
 * follow a message or a reply.
 */
const expectFound = (texts: string[]) => vi.waitFor(() => expect(found()).toEqual(texts))

/** Its first message has the sequence 3. */
const groupWith = (history: () => unknown) => ({
  // The group has to exist before history() sends into it, so the messages are passed as a
  // function and not written at once.
  prepare() {
    makeGroup(me, { groupID: group, memberList: [friend] })
    history()
  },
})
const chatter = (count: number) => Array.from({ length: count }, (_, at) => sendAs(friend, group, `闲聊${at}`))

test('the settings’ history serves the search, which follows new and recalled messages and opens a hit', async () => {
  const app = await openPages(
    [settings],
    groupWith(() => {
      // The query "a." must find "A.1" but not "AB1": case is ignored and the dot stands for
      // itself. The deleted and the recalled message contain the same text and must stay hidden.
      sendAs(friend, group, '地址 A.1')
      sendAs(friend, group, '地址 AB1')
      sendAs(friend, group, '电话 139 1234 5678')
      sendAs(friend, group, '删掉的 a.1').deletedBy.add(me)
      sendAs(me, group, '撤回的 a.1').isRevoked = true
      chatter(240)
    }),
  )
  await app.tap('查找聊天记录')
  await app.type('搜索', '139 1234 5678')
  await expectFound(['电话 139 1234 5678'])
  await app.type('搜索', 'a.')
  await expectFound(['地址 A.1'])
  // Three calls bring in the whole history, and the second query has added none.
  expect(chatCalls('getMessageList')).toHaveLength(3)

  const { im } = await import('@/common/im')
  const own = await im.sendMessage(
    im.create('text', { to: group, conversationType: 'GROUP', payload: { text: 'a.3' } }),
  )
  // One message from the user and one from a friend arrive while the query stands; both join the
  // hits without typing again, and recalling the first removes it.
  sendAs(friend, group, '新的 a.2')
  await expectFound(['新的 a.2', 'a.3', '地址 A.1'])
  await im.revokeMessage(own)
  await expectFound(['新的 a.2', '地址 A.1'])
  // Hits run from new to old, so the last row is the group's first message, with sequence 3.
  shown('div[role=button]').at(-1)!.click()
  await app.at(`chat/groupChat/chatSearch?id=${group}&sequence=3`)
})

test('a refused page ends the mask; what has come is searched, and the rest follows on request', async () => {
  const app = await openPages(
    [myGroups],
    groupWith(() => {
      sendAs(friend, group, '很早的地址')
      chatter(150)
      sendAs(friend, group, '最近的地址')
    }),
  )
  await app.see(/个群聊/)
  // Presets for the same call are used in order: the first page comes late and the second is
  // refused. The early message lies beyond the first page, so it is found only after the retry.
  nextCall('getMessageList', { does: 'delay' })
  nextCall('getMessageList', { code: 403, msg: '服务繁忙' })
  await app.open(search)
  await app.type('搜索', '地址')
  await expectFound(['最近的地址'])
  await app.gone('加载中')
  await app.tap(/点击重试/)
  await expectFound(['最近的地址', '很早的地址'])
})

test('a load that still runs for one group fills no other group’s search', async () => {
  const app = await openPages(
    [myGroups],
    groupWith(() => sendAs(friend, group, '别的群的雨衣')),
  )
  await app.see(/个群聊/)
  nextCall('getMessageList', { does: 'delay', ms: 1000 })
  await app.open(settings)
  await app.open('chat/mail/searchGroupMsg?id=10001')
  // The delayed load of the first group and the load of the second are both under way before the
  // query is typed. Both histories contain 雨衣, so a mix-up would show as an extra row.
  await vi.waitFor(() => expect(chatCalls('getMessageList')).toHaveLength(2))
  await app.type('搜索', '雨衣')
  await expectFound(['我也去，需要带雨衣吗'])
})

test('each kind has its list; a broken card costs only its own row', async () => {
  const app = await openPages(
    [search],
    groupWith(() => {
      // The second card's data is not valid JSON. It must vanish from the lists without taking the
      // other messages with it.
      const cards = [
        custom('share', 'book', { source: 'chapter', title: '第三章', id: '12,34' }),
        custom('share', 'mall', '{'),
      ]
      const others = [photo('teapot'), photo('deer'), video('teapot'), file('路线.txt', 'x'), file('名单.txt', 'y')]
      for (const element of [...cards, ...others, place('南门', 25, 100), custom('vote', 1, { id: 1 })])
        sendAs(friend, group, element)
      sendAs(me, group, '我说的')
    }),
  )
  // Opens one list, checks it and returns. look() may open further pages, so the way back is taken
  // from the stack: with three pages open it goes back two, to the search at the bottom.
  async function visit(entry: string, look: () => Promise<unknown>) {
    await app.tap(entry)
    await look()
    await settle()
    const { goBack, stack } = await import('@/kit/pages')
    await goBack(stack.length - 1)
  }
  // Pictures are also sorted from new to old, so the second is the teapot, sent before the deer;
  // the viewer counts it as index 1.
  await visit('图片', () => app.press('图片2'))
  expect(app.asked.at(-1)!.fields).toMatchObject({
    images: [expect.stringContaining('deer'), expect.anything()],
    at: 1,
  })
  await visit('文件', async () => {
    // A file's name and size are separate paragraphs, and each content is a single character,
    // hence 1B.
    await expectFound(['名单.txt', '1B', '路线.txt', '1B'])
    await app.tap('路线.txt')
  })
  expect(app.asked.at(-1)).toMatchObject({ kind: 'openDocument', fields: { name: '路线.txt' } })
  await visit('群成员', async () => {
    await app.tap('林间小鹿')
    await expectFound([
      '[位置]南门',
      '[文件]名单.txt',
      '[文件]路线.txt',
      '[视频]',
      '[图片]',
      '[图片]',
      '[分享链接]第三章',
    ])
  })
  await app.tap('链接')
  await expectFound(['第三章'])
  await app.tap('第三章')
  // The shared id "12,34" is split into book 12 and chapter 34.
  await app.at('book/read?id=12&cid=34')
  expect(chatCalls('getMessageList')).toHaveLength(1)
})

test('a day opens a person’s conversation at its earliest message, sent or received, and stays marked', async () => {
  // Five seconds past today's midnight, in seconds as messages store it. The user's own message is
  // the earlier one, so its time must appear in the address, not that of the reply nine seconds
  // later.
  const time = new Date().setHours(0, 0, 5, 0) / 1000
  const prepare = () => [sendAs(me, 'users_3006', '早', { time }), sendAs('users_3006', me, '早啊', { time: time + 9 })]
  const app = await openPages(['chat/mail/searchChatMsg?id=users_3006'], { prepare })
  await app.gone('群成员')
  await app.tap('日期')
  await app.press(/年\d+月\d+日/)
  await app.at(`chat/chat/chatSearch?username=users_3006&time=${time}`)
  app.back()
  await vi.waitFor(() => expect(shown('[aria-current=true]')).toHaveLength(1))
})

test.each([
  // The oldest message, today, and each month as [month, blank cells, days].
  [
    '2023-11-30',
    '2024-02-10',
    [
      [11, 2, 30],
      [12, 4, 31],
      [1, 0, 31],
      [2, 3, 29],
    ],
  ],
  ['2100-02-01', '2100-02-02', [[2, 0, 28]]],
  [undefined, '2024-09-15', [[9, 6, 30]]],
])('the calendar from %s to %s', (oldest, today, expected) => {
  // Without messages the calendar still shows the current month. Noon keeps the date clear of the
  // edges of the day.
  const messages = oldest ? [{ time: new Date(`${oldest}T12:00`).getTime() / 1000 }] : []
  const months = getDays(messages, new Date(`${today}T12:00`))
  // The index of the first cell with a day equals the number of blanks before it. Weeks start on
  // Monday: 1 November 2023 was a Wednesday, which gives 2.
  expect(months.map(({ month, days }) => [month, days.findIndex(({ day }) => day), days.at(-1)!.day])).toEqual(expected)
})
