/*
 * Drives the input bar of a chat against the sandbox and checks what is delivered, in which order
 * and to which conversation. A test opens a conversation, acts through `app`, and compares what
 * has arrived (`payloads`, `delivered`) with what the screen shows (`rows`). Refusals, delays and
 * lost receipts are set with `nextCall` before the message they are meant for, and `app.answers`
 * holds what the pickers and the recorder return.
 */
import { fireEvent, screen } from '@testing-library/dom'
import user from '@testing-library/user-event'
import { describe, expect, test, vi } from 'vitest'
import { nowInSeconds } from '../../../sandbox/core/time'
import { sendAs } from '../../../sandbox/services/chat'
import { settle } from '../../support/app'
import { photos } from '../../support/pictures'
import { nextCall } from '../../support/presets'
import { addresses, delivered, field, group, location, me, openConversation, peer, rows } from '../conversation/support'

/**
 * Reads the deliveries anew at each call, so `vi.waitFor` can repeat it until a message has
 * arrived.
 */
const payloads = (to = peer) => delivered(to).map(({ element }) => element.payload)

// Both rows type the same text, but the masks differ: "刷单" becomes two asterisks in both, while
// "加微信" is masked only in the single chat and "(代开" only in the group, with three asterisks each.
test.each([
  [addresses.single, peer, ' **不要*** (代开[微笑]'],
  [addresses.group, group, ' **不要加微信 ***[微笑]'],
])('text from %s goes out untrimmed and masked; blanks alone do not', async (address, to, text) => {
  const app = await openConversation(address)
  // The refused blank stays in the field, which is why the expected texts start with a space.
  await app.write(' ')
  await app.see('消息不能为空')
  await user.type(field(), '刷单不要加微信 (代开')
  await app.press('表情')
  await app.press('[微笑]')
  await app.tap('发送')
  await vi.waitFor(() => expect(payloads(to)).toEqual([{ text }]))
  expect(field().value).toBe('')
})

test('a back press closes the emoji panel and keeps the typed text', async () => {
  const app = await openConversation()
  await user.type(field(), '还没写完')
  await app.press('表情')
  await app.press('[微笑]')
  app.back()
  await vi.waitFor(() => expect(screen.queryByAltText('[微笑]')).toBeNull())
  expect([location(), field().value]).toEqual([addresses.single, '还没写完[微笑]'])
})

test('a refused message stays where it was written until it is sent again or deleted, and its text can be copied', async () => {
  const app = await openConversation()
  nextCall('sendMessage', { code: 403, msg: '对方已拒收你的消息', times: 2 })
  for (const text of ['第一句', '第二句']) {
    await app.write(text)
    await app.see('发送失败')
    await app.see('对方已拒收你的消息')
    await app.tap('关闭')
  }
  // Dated a second ahead, so that it sorts behind the two refused texts.
  sendAs(peer, me, '在吗', { time: nowInSeconds() + 1 })
  await app.see('在吗')
  expect(rows()).toEqual(['第一句', '第二句', '在吗'])

  await app.press('未发送')
  await app.tap('重新发送')
  // Of the two unsent texts the later one is sent again. It moves to the end as a new message,
  // while the first keeps its place above the reply.
  await vi.waitFor(() => expect(rows()).toEqual(['第一句', '在吗', '第二句']))
  // The same conversation opened through its search page has to show the unsent text in the same
  // place.
  await app.open(`#/pages/chat/chat/chatSearch?username=${peer}&time=1`)
  expect(rows()).toEqual(['第一句', '在吗', '第二句'])
  await app.press('未发送')
  await app.tap('复制')
  expect(app.asked.at(-1)).toEqual({ kind: 'copy', fields: { text: '第一句' } })
  await app.press('未发送')
  await app.tap('删除')
  await app.gone('第一句')
  expect(payloads()).toEqual([{ text: '第二句' }])
})

test('a refused message is kept also in a group that was deleted from the conversation list', async () => {
  const app = await openConversation()
  // With the group gone from the list, leaving and reopening it shows whether the unsent text
  // depends on that entry.
  await (await import('@/common/im')).im.deleteConversation({ conversationID: `GROUP${group}` })
  await app.open(addresses.group)
  nextCall('sendMessage', { code: 403, msg: '服务繁忙' })
  await app.write('写了很久的一段话')
  await app.tap('关闭')
  app.back()
  await app.gone('写了很久的一段话')
  await app.open(addresses.group)
  await app.press('未发送')
  await app.tap('重新发送')
  await vi.waitFor(() => expect(delivered(group)).toHaveLength(1))
})

test('a message whose receipt is lost arrives once, also when it is sent again', async () => {
  const app = await openConversation()
  await app.type('说点什么…', '只说一次')
  nextCall('sendMessage', { does: 'lost' })
  // The faked clock also runs along with the real one, so ordinary waits still end, while the 15
  // seconds below are skipped.
  vi.useFakeTimers({ shouldAdvanceTime: true })
  await app.tap('发送')
  await vi.advanceTimersByTimeAsync(15_000)
  await app.tap('关闭')
  await app.press('未发送')
  await app.tap('重新发送')
  await settle()
  expect(screen.queryByLabelText('未发送')).toBeNull()
  // The first try did reach the host. A second entry in either list would mean that sending again
  // had made a new message.
  expect([rows(), payloads()]).toEqual([['只说一次'], [{ text: '只说一次' }]])
})

test('a refusal that comes after the user has gone on waits in the conversation, or shows over the top page once that is closed', async () => {
  const app = await openConversation()
  nextCall('sendMessage', { code: 403, msg: '对方已拒收你的消息', ms: 5000, times: 2 })
  vi.useFakeTimers({ shouldAdvanceTime: true })
  // Leaves for the group while the answer is pending, lets the 5 seconds pass, and checks that the
  // refusal doesn't show over the wrong conversation.
  const sendAndGoOn = async (text: string) => {
    await app.write(text)
    await app.open(addresses.group)
    await vi.advanceTimersByTimeAsync(5000)
    await settle()
    await app.gone('发送失败')
  }
  await sendAndGoOn('晚一点')
  app.back()
  await app.see('对方已拒收你的消息')
  await app.tap('关闭')

  await sendAndGoOn('再晚一点')
  // Two steps back close the group and the conversation below it, so the refusal has no page of
  // its own left to show on.
  await (await import('@/kit/pages')).goBack(2)
  await app.see('对方已拒收你的消息')
  expect(location()).not.toBe(addresses.single)
})

test('each of several refused messages has its report, one at a time', async () => {
  const app = await openConversation()
  nextCall('sendMessage', { code: 403, msg: '对方已拒收你的消息' })
  nextCall('sendMessage', { code: 403, msg: '服务繁忙' })
  app.answers.choose = photos('a', 'b')
  await app.more('照片')
  for (const reason of ['对方已拒收你的消息', '服务繁忙']) {
    await app.see(reason)
    // Each picture gets a refusal of its own. Finding the title just once shows that the second
    // report waits until the first is closed.
    expect(screen.getAllByText('发送失败')).toHaveLength(1)
    await app.tap('关闭')
  }
  await app.gone('发送失败')
})

test('mentions come from "@" and from a long press on an avatar, and go with their text', async () => {
  // The message from the peer is there so that an avatar is on the screen for the long press.
  const app = await openConversation(addresses.group, () => sendAs(peer, group, '谁带茶'))
  await app.type('说点什么…', '@')
  await app.see('选择提醒的人')
  await app.see('林间小鹿')
  await app.gone('苏念')
  await app.type('搜索', '鹿')
  await app.tap('林间小鹿')
  await app.longPress(screen.getByAltText('顾清和的头像'))
  expect(field().value).toBe('@林间小鹿 @顾清和 ')
  // One Backspace removes the whole last mention with its blank, not a single character.
  await user.keyboard('{Backspace}你带')
  expect(field().value).toBe('@林间小鹿 你带')
  await app.tap('发送')
  await app.write('好吗')
  await settle()
  // Only the mention that was left in the text is sent along, and the next message starts without
  // any.
  expect(delivered(group).map(({ atUserList }) => atUserList)).toEqual([['users_2'], []])
})

test('pictures arrive in the order in which they were picked; one that fails and a text hold up nothing', async () => {
  const app = await openConversation()
  app.answers.choose = photos('a', 'b', 'c', 'd')
  // Kept because the stub hands everything on to it: other calls at once, uploads when the test
  // lets them pass.
  const send = fetch
  // Holds one function per file name that ends the pending upload. A second try under the same
  // name replaces it.
  const uploads: Record<string, (outcome: 'pass' | 'fail') => void> = {}
  vi.stubGlobal('fetch', async (url: string, init?: RequestInit) => {
    if (init?.body instanceof File) {
      const { name } = init.body
      if ((await new Promise(done => (uploads[name] = done))) === 'fail') throw new TypeError('Failed to fetch')
    }
    return send(url, init)
  })
  await app.more('照片')
  // The name is wrapped in an array because a plain "a.png" would be read as a path, the property
  // `png` of `a`.
  const next = (name: string) => vi.waitFor(() => expect(uploads).toHaveProperty([name]))
  await next('a.png')
  await app.write('来了')
  await vi.waitFor(() => expect(delivered()).toHaveLength(1))
  // Side by side they would share a slow line until all of them run out of time.
  expect(Object.keys(uploads)).toEqual(['a.png'])
  uploads['a.png']!('pass')
  await next('b.png')
  uploads['b.png']!('fail')
  // Gives the second try time to begin and put its own function into `uploads`. Calling the old
  // one again would do nothing.
  await settle()
  uploads['b.png']!('fail') // the second try
  await next('c.png')
  uploads['c.png']!('pass')
  await next('d.png')
  uploads['d.png']!('pass')
  // The four are the text and the pictures a, c and d: b is given up after its second failure.
  await vi.waitFor(() => expect(delivered()).toHaveLength(4))
  const pictures = delivered().flatMap(({ element }) =>
    element.type === 'TIMImageElem' ? fetch(element.payload.imageInfoArray[0].url).then(found => found.text()) : [],
  )
  expect(await Promise.all(pictures)).toEqual(['a', 'c', 'd'])
})

test('pictures, a file and a place go to the conversation that asked for them', async () => {
  const app = await openConversation(addresses.group)
  // The group stays open below, so both conversations are there when the pickers answer. The last
  // check makes sure that the group got nothing.
  await app.open(addresses.single)
  app.answers.choose = photos('a', 'b')
  await app.more('照片')
  await vi.waitFor(() => expect(delivered()).toHaveLength(2))
  await app.gone('照片')
  app.answers.choose = [Object.assign(new File(['合同'], '合同.pdf'), { path: 'blob:file' })]
  await app.more('文件')
  await app.see('合同.pdf')
  await app.gone('照片')
  app.answers.choosePlace = { name: '南门', address: '文献路', latitude: 25.6, longitude: 100.1 }
  await app.more('定位')
  await app.see('文献路')
  await settle()
  const onCdn = expect.stringContaining('/files/im/')
  // The empty object accepts anything as the middle entry, but the array must still have three.
  expect(payloads()).toMatchObject([
    { imageInfoArray: [{ imageUrl: onCdn }, {}, { imageUrl: onCdn }] },
    { imageInfoArray: [{ imageUrl: onCdn }, {}, { imageUrl: onCdn }] },
    { fileName: '合同.pdf', fileUrl: onCdn },
    { description: '南门', latitude: 25.6, longitude: 100.1 },
  ])
  expect(delivered(group)).toEqual([])
})

// The address of the opened page has to carry the conversation, and for a group opened through its
// search page also that origin.
test.each([
  [addresses.single, '红包', `redbag/redbag?chatUsername=${peer}&type=single`],
  [
    `#/pages/chat/groupChat/chatSearch?id=${group}&sequence=1`,
    '红包',
    `redbag/redbag?chatUsername=${group}&type=groupSearch&c=3`,
  ],
  [`#/pages/chat/groupChat/chatSearch?id=${group}&sequence=1`, '接龙', `groupChat/long?gid=${group}&source=search`],
])('from %s the entry %s opens its page', async (address, entry, page) => {
  const app = await openConversation(address)
  await app.more(entry)
  await vi.waitFor(() => expect(location()).toBe(`#/pages/chat/${page}`))
})

test('own stickers are added, and deleted in two steps; a tap in delete mode sends nothing', async () => {
  const app = await openConversation()
  const own = () => screen.queryAllByAltText('收藏的表情')
  await app.press('表情')
  await app.press('我的表情')
  app.answers.choose = photos('a', 'b')
  await app.press('添加表情')
  await app.tap('从相册选择')
  await vi.waitFor(() => expect(own()).toHaveLength(2))

  await app.longPress(own()[0]!)
  await app.tap('删除')
  await app.tap('确认删除')
  await vi.waitFor(() => expect(own()).toHaveLength(1))
  await app.press('收藏的表情')
  await app.gone('添加单个表情')

  await app.press('表情')
  await app.press('猫咪日常')
  await user.dblClick(await app.see('早上好'))
  await settle()
  // The double click sends one sticker. As it is the only message, the earlier tap on an own
  // sticker in delete mode has sent nothing.
  expect(payloads()).toEqual([{ index: 0, data: expect.stringContaining('grinning-cat') }])
})

describe('holding to talk', () => {
  // The finger goes down at a height of 700, so 500 in a `path` is a slide up by 200, and 690 is
  // nearly back on the button.
  const finger = { pointerId: 1, isPrimary: true, clientY: 700 }

  // `seconds` lists the lengths of the voice messages that are expected, so an empty list means
  // that none is sent. Lengths are whole seconds, rounded down: 3500 ms give 3. A recording of 310
  // s ends at the limit of 300.
  test.each([
    { how: 'released after 3.5 s', held: 3500, seconds: [3] },
    { how: 'released at once', held: 0, seconds: [], toast: '录制时间太短' },
    { how: 'slid up', held: 2000, path: [500], seconds: [] },
    { how: 'slid up at once', held: 0, path: [500], seconds: [], toast: '录制时间太短' },
    { how: 'slid up and back', held: 2000, path: [500, 690], seconds: [2] },
    { how: 'cancelled by the system', held: 2000, end: 'pointerCancel' as const, seconds: [] },
    { how: 'held past five minutes', held: 310_000, seconds: [300] },
  ])('$how', async ({ held, path = [], end = 'pointerUp' as const, seconds, toast }) => {
    const app = await openConversation()
    app.answers.stopRecording = Object.assign(new File(['…'], 'a.aac', { type: 'audio/aac' }), { path: 'blob:voice' })
    await app.press('语音')
    const button = await app.see('按住 说话')
    // Here the clock moves only when the test advances it, so the time held is exact.
    vi.useFakeTimers()
    fireEvent.pointerDown(button, finger)
    await vi.advanceTimersByTimeAsync(0)
    expect(button.textContent).toContain('松开 结束')
    await vi.advanceTimersByTimeAsync(held)
    for (const clientY of path) fireEvent.pointerMove(button, { ...finger, clientY })
    fireEvent[end](button, finger)
    await vi.advanceTimersByTimeAsync(100)
    if (toast) await app.see(toast)
    await vi.waitFor(() => expect(payloads()).toMatchObject(seconds.map(second => ({ second }))))
    expect(rows()).toHaveLength(seconds.length)
    // Each way to end stops the recorder, also when nothing is sent. Past the limit, the later
    // release must not stop it a second time.
    expect(app.asked.filter(({ kind }) => kind === 'stopRecording')).toHaveLength(1)
  })

  test('a mention and a sent text leave the microphone where it is', async () => {
    const app = await openConversation(addresses.group, () => sendAs(peer, group, '谁带茶'))
    await app.type('说点什么…', '你来')
    await app.press('语音')
    await app.longPress(screen.getByAltText('顾清和的头像'))
    await app.tap('发送')
    // The text typed before the switch to voice is kept, and the mention is added at its end.
    await vi.waitFor(() => expect(payloads(group)).toEqual([{ text: '你来@顾清和 ' }]))
    await app.see('按住 说话')
    await app.press('更多功能')
  })

  test('a finger that leaves before the recorder runs sends nothing and frees the microphone', async () => {
    const app = await openConversation()
    let started = () => {}
    // The start of the recorder stays pending until the test calls `started`, so the finger is up
    // before it runs.
    app.answers.startRecording = () => new Promise<void>(done => (started = done))
    await app.press('语音')
    const button = await app.see('按住 说话')
    fireEvent.pointerDown(button, finger)
    await settle()
    fireEvent.pointerUp(button, finger)
    // The clock jumps ahead between the release and the start, so waiting for the recorder must
    // not be taken for time held.
    vi.setSystemTime(Date.now() + 5000)
    started()
    await app.see('录制时间太短')
    expect([app.asked.at(-1)!.kind, rows()]).toEqual(['stopRecording', []])
  })
})
