/*
 * Checks what happens when two things cross: a save and a new entry, a logout and a link, the end
 * of a live and a page on top of it. Most tests hold, lose or refuse one answer, or let the other
 * side act at that moment, and then compare the later calls and signals with what the user had
 * entered or been told. The counts of calls taken in between separate what was sent before the
 * event from what came after.
 */
import { expect, test, vi } from 'vitest'
import { links } from '../../sandbox/areas/live/link/links'
import { accept, ask, sendLinkSignal } from '../../sandbox/areas/live/link/simulated'
import { sendLivePacket } from '../../sandbox/areas/live/money/packets'
import { logIn } from '../../sandbox/core/people'
import { holdReply } from '../support/holdReply'
import { playing } from '../support/live'
import { photos } from '../support/pictures'
import { loseReply, nextCall } from '../support/presets'
import { goLive, openAnchorPage, person, pusher, released, signals } from './anchor/support'
import { isInRoom, openOver, openRoom, stranger } from './viewer/support'

type Room = Awaited<ReturnType<typeof openRoom>>

type Anchor = Awaited<ReturnType<typeof openAnchorPage>>
/**
 * Sets the whole text in one input event instead of typing it key by key. Object.assign returns
 * the textarea, so the event goes out from that element.
 */
async function typeDescription(app: Anchor, text: string) {
  await app.tap('阿岚请你喝杯茶')
  await vi.waitFor(() => expect(document.querySelector('textarea')).toBeTruthy())
  Object.assign(document.querySelector('textarea')!, { value: text }).dispatchEvent(new Event('input'))
  await app.tap('确定')
}

test('a description entered while a new cover is being saved keeps that cover', async () => {
  const app = await openAnchorPage()
  await app.see('阿岚请你喝杯茶')
  app.answers.choose = photos('cover')
  const reply = holdReply('live_new/startUpdate')
  await app.press('直播封面')
  await app.tap('从相册选择')
  // Waits until the sandbox has dealt with the cover while its answer is still held back, so the
  // description is entered before the page knows of success.
  await reply.handled
  await typeDescription(app, '今晚开老茶')
  await app.skip(500)
  await reply.deliver()
  await vi.waitFor(() => expect(app.sentTo('live_new/startUpdate')).toHaveLength(2))
  const [cover, description] = app.sentTo('live_new/startUpdate')
  // Each save sends the description and the cover together. The second has to take the cover from
  // the first save, or it would put the old one back.
  expect(description).toMatchObject({ intro: '今晚开老茶', image: expect.stringContaining(cover!.image!) })
})

test('a description that is saved slowly does not offer to end the live that began meanwhile', async () => {
  const app = await openAnchorPage()
  const reply = holdReply('live_new/startUpdate')
  await typeDescription(app, '今晚开老茶')
  // The live begins while the save is unanswered. Its late answer must not be treated as if the
  // anchor were opening a second live.
  await app.tap('开始直播')
  await app.see('分享')
  await reply.deliver()
  await app.skip(500)
  await app.gone('您当前正在直播，是否结束之前直播')

  await app.more('直播公告')
  await app.tap('保存')
  // The notice is sent by the same call, so its request shows whether the page took over the
  // description that was saved late.
  await vi.waitFor(() => expect(app.sentTo('live_new/startUpdate')[1]).toMatchObject({ intro: '今晚开老茶' }))
})

test("the first user's likes and link-mic are not sent in the name of who logs in next", async () => {
  const app = await openRoom()
  await app.press('点赞')
  await app.press('连麦')
  await app.press('申请视频连麦')
  await app.see('等待主播通过')
  accept(person(1), person(1701))
  await app.see('关闭连麦')
  // The page asks for the live again after the share line, and the 401 then leads it to the login.
  // The link and the tapped likes are still pending at that point.
  nextCall('live_new/show', { code: 401 })
  app.line('share')
  await vi.waitFor(() => expect(location.hash).toContain('pages/login/login'))
  // Everything from here on is sent after the first login has ended, so a like or an end of the
  // link among it would go out under the second user.
  const count = app.sent.length
  await (await import('@/areas/account/login')).finishLogin(logIn(person(2), location.origin))
  await vi.waitFor(() => expect(isInRoom()).toBe(false))
  await app.skip(1000)
  expect(app.sent.slice(count).filter(({ action }) => /^live.*(like|endLM)/i.test(action))).toEqual([])
  expect(signals('inviteLm', 2, 1701)).toEqual([])
  expect(pusher()).toMatchObject(released)
})

// The message has to wait while an order page is on top, but it may not be lost: it shows on
// return, with playback already stopped, and the room is left after 确定.
test.each([
  ['the end of the live', '直播已结束', (app: Room) => app.line('stop')],
  ['a removal', '您已被踢出直播间！', (app: Room) => app.moderate(1)],
])('%s disturbs no page over the room: it is told there on return', async (_, text, happen) => {
  const app = await openRoom()
  await openOver('/pages/order/order_list')
  happen(app)
  await app.skip(500)
  await app.gone(text)
  app.back()
  await app.see(text)
  expect(playing()).toEqual([])
  await app.tap('确定')
  await vi.waitFor(() => expect(isInRoom()).toBe(false))
})

test("a stranger's repeated lines neither reopen a packet nor flood the host", async () => {
  const app = await openRoom()
  sendLivePacket(app.live, 500, 2)
  app.line('live_reabag')
  // Closing it by hand is what the repeated lines may not undo.
  await app.press('关闭红包')
  const count = app.sent.length
  // Twenty rounds of two kinds make 40 lines. Fewer than ten calls may follow, so the page cannot
  // answer each line with one of its own.
  for (let round = 0; round < 20; round++) for (const kind of ['live_reabag', 'share']) app.line(kind, kind, stranger)
  await app.skip(500)
  await app.gone('开')
  expect(app.sent.length - count).toBeLessThan(10)
})

test('a withdrawal that arrives after the agreement ends the link, although its sender has gone', async () => {
  const app = await goLive()
  ask(person(1711), app.anchor, 'a2u')
  await app.press(/^连麦/)
  await app.tap('同意')
  await app.see('关闭连麦')
  // The viewer had asked and been accepted before this arrives. It therefore has to end a running
  // link, not just remove a row from the requests.
  sendLinkSignal(person(1711), app.anchor, 'cancelLm', { type: 'a2u' })
  await app.see('红包')
  expect(links.all).toEqual([])
})

test('the audience hears of the end although the answer to it is lost', async () => {
  const app = await goLive()
  // The sandbox ends the live and just its answer is lost. The room still has to get one stop
  // line, since its viewers would otherwise go on waiting.
  loseReply('live_new/end')
  app.back()
  await app.tap('确定')
  await app.see('网络异常，请检查网络')
  await vi.waitFor(() => expect(app.lines('stop')).toHaveLength(1))
})
