import { expect, test, vi } from 'vitest'
import { links } from '../../../sandbox/areas/live/link/links'
import { accept, ask, hangUp, sendLinkSignal } from '../../../sandbox/areas/live/link/simulated'
import { pushUrl } from '../../../sandbox/services/streams'
import { holdReply } from '../../support/holdReply'
import { devices, losePlayer, playing, pushers } from '../../support/live'
import { nextCall } from '../../support/presets'
import { person, pusher, released, signals } from '../anchor/support'
import { isInRoom, openOver, openRoom } from '../viewer/support'

type App = Awaited<ReturnType<typeof openRoom>>
const sentFlags = () => signals('inviteLm', 1, 1701).map(({ flag }) => flag)

async function apply(app: App, medium = '视频') {
  await app.press('连麦')
  await app.press(`申请${medium}连麦`)
}
async function goOnAir(medium?: string) {
  const app = await openRoom()
  await apply(app, medium)
  await app.see('等待主播通过')
  const link = accept(person(1), person(1701))
  await app.see('关闭连麦')
  await vi.waitFor(() => expect(pusher().url).toBe(pushUrl(link.asker.stream)))
  return { ...app, link }
}

test('a viewer goes on the air by voice, turns the camera on, and is off before the host has answered', async () => {
  const app = await goOnAir('语音')
  expect(pusher().camera).toBe('')
  await app.tap('开启视频')
  await app.tap('翻转镜头')
  expect(pusher().camera).toBe('back')
  await app.skip(600)
  expect(playing()).toHaveLength(1)

  const reply = holdReply('live_lianmai/endLM')
  await app.tap('关闭连麦')
  await app.tap('确定')
  await app.see('送礼')
  expect(pusher()).toMatchObject(released)
  await reply.deliver()
  await app.skip(1500)
  expect([sentFlags(), playing().length]).toEqual([['inviteVoice', 'switchVideo', 'closeLm'], 1])
})

test.each<[string, (app: App) => unknown]>([
  [
    'leaves, after the question',
    async app => {
      app.back()
      await app.see('你确定退出直播间并关闭连麦吗？')
      await app.tap('确定')
      await vi.waitFor(() => expect(isInRoom()).toBe(false))
    },
  ],
  ['is ejected', app => app.moderate(1)],
  ['loses the push', () => pusher().onLost(-1307)],
])('when a viewer on the air %s, the camera goes off and the link ends', async (_, happen) => {
  await happen(await goOnAir())
  await vi.waitFor(() => expect([links.all, sentFlags().at(-1)]).toEqual([[], 'closeLm']))
  expect(pusher()).toMatchObject(released)
})

test("a viewer's voice message to a friend doesn't go out to the audience", async () => {
  await goOnAir()
  const { startRecording, stopRecording } = await import('@/kit/device')
  await startRecording()
  expect(pusher().settings.isMute).toBe(true)
  await stopRecording()
  expect(pusher().settings.isMute).toBe(false)
})

test('nobody but the anchor who was asked gets the camera', async () => {
  const app = await openRoom()
  const agreement = { lmid: 5, pushUrl: 'rtmp://else.invalid/x' }
  sendLinkSignal(person(1701), person(1), 'agreeLm', agreement)
  await app.skip()
  await apply(app)
  await app.see('等待主播通过')
  sendLinkSignal(person(1711), person(1), 'agreeLm', agreement)
  await app.skip(500)
  expect(pushers()).toEqual([])
})

test('who is on the air in a live of his own joins no other one', async () => {
  const app = await openRoom()
  const { onAir } = await import('@/kit/live/onAir')
  onAir.add({ isScreen: false })
  await apply(app)
  await app.see('您正在直播中，无法连麦')
  expect(signals('inviteLm', 1, 1701)).toEqual([])
  onAir.clear()
})

test('nobody goes on the air unawares: not from under another page or app, and not behind a closed small window', async () => {
  const app = await openRoom()
  await apply(app)
  await app.see('等待主播通过')
  await openOver('/pages/order/order_list')
  await app.see('我的订单')
  accept(person(1), person(1701))
  await app.see('连麦失败，请稍后再试')
  expect(pushers()).toEqual([])

  app.back()
  await app.skip(400)
  await apply(app)
  await app.see('等待主播通过')
  const visibility = vi.spyOn(document, 'visibilityState', 'get').mockReturnValue('hidden')
  document.dispatchEvent(new Event('visibilitychange'))
  accept(person(1), person(1701))
  await vi.waitFor(() => expect(links.all).toEqual([]))
  expect(pushers()).toEqual([])
  visibility.mockRestore()
  document.dispatchEvent(new Event('visibilitychange'))

  await app.skip(400)
  await apply(app)
  await app.see('等待主播通过')
  accept(person(1), person(1701))
  await app.see('关闭连麦')
  await openOver('/pages/order/order_list')
  await app.press('关闭小窗')
  await app.tap('确定')
  await vi.waitFor(() => expect(pusher()).toMatchObject(released))
})

test.each<[string, (app: App) => unknown]>([
  ['another room takes its place', () => openOver('/pages/Live/play?liveId=2702')],
  [
    'an impatient tap opens another room',
    async () => {
      vi.spyOn(await import('@/kit/doubleTap'), 'isRepeatedTap').mockReturnValue(true)
      await openOver('/pages/Live/play?liveId=2702')
    },
  ],
  ['he opens his own console', () => openOver('/pages/Live/index')],
  [
    'its stream stays away',
    async app => {
      await openOver('/pages/order/order_list')
      await app.see('连麦中')
      for (let tries = 2; tries; tries--) {
        losePlayer(playing()[0]!)
        await app.skip(1000)
      }
    },
  ],
])('a viewer goes off the air with the small window when %s', async (_, happen) => {
  const app = await goOnAir()
  const onAir = pusher()
  await happen(app)
  await app.see(/^连麦已结束/)
  expect(onAir).toMatchObject(released)
})

test('an invitation stays open without the permissions, and a failed push answers it', async () => {
  const app = await openRoom()
  ask(person(1701), person(1), 'u2a')
  await app.see('主播邀请您视频连麦')
  app.answers.permission = 'denied'
  await app.tap('同意')
  await app.skip()
  expect(app.sentTo('live_lianmai/agreeLM')).toEqual([])

  app.answers.permission = 'granted'
  devices.relay = false
  await app.tap('同意')
  await vi.waitFor(() => expect([sentFlags(), app.sentTo('live_lianmai/endLM').length]).toEqual([['refuseLm'], 1]))
  await app.gone('主播邀请您视频连麦')
  expect(pusher()).toMatchObject(released)

  devices.relay = true
  await app.skip(400)
  ask(person(1701), person(1), 'u2a')
  await app.tap('同意')
  await app.see('关闭连麦')
  const { stream } = links.all[0]!.agreer
  expect(pusher()).toMatchObject({ url: pushUrl(stream), camera: 'front' })
  await vi.waitFor(() => expect(signals('inviteLm', 1, 1701).at(-1)!.playUrl).toContain(stream))
})

test('a viewer who leaves refuses the invitation that waits for him', async () => {
  const app = await openRoom()
  ask(person(1701), person(1), 'u2a')
  await app.see('主播邀请您视频连麦')
  app.back()
  await vi.waitFor(() => expect(sentFlags()).toEqual(['refuseLm']))
})

test('an invitation that is withdrawn while the viewer agrees puts nobody on the air', async () => {
  const app = await openRoom()
  ask(person(1701), person(1), 'u2a')
  const reply = holdReply('live_lianmai/agreeLM')
  await app.tap('同意')
  await vi.waitFor(() => links.all[0]!.id)
  sendLinkSignal(person(1701), person(1), 'cancelLm', { type: 'u2a' })
  await app.see('主播已取消连麦')
  await reply.deliver()
  await vi.waitFor(() => expect(links.all).toEqual([]))
  expect(pushers()).toEqual([])
})

test("after a refused application the viewer sees somebody else's link-mic come and go", async () => {
  const app = await openRoom()
  nextCall('live_lianmai/inviteLM', { code: 400, msg: '主播未开启连麦' })
  await apply(app)
  await app.see('主播未开启连麦')
  ask(person(1711), person(1701), 'a2u', 'inviteVoice')
  const link = accept(person(1711), person(1701))
  await vi.waitFor(() => expect(playing()).toHaveLength(2))
  await app.see('一只狐狸')
  hangUp(link.agreer, link.asker)
  await vi.waitFor(() => expect(playing()).toHaveLength(1))
})

test('a late agreement, announced to the room all the same, leaves no dark half on the screen of its viewer', async () => {
  const app = await openRoom()
  app.line('startLm', 'http://127.0.0.1/streams/link_1.flv')
  await vi.waitFor(() => expect(playing()).toHaveLength(2))
  app.line('closeLm', 'users_1')
  await vi.waitFor(() => expect(playing()).toHaveLength(1))
})

test('a link-mic that began while the viewer waited shows once he has withdrawn', async () => {
  const app = await openRoom()
  await apply(app)
  await app.see('等待主播通过')
  ask(person(1711), person(1701), 'a2u')
  accept(person(1711), person(1701))
  await app.skip(1000)
  expect(playing()).toHaveLength(1)
  await app.tap('取消连麦')
  await vi.waitFor(() => expect(playing()).toHaveLength(2))
})

test('a room that is entered during a PK plays both anchors', async () => {
  await openRoom(2705)
  await vi.waitFor(() =>
    expect(playing()).toEqual([expect.stringContaining('guitar'), expect.stringContaining('violin')]),
  )
})
