/*
 * Plays whole lives between several phones and the sandbox, and judges them by the videos others
 * receive, the tracks still being captured and the money of those involved. Permissions are
 * granted before a phone opens the live pages, and the sandbox's panel causes what no user could,
 * such as a cut stream. In the long first test each section builds on the state the former one
 * left, so its steps can't be reordered or run alone.
 */
import { expect, test } from 'vitest'
import { melody } from '../../sandbox/services/cdn/melody.ts'
import { enterPassword, expectVideos, pickFile, press, taps, type Phone } from './liveSteps.ts'
import { hold, openPhone } from './phone.ts'
import { allow, fetchFile, onPanel, sandboxAddress } from './sandbox.ts'

declare global {
  interface Window {
    captured: MediaStreamTrack[]
  }
}

/** A phone that notes every track which its camera, microphone or screen gives out. */
async function openWatchedPhone(hash: string, as: string) {
  // Starts on a page of the app that isn't the wanted one, wraps the capture functions and only
  // then moves on. The change of hash keeps the document, and the wrappers with it; a reload would
  // drop both them and the list.
  const phone = await openPhone('#/pages/tabBar/user', { as })
  await phone.page.evaluate(hash => {
    window.captured = []
    for (const name of ['getUserMedia', 'getDisplayMedia'] as const) {
      // Bound, because these functions fail when they are called without their object.
      const ask = navigator.mediaDevices[name].bind(navigator.mediaDevices)
      navigator.mediaDevices[name] = async (constraints?: MediaStreamConstraints) => {
        const stream = await ask(constraints)
        // Noted only once a request has succeeded; a refused one throws at the line above and
        // leaves the list alone.
        window.captured.push(...stream.getTracks())
        return stream
      }
    }
    location.hash = hash
  }, hash)
  return phone
}
/**
 * Ended tracks stay in the list and are filtered out by their state. Sorting makes the result
 * independent of the order in which they were given out.
 */
const capturing = ({ page }: Phone) =>
  page.evaluate(() =>
    window.captured
      .filter(track => track.readyState === 'live')
      .map(track => track.kind)
      .sort(),
  )

const tapInRow = ({ tap, page }: Phone, row: string, text: string) =>
  tap(page.getByRole('article').filter({ hasText: row }).getByText(text, { exact: true }))

/** Everything that these users own, in cents. */
async function wealthOf(phones: Phone[]) {
  // Adding up all users and currencies leaves the sum unchanged when a gift or packet moves money
  // among them or coins are bought from a balance. Rounding to cents matters, since 0.29 * 100
  // gives 28.999999999999996.
  let cents = 0
  for (const { page } of phones) {
    const token = await page.evaluate(() => JSON.parse(localStorage.userinfo).token)
    const { data } = await (await fetch(`${await sandboxAddress()}/api/user_money/home`, { headers: { token } })).json()
    for (const currency of ['balance', 'promotion', 'cheng_coin']) cents += Math.round(data[currency] * 100)
  }
  return cents
}

test('three phones hold a live with real video, link up, and end with every camera off', async () => {
  await allow('CAMERA', 'RECORD_AUDIO', 'READ_EXTERNAL_STORAGE')
  const anchor = await openWatchedPhone('#/pages/Live/index', '13800000004')
  const guest = await openWatchedPhone('#/pages/chat/chat/chat?username=users_4', '13800000002')
  const rival = await openWatchedPhone('#/pages/chat/chat/chat?username=users_4', '13800000003')
  const phones = [anchor, guest, rival]
  // Taken before anything is spent; the last line of the test compares with it.
  const wealth = await wealthOf(phones)

  // She sets cover and words, goes live and shares the room.
  await anchor.see('阿岚请你喝杯茶')
  await anchor.tap('更换封面')
  const cover = await fetchFile('pic/teapot.png')
  await pickFile(anchor, '从相册选择', { name: 'cover.png', mimeType: 'image/png', buffer: cover })
  await anchor.page.locator('img[src*="uploads/"]').waitFor()
  await anchor.tap('阿岚请你喝杯茶')
  await anchor.page.locator('textarea').fill('今晚开一饼老茶')
  await anchor.tap('确定')
  await anchor.see('今晚开一饼老茶')
  // The wait begins before the tap that causes the response, or a quick answer could be missed. It
  // is awaited much later, when the name of the stream is needed.
  const started = anchor.page.waitForResponse(/live_new\/start$/)
  await taps(anchor, '开始直播', '分享', '澄岫好友', '多选', '林间小鹿', '周小满', '发送(2)', '发送')
  // Both come in through the message she has just shared to their chats, which is why they were
  // opened there.
  for (const viewer of [guest, rival]) {
    await viewer.tap('今晚开一饼老茶')
    await expectVideos(viewer, 1)
  }

  // They follow, talk, like, sign in, buy coins, give, and grab her packet.
  await taps(guest, '关注', '说点什么...')
  await guest.page.keyboard.type('汤色真亮')
  await guest.tap('发送')
  await anchor.see('汤色真亮')
  await press(rival, '点赞')
  await anchor.page.getByLabel('点赞').getByText('1', { exact: true }).waitFor()
  await anchor.tap('更多')
  await anchor.tap('签到')
  await anchor.tap('发起签到')
  for (const viewer of [guest, rival]) await press(viewer, '签到')
  await taps(guest, '送礼', '充值', '¥6')
  await enterPassword(guest)
  await taps(guest, '皇冠', '赠送')
  await anchor.page.getByLabel('礼物榜第1名').waitFor()
  await anchor.tap('红包')
  // The point shows that an amount has arrived, so the form isn't filled in before the balance is
  // known.
  await anchor.page.getByText('当前能量余额：').filter({ hasText: '.' }).waitFor()
  await anchor.page.getByPlaceholder('0.00').fill('8.88')
  // A single share of 8.88, so whoever opens it gets it all. The rival closes the packet below and
  // leaves it to the guest.
  await anchor.page.getByPlaceholder('请输入红包个数').fill('1')
  await anchor.tap('发送红包')
  await enterPassword(anchor)
  await press(rival, '关闭红包')
  await guest.tap('开')
  await guest.page.waitForURL(/redbagDetail/)
  await guest.page.goBack()

  // Her goods open while she floats above.
  await press(guest, '商品')
  await press(guest, '去购买')
  await guest.page.getByLabel('回到直播间').waitFor()
  await expectVideos(guest, 1)
  await press(guest, '回到直播间')
  await press(guest, '关闭')

  // The guest comes on the air, without a new connection for her own stream.
  let newPushes = 0
  // Registered when her own stream is already running, so its connection isn't counted. From here
  // on, each further one to the relay adds 1, and the count must still be 0 after the links, the
  // PK, the pause, the music and the screen.
  anchor.page.on('websocket', socket => (newPushes += Number(socket.url().endsWith('/relay'))))
  await guest.tap('连麦')
  await press(guest, '申请视频连麦')
  await anchor.tap('连麦')
  await tapInRow(anchor, '林间小鹿', '同意')
  await expectVideos(anchor, 1)
  await expectVideos(rival, 2)
  await taps(guest, '关闭连麦', '确定')
  // Polled, as the tracks may end a little after the tap that confirms.
  await expect.poll(() => capturing(guest)).toEqual([])
  await expectVideos(rival, 1)
  await taps(anchor, '连麦')
  await tapInRow(anchor, '林间小鹿', '语音')
  await guest.tap('同意')
  await expectVideos(rival, 2, { moving: false })
  // Accepting a link by voice must not switch the camera on, so a single sound track is all that
  // may run.
  expect(await capturing(guest)).toEqual(['audio'])
  await taps(anchor, '关闭连麦', '确定')
  await guest.see('送礼')

  // The third goes live himself and meets her in PK.
  await press(rival, '关闭直播间')
  await rival.page.waitForURL(/chat\/chat/)
  await rival.page.evaluate(() => (location.hash = '#/pages/Live/index'))
  await rival.see('地里刚摘的，带你看看')
  await taps(rival, '开始直播', '连麦', '主播连麦')
  await tapInRow(rival, '阿岚的茶室', '邀请连麦')
  await taps(anchor, '连麦', '主播连麦')
  await tapInRow(anchor, '周小满', '同意')
  await expectVideos(rival, 1)
  await expectVideos(guest, 2)
  await press(rival, '关闭直播间')
  await rival.tap('确定')
  await expectVideos(guest, 1)

  // She pauses, plays music, shares her screen, mutes and ejects.
  await taps(anchor, '更多', '暂停')
  await guest.see('主播暂时离开')
  // The menu is opened anew for each thing chosen from it, hence the repeated first word.
  await taps(anchor, '更多', '播放', '更多')
  await pickFile(anchor, '背景音乐', { name: 'tune.mp3', mimeType: 'audio/mpeg', buffer: Buffer.from(melody(3)) })
  await taps(anchor, '更多', '停止音乐', '更多', '共享屏幕', '更多')
  await anchor.see('停止共享')
  await expectVideos(guest, 1)
  await anchor.tap('停止共享')
  expect(newPushes).toBe(0)
  await press(anchor, '礼物榜第1名')
  await taps(anchor, '管理', '禁言')
  await anchor.see('禁言成功')
  await taps(guest, '说点什么...')
  await guest.see('您已被禁言！')
  await guest.tap('确定')
  await press(anchor, '礼物榜第1名')
  await taps(anchor, '管理', '踢出直播间')
  await guest.see('您已被踢出直播间！')
  // Being ejected doesn't lock her out: the shared message takes her in again, and the sections
  // below need her there.
  await taps(guest, '确定', '今晚开一饼老茶')
  await expectVideos(guest, 1)

  // Pusher and player find back to a stream that was cut for a moment.
  const stream = `live_${(await (await started).json()).data.history_id}`
  // Set up before the cut. The stream is restored only after the player has asked for it and got a
  // 404, so it is certain that it had to try more than once.
  const refused = guest.page.waitForResponse(reply => reply.url().endsWith('.flv') && reply.status() === 404)
  await onPanel('Streams', stream, 'Cut')
  await refused
  await onPanel('Streams', stream, 'Restore')
  await expectVideos(guest, 1)

  await press(anchor, '关闭直播间')
  await anchor.tap('确定')
  await anchor.page.waitForURL(/Live\/close/)
  await guest.see('直播已结束')
  // Goes through all three phones, so tracks left over from the link, the PK or the shared screen
  // would show up as well.
  for (const phone of phones) await expect.poll(() => capturing(phone)).toEqual([])
  expect(await wealthOf(phones)).toBe(wealth)
})

test('after a phone call, an anchor with an iPhone is seen and heard again', async () => {
  await allow('CAMERA', 'RECORD_AUDIO')
  const anchor = await openPhone('#/pages/tabBar/user', { as: '13800000004' })
  // An iPhone has no processor for sound tracks, and stops a page's audio contexts during a call.
  await anchor.page.evaluate(() => {
    Reflect.deleteProperty(window, 'MediaStreamTrackProcessor')
    const contexts: AudioContext[] = []
    // The native class is looked up while this one is being defined, before the assignment, so it
    // doesn't extend itself. Each context the app creates is kept, so that the event below can
    // suspend them all like a call would.
    window.AudioContext = class extends AudioContext {
      constructor(options?: AudioContextOptions) {
        super(options)
        contexts.push(this)
      }
    }
    addEventListener('call', () => contexts.forEach(context => context.suspend()))
    location.hash = '#/pages/Live/index'
  })
  await anchor.tap('开始直播')
  await anchor.see('分享')
  const viewer = await openPhone('#/pages/Live/play?liveId=1004', { as: '13800000002' })
  await expectVideos(viewer, 1)
  await anchor.page.evaluate(() => dispatchEvent(new Event('call')))
  // A new connection to the relay tells that the pusher has started over. Looking at the viewer's
  // video before that could pass on what was sent ahead of the call.
  await anchor.page.waitForEvent('websocket', socket => socket.url().endsWith('/relay'))
  await expectVideos(viewer, 1)
})

test('a viewer on the air with an iPhone lends the microphone to a voice message until it is sent', async () => {
  await allow('CAMERA', 'RECORD_AUDIO')
  const viewer = await openWatchedPhone('#/pages/Live/play?liveId=2701', '13800000002')
  await viewer.see('进入直播间')
  await onPanel('Link-mic and consoles', 'viewer 1 2', 'Invite', { medium: 'inviteVoice' })
  await viewer.tap('同意')
  await viewer.see('关闭连麦')
  await viewer.page.evaluate(() => (location.hash = '#/pages/chat/chat/chat?username=users_1'))
  await press(viewer, '语音')
  const microphones = () => viewer.page.evaluate(() => window.captured.length)
  await hold(viewer.page.getByText('按住 说话'), async () => {
    await viewer.see('手指上滑 取消发送')
    // The first track is the one on the air, the second belongs to the voice message. Defining the
    // property on the track itself hides the getter it inherits, and makes the first look silenced
    // by the second.
    await viewer.page.evaluate(() => Object.defineProperty(window.captured[0], 'muted', { value: true }))
    await viewer.page.waitForTimeout(3000) // the pusher looks every two seconds
    // The wait covers at least one look of the pusher. Still two requests means that it saw the
    // muted track and left the microphone to the message; the third may come only after the finger
    // is lifted.
    expect(await microphones()).toBe(2)
  })
  await expect.poll(microphones).toBe(3)
})

test('the last comments stay in view when the anchor explains goods', async () => {
  const viewer = await openPhone('#/pages/Live/play?liveId=2705', { as: '13800000002' })
  await viewer.see('进入直播间')
  // Sent one by one, so "L" is the last to arrive, and seeing it means that all twelve are there.
  for (const value of 'ABCDEFGHIJKL') await onPanel('Live rooms', 5, 'Send line', { from: '团子', kind: 'text', value })
  await viewer.see('L')
  const list = viewer.page.getByRole('log')
  const height = await list.evaluate(log => log.clientHeight)
  await onPanel('Live rooms', 5, 'Explain next goods')
  // First the list must have become shorter, otherwise the check of its scroll position could pass
  // before anything changed.
  await expect.poll(() => list.evaluate(log => log.clientHeight)).toBeLessThan(height)
  // What remains below the visible part: 600 high, scrolled by 400 and showing 200 leaves 0, the
  // very end.
  await expect.poll(() => list.evaluate(log => log.scrollHeight - log.scrollTop - log.clientHeight)).toBe(0)
})
