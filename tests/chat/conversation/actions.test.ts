/*
 * Exercises what can be done with messages in an open conversation: the long-press menu, recall,
 * quotes, voices, files, stickers, forwarding and favourites. A test seeds messages through the
 * sandbox as either side, opens the conversation and acts by visible text. Results are read from
 * the rows shown, from what the phone was asked to do, and from the messages, bundles and
 * favourites that the sandbox keeps. Replies that are refused, lost or held back show what remains
 * after a failure.
 */
import { screen } from '@testing-library/dom'
import { describe, expect, test, vi } from 'vitest'
import type { ChatTarget } from '@/areas/chat/messages/api'
import { bundles, favourites } from '../../../sandbox/areas/chat/records'
import { sendAs } from '../../../sandbox/services/chat'
import { custom, file, place, sticker, voice } from '../../../sandbox/services/chat/elements'
import { messageCalls } from '../../../sandbox/services/chat/messages'
import { pause, settle, toasts } from '../../support/app'
import { expectLog } from '../../support/logs'
import { loseReply, nextCall, refuseOnce } from '../../support/presets'
import { addresses, delivered, field, group, location, me, openConversation, peer, rows } from './support'

type App = Awaited<ReturnType<typeof openConversation>>
/**
 * Gives an empty list instead of throwing when no menu is open, which the unsent message relies
 * on.
 */
const menu = () => screen.queryAllByRole('menuitem').map(entry => entry.textContent!.trim())
const payloads = (to: string) => delivered(to).map(({ element }) => element.payload)

/** Plays the picker's part: reports the targets, if any, and goes back. */
async function pick(app: App, query: string, targets?: ChatTarget[]) {
  await vi.waitFor(() => expect(location()).toBe(`#/pages/chat/mail/shareList?${query}`))
  // The targets are reported while the picker is still open, so the conversation has them by the
  // time it is shown again.
  if (targets) (await import('@/kit/events')).publish('forwardMessage', targets)
  app.back()
  await vi.waitFor(() => expect(location()).not.toContain('shareList'))
  await settle()
}
const friend: ChatTarget = { account: 'users_2', type: 'c2c' }

/**
 * The first message enters the selection through its menu; after that a plain tap marks a message
 * instead of opening it.
 */
async function select(app: App, first: string, ...others: string[]) {
  await app.choose(first, '多选')
  for (const text of others) await app.tap(text)
}

test('the menu follows the kind and the sender; an unsent message has none', async () => {
  const app = await openConversation(addresses.single, () => {
    sendAs(me, peer, '我的话')
    sendAs(peer, me, '你的话')
    sendAs(me, peer, voice(5))
    sendAs(me, peer, custom('share', 'contract', { source: 'contract', title: '合作协议' }))
    sendAs(me, peer, custom('notice', '周六集合'))
    sendAs(peer, me, custom('vote', 1, { id: 1, title: '吃什么' }))
  })
  // The service doesn't answer this call, so the message stays unsent while its menu is tried.
  nextCall('sendMessage', { does: 'silence' })
  await app.write('没发出去')
  // Entries are compared with their order. Recall is offered for the user's own messages, but not
  // for the notice, although the user sent it. A voice can't be copied or forwarded, the contract
  // card can't be copied or kept, and the vote can be neither quoted nor kept.
  for (const [text, entries] of Object.entries({
    没发出去: '',
    我的话: '复制 转发 删除 撤回 收藏 引用 多选',
    你的话: '复制 转发 删除 收藏 引用 多选',
    '00:05': '删除 撤回 收藏 引用 多选',
    合作协议: '转发 删除 撤回 引用 多选',
    周六集合: '复制 转发 删除 收藏 引用 多选',
    吃什么: '转发 删除 多选',
  })) {
    await app.longPress(text)
    expect(menu().join(' '), text).toBe(entries)
  }
})

test('a recalled text can be edited again; an old one stays', async () => {
  // Times are in seconds: 200 seconds ago is past the limit of two minutes.
  const app = await openConversation(addresses.single, () =>
    sendAs(me, peer, '很久以前', { time: Date.now() / 1000 - 200 }),
  )
  await app.choose('很久以前', '撤回')
  await app.see('消息超过2分钟无法撤回')
  await app.write('说错了')
  await settle()
  await app.choose('很久以前', '引用')
  await app.choose('说错了', '撤回')
  await app.see('苏念:很久以前') // the recalled text doesn't go out again as a quote
  await app.tap('重新编辑')
  expect(field().value).toBe('说错了')
  await app.type('说点什么…', '明天见')
  // Editing again replaces what has been typed since, so "明天见" gives way to the recalled text.
  await app.tap('重新编辑')
  expect(field().value).toBe('说错了')
  expect(rows()).toEqual(['很久以前', expect.stringContaining('苏念撤回了一条消息')])
})

test("a text that the phone can't copy isn't called a network failure", async () => {
  const app = await openConversation(addresses.single, () => sendAs(peer, me, '几点出发'))
  expectLog('denied')
  app.answers.copy = () => Promise.reject(new Error('denied'))
  await app.choose('几点出发', '复制')
  await settle()
  // Shows that copying was really tried; otherwise the missing toast would prove nothing.
  expect(app.asked.at(-1)?.kind).toBe('copy')
  expect(toasts()).toEqual([])
})

test('a reply carries the message chosen for it, without what that one quoted; the quote outlasts a refusal', async () => {
  const app = await openConversation(addresses.single, () => {
    sendAs(peer, me, '别的话')
    // This message quotes another one itself, so that the last check can show that the inner quote
    // isn't carried on.
    sendAs(peer, me, custom('quote', '几点出发', { type: 'TIMTextElem', nick: '苏念', payload: { text: '去摘茶' } }))
  })
  // A full-width colon marks the quote block inside a message; the half-width colon below marks
  // the quote waiting at the input field.
  await app.see('苏念：去摘茶')
  await app.choose('别的话', '引用')
  await app.choose('几点出发', '复制')
  expect(app.asked.at(-1)).toEqual({ kind: 'copy', fields: { text: '几点出发' } })
  await app.see('顾清和:几点出发') // the quote follows the message that was acted on last

  nextCall('sendMessage', { code: 403, msg: '对方已拒收' })
  await app.write('八点')
  await app.tap('关闭')
  // The refused message hasn't used up the quote. It goes only when the message is sent again with
  // success.
  await app.see('顾清和:几点出发')
  await app.press('未发送')
  await app.tap('重新发送')
  await app.gone('顾清和:几点出发')
  await app.see('顾清和：几点出发')
  const { extension } = payloads(peer)[0] as { extension: string }
  // The quoted message had "去摘茶" in its extension; here the extension is empty, so quotes don't
  // nest and grow with each reply.
  expect(JSON.parse(extension).payload).toEqual({ data: 'quote', description: '几点出发', extension: '' })
})

test('the block of a quoted vote names its sender, and leads nowhere', async () => {
  // The id belongs to no message in this conversation.
  const quoted = { ID: 'old', nick: '苏念', ...custom('vote', 1, { id: 1, title: '吃什么' }) }
  const app = await openConversation(addresses.single, () => sendAs(peer, me, custom('quote', '都行', quoted)))
  await app.tap('苏念：')
  await settle()
  expect(location()).toBe(addresses.single)
})

test('one voice plays at a time, also from a quote, and leaving stops it', async () => {
  const app = await openConversation(addresses.single, () => {
    sendAs(peer, me, voice(3))
    sendAs(peer, me, custom('quote', '好听', { ID: 'old', nick: '苏念', ...voice(75) }))
  })
  // The playback never ends by itself, so a voice counts as playing until it is stopped or another
  // one starts.
  app.answers.startPlayback = () => new Promise(() => {})
  await app.tap('00:03')
  await app.tap('00:03')
  await app.tap('00:03')
  // 75 seconds are shown as 01:15. This tap starts the other voice while the first is still
  // playing.
  await app.tap('苏念：01:15"')
  await app.press('more')
  await settle()
  const playback = app.asked.filter(({ kind }) => kind.endsWith('Playback'))
  // A request without a .wav name counts as a stop. The taps give start, stop, start; the quote
  // then starts 75.wav with no stop before it, and leaving the conversation adds the last stop.
  expect(playback.map(({ fields }) => /\d+\.wav/.exec(fields.src)?.[0] ?? 'stop').join(' ')).toBe(
    '3.wav stop 3.wav 75.wav stop',
  )
})

test('a file opens by its ending, and only from the web', async () => {
  const attach = (fileName: string, fileUrl = `https://files.test/${fileName}`) =>
    sendAs(peer, me, { type: 'TIMFileElem', payload: { fileName, fileUrl, fileSize: 1024 } })
  const app = await openConversation(addresses.single, () => {
    // Endings in capitals must be recognised as well.
    for (const name of ['a.JPG', 'b.PDF', 'c.MOV']) attach(name)
    attach('d.html', 'javascript:alert(1)//d.html')
  })
  app.answers.openDocument = 'unsupported'
  // Forgets what was asked so far, so that the list below holds only the requests from these taps.
  app.asked.length = 0
  for (const name of ['d.html', 'a.JPG', 'b.PDF']) await app.tap(name)
  await app.see('暂不支持打开该类型文件')
  // Three taps make two requests: the picture is previewed, the PDF goes to the document viewer,
  // and the address that isn't from the web asks for nothing.
  expect(app.asked.map(({ kind }) => kind)).toEqual(['preview', 'openDocument'])
  await app.tap('c.MOV')
  await vi.waitFor(() => expect(location()).toBe('#/pages/chat/video/video?url=https://files.test/c.MOV'))
  // Opening the page by its address skips the tap on a file, so the video page has to check the
  // address itself.
  await app.open('#/pages/chat/video/video?url=javascript:alert(1)')
  await app.see('非法视频')
})

test('impatient taps on a document that is still downloading open it once', async () => {
  const app = await openConversation(addresses.single, () => sendAs(peer, me, file('路线.txt', '向北')))
  // Holds the download open until the test calls this. The "!" is needed because TypeScript can't
  // see that the promise assigns it.
  let endDownload!: (result: string) => void
  app.answers.openDocument = () => new Promise(done => (endDownload = done))
  const opened = () => app.asked.filter(({ kind }) => kind === 'openDocument')
  await app.tap('路线.txt')
  await app.tap('路线.txt')
  expect(opened()).toHaveLength(1)
  endDownload('opened')
  await settle()
  await app.tap('路线.txt')
  // The block lasts only as long as the download: once that has ended, a further tap opens the
  // document again.
  expect(opened()).toHaveLength(2)
})

test('somebody else’s sticker is added to the user’s own', async () => {
  const app = await openConversation(addresses.single, () => sendAs(peer, me, sticker('sloth', 4)))
  // A sticker has no text to press on, so the image is found by its alternative text.
  await app.choose(screen.getByAltText('动画表情'), '添加')
  await app.see('成功')
  await app.press('表情')
  await app.press('我的表情')
  await app.press('收藏的表情')
  // Sending the sticker from the user's own collection proves that it was added there.
  await vi.waitFor(() => expect(payloads(peer)).toEqual([{ index: 5, data: expect.stringContaining('sloth') }]))
})

describe('selecting several messages', () => {
  // Returns the seeding function instead of running it, because the messages must be sent when the
  // conversation is being prepared.
  const mixed = (to: string) => () => {
    sendAs(peer, to, '第一句')
    sendAs(peer, to, voice(5))
    sendAs(peer, to, file('路线.txt', '…'))
    sendAs(peer, to, custom('long', 1, { id: 1, title: '团购核桃', list: [] }))
  }

  test('a tap only marks; a refused deletion keeps the marks', async () => {
    const app = await openConversation(addresses.single, mixed(me))
    await select(app, '第一句', '路线.txt')
    // The file was tapped to mark it, so it must not have been opened as well.
    expect(app.asked.map(({ kind }) => kind)).not.toContain('openDocument')
    nextCall('deleteMessage', { code: 403, msg: '删除失败' })
    await app.press('删除所选')
    await app.tap('删除')
    await app.see('删除失败')
    // Nothing is marked again before this second attempt, so it succeeds only if the refusal left
    // the marks.
    await app.press('删除所选')
    await app.tap('删除')
    await vi.waitFor(() => expect(rows()).toEqual(['00:05']))
    await app.press('更多功能')
  })

  test('one by one: oldest first, without voices, and a relay list to groups only', async () => {
    const app = await openConversation(addresses.group, mixed(group))
    // Marked out of order on purpose: the forwarded messages must still come out oldest first.
    await select(app, '团购核桃', '路线.txt', '00:05', '第一句')
    await app.press('转发所选')
    await app.tap('逐条转发')
    await app.see('语音、红包消息将不会被转发')
    await app.tap('确定')
    // Four messages are marked and the voice is left out, so the picker is told 3.
    await pick(app, 'forwardCount=3', [friend, { account: group, type: 'group' }])
    await app.see('已发送')
    expect(payloads('users_2')).toMatchObject([{ text: '第一句' }, { fileName: '路线.txt' }])
    expect(payloads(group)).toMatchObject([{ text: '第一句' }, { fileName: '路线.txt' }, { data: 'long' }])
    // The conversation is itself a target: its four messages and the three forwarded ones make
    // seven.
    expect(rows()).toHaveLength(7)
  })

  test.each(['逐条转发', '合并转发'])('%s passes on nothing that was recalled while the picker was open', async how => {
    let secret!: ReturnType<typeof sendAs>
    // The sent message is kept because its ID is needed for the recall below.
    const app = await openConversation(addresses.single, () => (secret = sendAs(peer, me, '发错了')))
    await select(app, '发错了')
    await app.press('转发所选')
    await app.tap(how)
    if (how === '逐条转发') await app.tap('确定')
    // Uses the real picker instead of pick(), since the recall has to happen between choosing the
    // target and sending.
    await app.tap('周末采茶小分队')
    messageCalls.revokeMessage({ ID: secret.ID }, peer)
    await settle()
    await app.tap('发送')
    await app.see('没有可转发的消息')
    expect(delivered(group)).toEqual([])
  })

  test('a picker that was left without a choice forwards nothing later', async () => {
    const app = await openConversation(addresses.single, mixed(me))
    await app.choose('第一句', '转发')
    await pick(app, 'forwardCount=1')
    await app.choose('路线.txt', '转发')
    // If the first forwarding were still listening, these targets would receive "第一句" as well as
    // the file.
    await pick(app, 'forwardCount=1', [friend])
    expect(payloads('users_2')).toMatchObject([{ fileName: '路线.txt' }])
  })

  // The voice is marked before the older text. In the group conversation the summary follows the
  // order of marking; in the single one and in the search view it follows the order of the
  // messages.
  test.each([
    [addresses.single, me, '苏念与顾清和的聊天记录', ['顾清和：第一句', '顾清和：[语音]']],
    [addresses.group, group, '群聊的聊天记录', ['顾清和：[语音]', '顾清和：第一句']],
    [
      `#/pages/chat/groupChat/chatSearch?id=${group}&sequence=1`,
      group,
      '群聊的聊天记录',
      ['顾清和：第一句', '顾清和：[语音]'],
    ],
  ])('merged from %s: a card for each target, although an answer is lost', async (address, to, title, abstractList) => {
    const app = await openConversation(address, mixed(to))
    // The bundle is saved although its answer doesn't arrive, so the checks below take the last
    // request and the last bundle.
    loseReply('chat_msg/add')
    await select(app, '00:05', '第一句')
    await app.press('转发所选')
    await app.tap('合并转发')
    await pick(app, `mergeName=${title}`, [friend, { account: 'users_3', type: 'c2c' }])
    expect(app.sentTo('chat_msg/add').at(-1)).toMatchObject({
      receive_type: to === group ? 1 : 0,
      source: 'merge',
      title,
    })
    const bundle = bundles.all.at(-1)!
    expect(bundle.content).toContainEqual(
      expect.objectContaining({ payload: expect.objectContaining({ secondText: '00:05' }) }),
    )
    // The extension is compared as a string, so the order of the keys matters here too.
    const extension = JSON.stringify({ abstractList, compatibleText: '[聊天记录]', mid: bundle.id, title })
    for (const account of ['users_2', 'users_3'])
      expect(payloads(account)).toEqual([{ data: 'merge', description: String(bundle.id), extension }])
  })

  test.each([
    [addresses.single, me, '顾清和', '顾清和'],
    [addresses.group, group, '周末采茶小分队', '苏念'],
  ])('kept as one favourite from %s; a refused bundle keeps nothing', async (address, to, title, nickname) => {
    const app = await openConversation(address, mixed(to))
    refuseOnce('chat_msg/add', '内容过长')
    await select(app, '第一句')
    await app.press('收藏所选')
    await app.see('内容过长')
    await pause()
    // Selects anew after the refusal and adds a file, so the favourite can only come from this
    // attempt.
    await select(app, '第一句', '路线.txt')
    await app.press('收藏所选')
    await app.see('收藏成功')
    // The array must match in length: the refused bundle led to no request for a favourite, and
    // two messages make one. Its mid ties it to the bundle saved just before.
    expect(app.sentTo('chat_collect/add')).toMatchObject([
      { source: 'merge', title, content: [{ nickname, extras: { mid: bundles.all.at(-1)!.id } }] },
    ])
  })
})

test('one message is kept with the fields that the favourites read', async () => {
  const card = { source: 'mall', id: 7, title: '土蜂蜜', image: '', intro: '', codeNew: 'c1' }
  const app = await openConversation(addresses.single, () => {
    // The place element gets only a name and coordinates; the address travels in the custom data
    // as JSON.
    sendAs(peer, me, place('茶室', 25.6, 100.1), { cloudCustomData: '{"address":"人民路1号"}' })
    sendAs(peer, me, voice(5))
    sendAs(peer, me, custom('share', 'mall', card))
    sendAs(peer, me, custom('merge', 9, { title: '旧记录', abstractList: [...'abcd'], compatibleText: '[聊天记录]' }))
  })
  // The sandbox may already hold favourites, so only those added after this count are compared.
  const before = favourites.all.length
  for (const text of ['茶室', '00:05', '土蜂蜜', '旧记录']) await app.choose(text, '收藏')
  await settle()
  const address = '人民路1号'
  // The favourites come in the order of choosing. The address is read out of the JSON, 5 seconds
  // become "00:05", the number 9 becomes the string "9", and of the four summary lines only the
  // first three are kept.
  expect(favourites.all.slice(before)).toMatchObject([
    {
      source: 'location',
      title: '顾清和',
      content: [{ content: '茶室', extras: { name: '茶室', address, latitude: 25.6, cloudCustomData: { address } } }],
    },
    { source: 'voice', content: [{ content: expect.stringContaining('.wav'), extras: { length: '00:05' } }] },
    { source: 'share', content: [{ content: '土蜂蜜', extras: { shareData: card } }] },
    { source: 'merge', sub_title: '旧记录', content: [{ extras: { mid: '9', abstractList: [...'abc'] } }] },
  ])
})
