/*
 * Runs the anchor's side of a link: requests from viewers, invitations to them and to other
 * anchors, and the end of a link from either side. The simulated partner acts through sandbox
 * functions while the anchor taps in the page. Results are read in four places that have to agree:
 * the sandbox's links, the signals to the partner, the lines and field of the room, and what is
 * played and pushed.
 */
import { expect, test, vi } from 'vitest'
import { links } from '../../../sandbox/areas/live/link/links'
import { accept, ask, hangUp, sendLinkSignal, switchMedia, turnDown } from '../../../sandbox/areas/live/link/simulated'
import { groupOf } from '../../../sandbox/areas/live/rooms'
import { accountOf, addMembers } from '../../../sandbox/services/chat'
import { fallbacks, losePlayer, playing } from '../../support/live'
import { nextCall } from '../../support/presets'
import { goLive, person, pusher, signals } from '../anchor/support'

/**
 * The flags the anchor has sent to a user in order, so a test can compare the whole exchange.
 */
const flagsTo = (userId: number) => signals('inviteLm', 4, userId).map(({ flag }) => flag)

/**
 * Brings a live to a running link that the viewer asked for. It waits for the startLm line as
 * well, since the button can change before the room has been told.
 */
async function linkWithViewer(flag: 'inviteVideo' | 'inviteVoice' = 'inviteVideo') {
  const app = await goLive()
  ask(person(1711), app.anchor, 'a2u', flag)
  await app.press(/^连麦/)
  await app.tap('同意')
  await app.see('关闭连麦')
  await vi.waitFor(() => expect(app.lines('startLm')).toHaveLength(1))
  return { ...app, link: links.all[0]! }
}

test('a voice partner is played and announced, and after his goodbye camera and microphone are on again', async () => {
  const app = await linkWithViewer('inviteVoice')
  // Kept to show at the end that the anchor's own push went on at the same address throughout the
  // link.
  const { url } = pusher()
  expect(playing()).toEqual(app.lines('startLm'))
  expect(playing()[0]).toContain(app.link.asker.stream)
  await vi.waitFor(() => expect(fallbacks()).toEqual([expect.stringContaining(`${app.link.asker.stream}.m3u8`)]))
  expect(app.field()).toEqual({ myVideo: 'inviteVideo', youVideo: 'inviteVoice' })

  await app.tap('静音')
  await app.tap('关闭视频')
  // The anchor has turned her video off and the partner now turns his on, so the two values in the
  // room's field change places.
  switchMedia(app.link.asker, app.link.agreer, 'switchVideo')
  await vi.waitFor(() => expect(app.field()).toEqual({ myVideo: 'inviteVoice', youVideo: 'inviteVideo' }))
  expect(pusher()).toMatchObject({ camera: '', settings: { isMute: true } })

  hangUp(app.link.asker, app.link.agreer)
  await app.see('红包')
  expect(app.lines('closeLm')).toEqual([accountOf({ id: 1711 })])
  expect(playing()).toEqual([])
  // Muting and the switched-off camera belong to the link and are undone with it; otherwise the
  // anchor would go on silent and without a picture.
  expect(pusher()).toMatchObject({ url, camera: 'front', settings: { isMute: false } })
})

test("a stranger's signals change nothing in a running link", async () => {
  const app = await linkWithViewer()
  // The signals carry the real id of the link, so the sender is what has to give them away. The
  // agreement would also bring in another address to play.
  for (const flag of ['switchVoice', 'closeLm', 'refuseLm', 'agreeLm'])
    sendLinkSignal(person(1712), app.anchor, flag, { lmid: app.link.id, playUrl: 'http://else.invalid/a.flv' })
  await app.skip(1500)
  await app.see('关闭连麦')
  expect([app.field().youVideo, links.all.length, app.lines('startLm').length]).toEqual(['inviteVideo', 1, 1])
})

test.each([
  ["the partner's stream is lost", () => losePlayer(playing()[0]!)],
  ['the push is lost', () => pusher().onLost(-1307)],
])('when %s, host, partner and room are told', async (_, happen) => {
  const app = await linkWithViewer()
  happen()
  await vi.waitFor(() => expect(app.lines('closeLm')).toHaveLength(1))
  // The partner hears of the end once, after the agreement, and the sandbox's link is gone too.
  await vi.waitFor(() => expect([links.all, flagsTo(1711)]).toEqual([[], ['agreeLm', 'closeLm']]))
})

test('a sender has one row, which a refused agreement keeps and a withdrawal removes', async () => {
  const app = await goLive()
  ask(person(1711), app.anchor, 'a2u', 'inviteVideo')
  // The second request replaces the first, so the row shows voice and not video.
  ask(person(1711), app.anchor, 'a2u', 'inviteVoice')
  nextCall('live_lianmai/agreeLM', { code: 400, msg: '线路繁忙' })
  await app.press(/^连麦/)
  await app.see('语音连麦')
  await app.tap('同意')
  await app.see('线路繁忙')
  await app.press(/^连麦/)
  await app.see('申请消息')
  turnDown(person(1711), app.anchor, 'cancelLm')
  await app.gone('申请消息')
})

test('an agreement that crosses the withdrawal is closed, and only who was asked can answer', async () => {
  const app = await goLive()
  // Makes the viewer a member of the room, so that there is somebody to invite.
  addMembers(groupOf(app.live), [accountOf({ id: 1711 })])
  await app.press(/^连麦/)
  await app.tap('视频')
  await app.see('等待观众通过')
  sendLinkSignal(person(1712), app.anchor, 'refuseLm')
  sendLinkSignal(person(1712), app.anchor, 'agreeLm', { lmid: 9, playUrl: 'http://else.invalid/a.flv' })
  await app.skip(500)
  // The button is still there, which shows that the answers of 1712 did not end the wait for 1711.
  await app.tap('取消连麦')
  await vi.waitFor(() => expect(flagsTo(1711)).toEqual(['inviteVideo', 'cancelLm']))

  // The agreement was on its way when the invitation was withdrawn. The page closes link 7 at the
  // partner and at the host, and neither plays nor announces it.
  sendLinkSignal(person(1711), app.anchor, 'agreeLm', { lmid: 7 })
  await vi.waitFor(() => expect(flagsTo(1711).at(-1)).toBe('closeLm'))
  await app.skip(500)
  expect(app.sentTo('live_lianmai/endLM')).toEqual([{ lianmai_id: '7' }])
  expect([playing(), app.lines('startLm')]).toEqual([[], []])
})

async function inviteAnchor(app: Awaited<ReturnType<typeof goLive>>) {
  await app.press(/^连麦/)
  await app.press('主播连麦', 'tab')
  await app.type('输入你想连麦的主播昵称', '茶娘{enter}')
  // Waits until the search has removed the other anchor; before that the button to invite would
  // not be unique.
  await app.gone('果园阿亮')
  await app.press('邀请连麦')
  await app.see('等待主播通过')
}

test("a PK that is first refused and then agreed to shows the other room's stream", async () => {
  const app = await goLive()
  await inviteAnchor(app)
  turnDown(app.anchor, person(1701), 'refuseLm')
  await app.see('主播已拒绝连麦')
  await app.tap('关闭')
  // A refusal may leave nothing behind that blocks a second invitation to the same anchor.
  await inviteAnchor(app)
  accept(app.anchor, person(1701))
  await vi.waitFor(() => expect(playing()).toEqual([expect.stringContaining('teapot')]))
  await app.tap('关闭连麦')
  await app.tap('确定')
  await app.see('红包')
  expect(links.all).toEqual([])
})

test('of two anchors who have invited each other, one agrees with a tap after ending her wait', async () => {
  const app = await goLive()
  await inviteAnchor(app)
  // Her request comes in while the page waits for an answer to its own. It has to be kept, so that
  // it can be agreed to once that wait is ended.
  ask(person(1701), app.anchor, 'u2u')
  await app.skip(500)
  await app.tap('取消连麦')
  await app.press(/^连麦/)
  await app.press('主播连麦', 'tab')
  await app.tap('同意')
  await app.see('关闭连麦')
  // No refusal stands between the withdrawal and the agreement, so the other side does not take
  // her request for declined.
  expect(flagsTo(1701)).toEqual(['inviteVideo', 'cancelLm', 'agreeLm'])
})
