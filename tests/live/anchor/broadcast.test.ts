/*
 * Tests the anchor's side of a live broadcast, from the set-up through the running live to the
 * settlement, with the app talking to a sandbox host. goLive brings a test to a running live,
 * while openAnchorPage stops at the page from which one starts. A test then acts through the page,
 * through the callbacks of the pusher or by changing the sandbox's own records. It checks the
 * pusher's state, the lines the room has received and the calls the host was sent. Refused, lost
 * or held replies have to be arranged before the step that makes the call.
 */
import { screen } from '@testing-library/dom'
import { describe, expect, test, vi } from 'vitest'
import { sendLine, sendSignal } from '../../../sandbox/areas/live/lines'
import { liveOf } from '../../../sandbox/areas/live/link/links'
import { sendLivePacket } from '../../../sandbox/areas/live/money/packets'
import { lives, roomOf } from '../../../sandbox/areas/live/rooms'
import { pushUrl } from '../../../sandbox/services/streams'
import { accountOf } from '../../../sandbox/services/chat'
import { accountStateOf } from '../../../sandbox/services/chat/store'
import { openApp, settle, toasts } from '../../support/app'
import { holdReply } from '../../support/holdReply'
import { devices } from '../../support/live'
import { loseReply, nextCall, refuseOnce } from '../../support/presets'
import { goLive, openAnchorPage, person, pusher, released, signals } from './support'

type App = Awaited<ReturnType<typeof goLive>>
/**
 * Leaving is read from the address: it must match neither the index nor the screenPush page. The
 * settlement at Live/close counts as having left too, so a test that needs the settlement checks
 * for it separately.
 */
const hasLeft = () => vi.waitFor(() => expect(location.hash).not.toMatch(/Live\/(index|screenPush)/))
/**
 * Going back only brings up the question; 确定 is what ends the live. It returns right after that
 * tap, so the caller waits for whichever outcome it expects.
 */
async function exit(app: Pick<App, 'back' | 'see' | 'tap'>) {
  app.back()
  await app.see('你确定退出直播间吗？')
  await app.tap('确定')
}

test('a live starts, tells its room the figures, pauses, and ends in the settlement', async () => {
  const app = await goLive()
  expect(pusher()).toMatchObject({ url: pushUrl(app.live.stream), camera: 'front' })
  expect(app.lines('liveStatus')).toEqual(['3'])

  // The page is not told of this change to the host's record, so time has to pass before it asks
  // again. It then shows 12345 likes as 1.23万, which is 1.2345 cut to two decimals, while the room
  // is sent the full number.
  Object.assign(app.live, { likes: 12_345, views: 7 })
  await app.skip(5000)
  await app.see('1.23万')
  await app.see('7已观看')
  expect(app.lines('likeCount').at(-1)).toBe('12345')

  await app.more('暂停')
  expect(pusher().settings.isPaused).toBe(true)
  await app.more('播放')
  await exit(app)
  await vi.waitFor(() => expect(location.hash).toContain('Live/close'))
  await vi.waitFor(() => expect(app.lines('stop')).toEqual(['stop']))
  expect(app.lines('state')).toEqual(['pause', 'resume'])
  expect(app.lines('text')).toEqual(['离开直播间'])
  // The settlement page reads its figures from localStorage, so the 7 views set above must have
  // been stored there by now.
  expect(JSON.parse(localStorage.liveFinish)).toContainEqual({ title: '观看人数', value: 7 })
  expect(pusher()).toMatchObject(released)
})

test('a tap that leads home from a page above the live asks before it ends', async () => {
  const app = await goLive()
  const { openPage, switchTab } = await import('@/kit/pages')
  await openPage('pages/order/order_list')
  // The live lies beneath the order list, so going to a tab would close it as well. After 取消 its
  // controls are back, the push still has its address and the host has been asked for no end.
  await switchTab('pages/tabBar/index')
  await app.see('你确定退出直播间吗？')
  await app.tap('取消')
  await app.see('连麦')
  expect(pusher().url).toBe(pushUrl(app.live.stream))
  expect(app.sentTo('live_new/end')).toEqual([])
})

test('a figure without a value costs the settlement only that figure', async () => {
  // JSON leaves out a key whose value is undefined, so a figure that was never filled in is stored
  // like this first entry, with a title alone.
  const liveFinish = [{ title: '直播时长' }, { title: '观看人数', value: 7 }]
  const { see } = await openApp('#/pages/Live/close', { as: '13800000004', stored: { liveFinish } })
  await see('观看人数')
  expect(document.body.textContent).not.toContain('直播时长')
})

test.each([
  ['no permission to go live', { mayStart: false }, '开播权限！'],
  ['no verification', { isVerified: false }, /请您先完成实名认证/],
  ['no cover', { cover: '' }, '你还未添加封面图哦'],
])('with %s no live starts', async (_, room, text) => {
  const app = await openAnchorPage('index', { prepare: () => Object.assign(roomOf({ id: 4 }), room) })
  await app.see('阿岚请你喝杯茶')
  await app.tap('开始直播')
  await app.see(text)
  expect(app.sentTo('live_new/start')).toEqual([])
})

test('a push that does not start ends the live at the host; the next try keeps who may watch', async () => {
  devices.relay = false
  const app = await openAnchorPage()
  await app.see('阿岚请你喝杯茶')
  await app.more('观看范围')
  await app.tap('粉丝：仅粉丝')
  await app.tap('保存')
  await app.gone('保存')
  await app.tap('开始直播')
  await app.see('发生未知错误，请联系客服解决')
  // The host had already recorded the live when its push failed. That record must be closed, or it
  // would count as a running live at the next start.
  await vi.waitFor(() => expect(lives.all.at(-1)!.endedAt).toBeTruthy())
  devices.relay = true
  await app.tap('开始直播')
  // The second start makes a new live, which must carry the fans-only choice made before the first
  // one.
  await vi.waitFor(() => expect(liveOf({ id: 4 })).toMatchObject({ scope: 1 }))
  // Once by the sheet, and once before the second start.
  expect(app.sentTo('live_new/setScope')).toHaveLength(2)
})

test('after a live with a password has broken off, the screen page ends it, and starts without a tap the next time', async () => {
  const app = await openAnchorPage()
  const { openPage } = await import('@/kit/pages')
  await app.see('阿岚请你喝杯茶')
  await app.more('观看范围')
  await app.tap('密码：仅输入密码用户')
  await app.type('输入密码', '123456')
  await app.tap('保存')
  await app.gone('保存')
  await app.tap('开始直播')
  await app.see('分享')
  // This breaks the push but does not end the live at the host, which is why the screen page below
  // finds one still running.
  pusher().onLost(-1307)
  await app.see('直播已断开，请重新开播')
  await app.tap('确定')
  await hasLeft()

  await openPage('pages/Live/screenPush')
  await app.see('您当前正在直播，是否结束之前直播')
  await app.tap('确定')
  await hasLeft()
  await vi.waitFor(() => expect(liveOf({ id: 4 })).toBeUndefined())
  // 确定 here ends the old live and leaves the page without starting another, so the only start so
  // far is the one from the first page.
  expect(app.sentTo('live_new/start')).toHaveLength(1)

  await openPage('pages/Live/screenPush')
  await app.see('分享')
  // The password went out with the first live. The live begun by the screen page sends no setScope
  // of its own.
  expect(app.sentTo('live_new/setScope')).toHaveLength(1)
})

test.each([
  ['index', '网络异常，请稍后再试'],
  ['screenPush', /请您先完成实名认证/],
] as const)('%s: nothing is changed before the start record has come', async (page, text) => {
  const app = await openAnchorPage(page, { prepare: () => loseReply('live_new/startShow') })
  await app.tap('欢迎来到我的直播间')
  await app.see(text)
  // Tapping the title would open it for editing. Without the start record no text field may
  // appear.
  expect(document.querySelector('textarea')).toBeNull()
})

test('before a live the camera is off under another page, and its picture is back afterwards', async () => {
  const app = await openAnchorPage()
  await vi.waitFor(() => expect(pusher().camera).toBe('front'))
  await (await import('@/kit/pages')).openAddress('/pages/order/order_list')
  await vi.waitFor(() => expect(pusher().camera).toBe(''))
  app.back()
  await vi.waitFor(() => expect(pusher().camera).toBe('front'))
})

test('leaving while the start is under way leaves no live and no camera', async () => {
  const app = await openAnchorPage()
  await app.see('阿岚请你喝杯茶')
  // The host carries out the start, but its answer waits until deliver is called. In between, a
  // live exists that the page has not yet been told of.
  const reply = holdReply('live_new/start')
  await app.tap('开始直播')
  // Until the host has its live, reading id of undefined throws, and that makes waitFor try again.
  await vi.waitFor(() => liveOf({ id: 4 })!.id)
  await exit(app)
  await hasLeft()
  // The late answer reaches an anchor who has already left, and the live it reports still has to
  // be ended.
  await reply.deliver()
  await vi.waitFor(() => expect(liveOf({ id: 4 })).toBeUndefined())
  expect(pusher()).toMatchObject(released)
})

test('a start that is answered under another page, such as that of a tapped push, puts nobody on the air', async () => {
  const app = await openAnchorPage()
  await app.see('阿岚请你喝杯茶')
  const reply = holdReply('live_new/start')
  await app.tap('开始直播')
  await vi.waitFor(() => expect(liveOf({ id: 4 })).toBeTruthy())
  const { openPage } = await import('@/kit/pages')
  await openPage('pages/chat/message/messageDetail', { id: 1 })
  // Here the anchor's page is still open, only covered by another one. The answer must end the
  // live all the same, and the page must be able to start afresh once she is back.
  await reply.deliver()
  await vi.waitFor(() => expect(liveOf({ id: 4 })).toBeUndefined())
  app.back()
  await app.tap('开始直播')
  await app.see('分享')
})

test('after a lost answer to the start the running live can be ended, and the console is ready for a new one', async () => {
  const app = await openAnchorPage('index', {
    // The host starts the live and only its answer is lost, so the app meets a running live that
    // it did not see begin.
    prepare: () => loseReply('live_new/start'),
  })
  await app.see('阿岚请你喝杯茶')
  await app.tap('开始直播')
  await app.see('您当前正在直播，是否结束之前直播')
  // Only the next end is refused. The question has to take a second 确定, and that one goes through.
  refuseOnce('live_new/end', '稍后再试')
  await app.tap('确定')
  await app.see('稍后再试')
  await app.skip(1200)
  await app.tap('确定')
  await vi.waitFor(() => expect(liveOf({ id: 4 })).toBeUndefined())
  await vi.waitFor(() => expect(signals('closeLive', 4, 4)).toHaveLength(2))
  // The other phone may have been offline: it must still find them.
  await settle()
  const account = accountOf(person(4))
  // The signals go from the anchor's account to itself, so they lie in its conversation with
  // itself. A message she had deleted would carry her account in deletedBy and be lost to her
  // other phone.
  const stored = accountStateOf(account).participants.get(`C2C${account}`)!.chat.messages
  expect(stored.filter(({ deletedBy }) => deletedBy.has(account))).toEqual([])
  await app.tap('开始直播')
  await app.see('分享')
  expect(liveOf({ id: 4 })).toBeTruthy()
})

test('a live that is ended without a network ends at the host with the next try', async () => {
  const app = await goLive()
  const network = vi.spyOn(navigator, 'onLine', 'get').mockReturnValue(false)
  await exit(app)
  // The failed end leads back to the set-up while the host still has the live open. The close mark
  // then serves as the next try.
  await app.see('开始直播')
  network.mockRestore()
  await app.press('关闭直播间')
  await vi.waitFor(() => expect(location.hash).toContain('Live/close'))
  expect(app.live.endedAt).toBeTruthy()
})

describe('when the host refuses the end', () => {
  // Leaves the app in the set-up with its live still open at the host. The refusal covers one
  // call, so the next end succeeds unless a test refuses that one as well.
  async function refuseEnd() {
    const app = await goLive()
    refuseOnce('live_new/end', '稍后再试')
    await exit(app)
    await app.see('稍后再试')
    return app
  }

  test('the close mark tries again', async () => {
    const app = await refuseEnd()
    await app.press('关闭直播间')
    await vi.waitFor(() => expect(location.hash).toContain('Live/close'))
    expect(app.live.endedAt).toBeTruthy()
    await vi.waitFor(() => expect(app.lines('stop')).toEqual(['stop']))
  })

  test('the camera and the red packet show in the set-up', async () => {
    const app = await goLive()
    sendLivePacket(app.live, 500, 2)
    sendLine(app.live, person(1711), 'live_reabag', 'live_reabag')
    await screen.findByLabelText('直播间红包')
    refuseOnce('live_new/end', '稍后再试')
    await exit(app)
    await app.see('开始直播')
    // The later camera key replaces the one in released: the push must be let go, but the camera
    // is on again for the set-up picture.
    await vi.waitFor(() => expect(pusher()).toMatchObject({ ...released, camera: 'front' }))
    expect(screen.getByLabelText('直播间红包')).toBeTruthy()
  })

  test('and then knows of no live, the room still hears of its end', async () => {
    const app = await refuseEnd()
    // The live is now closed at the host before the second try, so there is nothing left to end
    // there. The room must get its stop line nevertheless.
    app.live.endedAt = Date.now()
    await app.press('关闭直播间')
    await hasLeft()
    await vi.waitFor(() => expect(app.lines('stop')).toEqual(['stop']))
  })

  test('twice, the anchor can leave', async () => {
    const app = await refuseEnd()
    refuseOnce('live_new/end', '稍后再试')
    await app.press('关闭直播间')
    // After the second refusal the question comes up again, and this time 确定 leaves although the
    // host has not accepted an end.
    await app.see('你确定退出直播间吗？')
    await app.tap('确定')
    await hasLeft()
  })

  test('a new live begins once the old one has been ended', async () => {
    const app = await refuseEnd()
    await app.tap('开始直播')
    await app.see('您当前正在直播，是否结束之前直播')
    // On this page one 确定 does both steps, ending the old live and then starting the new one,
    // unlike on the screen page, where it leaves.
    await app.tap('确定')
    await app.see('分享')
    expect(app.live.endedAt).toBeTruthy()
    expect(liveOf({ id: 4 })).toBeTruthy()
  })
})

test.each<[string, (app: App) => unknown, string]>([
  ['on another phone', app => sendSignal(app.anchor, app.anchor, 'closeLive'), '直播已结束'],
  ['by a lost push', () => pusher().onLost(-1307), '直播已断开，请重新开播'],
  [
    'without an answer',
    app => {
      loseReply('live_new/end')
      return exit(app)
    },
    '网络异常，请检查网络',
  ],
])('a live that ends %s releases the camera, and no timer starts it again', async (_, end, text) => {
  const app = await goLive()
  await end(app)
  await app.see(text)
  expect(pusher()).toMatchObject(released)
  // Closes the record at the host, so that no case leaves a running live behind for the check of
  // the timers.
  app.live.endedAt = Date.now()
  await app.skip()
  const count = app.sent.length
  // Eleven seconds cover two of the 5-second steps after which a running live has sent its
  // figures, so a timer left over would show up among the calls.
  await app.skip(11_000)
  expect(app.sent.slice(count).filter(({ action }) => action.startsWith('live'))).toEqual([])
})

test('a live that the host has forgotten is started there once more', async () => {
  const app = await goLive()
  // The host now counts the live as over while the push goes on. Of the two starts expected below,
  // goLive made the first and the page makes the second by itself.
  app.live.endedAt = Date.now()
  await app.skip(5000)
  await app.skip(5000)
  expect(app.sentTo('live_new/start')).toHaveLength(2)
})

test('an income is read aloud after a live, but not to its audience', async () => {
  const app = await goLive()
  // is_read asks for the text to be spoken, and is_show 0 keeps it off the screen. The same push
  // is sent twice: during the live it must make no sound, and after the settlement exactly one.
  const params = { id: 7, title: '收款', content: '到账12元', is_show: 0, is_read: 1 }
  const content = JSON.stringify({ params })
  app.push({ type: 'receive', data: { content } })
  await app.skip(1000)
  expect(app.asked.filter(({ kind }) => kind === 'sound')).toEqual([])
  await exit(app)
  await app.see('本次直播结算信息')
  app.push({ type: 'receive', data: { content } })
  await vi.waitFor(() => expect(app.asked.filter(({ kind }) => kind === 'sound')).toHaveLength(1))
})

test('the audience of a shared screen sees that a notice has come, but not the income in it', async () => {
  const app = await goLive()
  await app.more('共享屏幕')
  await app.gone('连麦')
  const params = { id: 7, title: '收款', content: '到账12元', is_show: 1, is_read: 0 }
  app.push({ type: 'receive', data: { content: JSON.stringify({ params }) } })
  const notified = () => app.asked.filter(({ kind }) => kind === 'notify').map(({ fields }) => fields)
  // The notification appears on the screen the audience is watching, so it keeps its title while
  // the text with the amount is emptied.
  await vi.waitFor(() => expect(notified()).toMatchObject([{ title: '收款', content: '' }]))
})

/** She is in another app for 20 s. */
async function leaveApp(app: App) {
  const hidden = vi.spyOn(document, 'hidden', 'get')
  // The first round hides the page and the second shows it again, and each lasts 20 s, so whatever
  // the return sets off has had time to happen as well.
  for (const isAway of [true, false]) {
    hidden.mockReturnValue(isAway)
    document.dispatchEvent(new Event('visibilitychange'))
    await app.skip(20_000)
  }
}

test('players that have given up during a phone call start again with the stream, and no others', async () => {
  const app = await goLive()
  await leaveApp(app)
  // Coming back alone sends no second status, because the stream itself was not interrupted. Only
  // onResumed does, and the repeated 3 is what makes the players start again.
  expect([app.lines('liveStatus'), toasts()]).toEqual([['3'], []])
  pusher().onResumed!()
  await vi.waitFor(() => expect(app.lines('liveStatus')).toEqual(['3', '3']))
})

test('an anchor who comes back to another page is told that she is seen', async () => {
  const app = await goLive()
  const { openPage } = await import('@/kit/pages')
  await openPage('pages/business/shop/index')
  await app.see('常用工具')
  await leaveApp(app)
  // On the live's own page the same absence brings up no toast, as the test before this one
  // checks.
  await app.see('您的直播仍在进行')
})

test('an anchor whose live breaks off while she handles her orders is told there', async () => {
  const app = await goLive()
  const { openPage } = await import('@/kit/pages')
  await openPage('pages/business/shop/index')
  await app.see('常用工具')
  pusher().onLost(-1307)
  await app.see('直播已断开，请重新开播')
  expect(pusher()).toMatchObject(released)
})

test('a live whose anchor has been logged out says that it runs, and ends unless she logs in again', async () => {
  const app = await goLive()
  // The 401 logs the anchor out while her push goes on. It must still run after 100 s and be
  // released by 130 s, so the time she has to log in again ends between the two.
  nextCall('live_new/show', { code: 401 })
  void (await import('@/config/request')).request('live_new/show', { live_id: app.live.id })
  await app.see('您的直播仍在进行')
  await app.skip(100_000)
  expect(pusher().url).not.toBe('')
  await app.skip(30_000)
  expect(pusher()).toMatchObject(released)
})

test('music plays only from an MP3, and the screen replaces the camera on the same push', async () => {
  const app = await goLive()
  // A mixed-case a.Mp3 is turned down while b.MP3 is accepted, so the check does not simply ignore
  // case.
  app.answers.choose = [{ name: 'a.Mp3', path: 'blob:a' }]
  await app.more('背景音乐')
  await app.see('请选择MP3格式的音乐')
  app.answers.choose = [{ name: 'b.MP3', path: 'blob:b' }]
  await app.more('背景音乐')
  await vi.waitFor(() => expect(pusher().music).toBe('blob:b'))

  // Kept for comparison: the address must stay the same through both changes, so that viewers
  // remain on one stream.
  const { url } = pusher()
  devices.screen = false
  await app.more('共享屏幕')
  await app.skip()
  // A declined screen must change nothing, so the camera and the music go on. Once the screen is
  // shared, both are off.
  expect(pusher()).toMatchObject({ camera: 'front', screen: false, music: 'blob:b' })
  devices.screen = true
  await app.more('共享屏幕')
  await app.gone('连麦')
  expect(pusher()).toMatchObject({ url, camera: '', screen: true, music: '' })
  await app.more('停止共享')
  await app.see('连麦')
  expect(pusher()).toMatchObject({ url, camera: 'front', screen: false })
})

test('sharing that is stopped from another app brings the camera back only once the anchor returns, and says so', async () => {
  const app = await goLive()
  await app.more('共享屏幕')
  await app.gone('连麦')
  const visibility = vi.spyOn(document, 'visibilityState', 'get').mockReturnValue('hidden')
  document.dispatchEvent(new Event('visibilitychange'))
  // Sharing ends while the app is hidden. The camera must stay off until the page is visible
  // again, or she would be filmed without knowing it.
  pusher().onScreenEnded()
  await app.skip(1000)
  expect(pusher().camera).toBe('')
  visibility.mockReturnValue('visible')
  document.dispatchEvent(new Event('visibilitychange'))
  await app.see('屏幕共享已结束，观众现在看到您的摄像头')
  expect(pusher().camera).toBe('front')
})

test('a screen live whose sharing the phone ends leads to the settlement', async () => {
  const app = await goLive('screenPush')
  sendSignal(person(1712), app.anchor, 'siliao', '寄到人民路88号')
  await vi.waitFor(() => expect(screen.getByRole('button', { name: '私聊' }).children).toHaveLength(1))
  // In a live begun on the index page this callback brings the camera back. A live begun on the
  // screen page ends with it.
  pusher().onScreenEnded()
  await app.see('本次直播结算信息')
})

test('the screen page starts by itself, counts the likes it hears, and releases the screen when it is closed', async () => {
  const app = await goLive('screenPush')
  expect(pusher()).toMatchObject({ screen: true, camera: '' })
  // Three likes of 1 each add up to the 3 shown. This page only counts what it hears and sends the
  // room no total of its own.
  for (let like = 0; like < 3; like++) sendLine(app.live, person(1711), 'like', 1)
  await app.see('3')
  await app.skip(3000)
  expect(app.lines('likeCount')).toEqual([])
  await (await import('@/kit/pages')).startOver()
  await vi.waitFor(() => expect(pusher()).toMatchObject(released))
})

test.each([
  ['the screen is declined', () => (devices.screen = false)],
  ['its preparation is refused', () => nextCall('live_new/startShow', { code: 400 })],
])('the screen page starts no live when %s', async (_, prepare) => {
  const app = await openAnchorPage('screenPush', { prepare })
  await app.see('0已观看')
  // The page needs no tap to start, so this second gives an unwanted start the time to be sent.
  await app.skip(1000)
  expect(app.sentTo('live_new/start')).toEqual([])
})
