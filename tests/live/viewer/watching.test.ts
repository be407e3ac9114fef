/*
 * Lets a viewer enter, watch and leave live rooms, and checks the page against the sandbox: who is
 * connected, which chat lines were sent and which streams play. openRoom joins a room under a fake
 * clock; line and moderate then speak as the anchor unless told otherwise, and skip lets their
 * messages arrive. Much of it is about the end of a live, which may be announced, follow from a
 * long absence or be inferred from a lost stream, and must be told once and only for the right
 * room. Other tests lay a second page over the room, where the stream floats on.
 */
import { screen } from '@testing-library/dom'
import user from '@testing-library/user-event'
import { describe, expect, test, vi } from 'vitest'
import { blackListed, connectedViewers, signIns, userFollows } from '../../../sandbox/areas/live/audience'
import { sendLine, sendSignal } from '../../../sandbox/areas/live/lines'
import { groupOf, lives, runningLive, type Live } from '../../../sandbox/areas/live/rooms'
import { addMembers } from '../../../sandbox/services/chat'
import { groupCalls } from '../../../sandbox/services/chat/groups'
import { groups } from '../../../sandbox/services/chat/store'
import { isAt } from '../../support/address'
import { isShown, openApp, settle, shopper } from '../../support/app'
import { losePlayer, playing } from '../../support/live'
import { loseReply, nextCall, refuseOnce } from '../../support/presets'
import { named } from '../../support/screen'
import { isInRoom, openOver, openRoom, stranger } from './support'

/**
 * Reads from the sandbox's group what user 1 has really sent as custom messages, not what the page
 * shows.
 */
const ownLines = (live: Live) =>
  groups()
    .get(groupOf(live))!
    .messages.flatMap(({ from, element }) =>
      from === 'users_1' && element.type === 'TIMCustomElem' ? element.payload.description : [],
    )
/**
 * Several room pages can be in the document at once, so only shown notices count.
 */
const endings = () => screen.queryAllByText('直播已结束').filter(isShown)
/**
 * One extension for each playing stream, so the length also tells how many play at the same time.
 */
const formats = () => playing().map(address => address.split('.').at(-1))

describe('entering and leaving', () => {
  test('a viewer plays the stream, announces the entry, and on leaving says so, quits and reports the likes', async () => {
    const app = await openRoom(2701, { query: '&userId=2' })
    expect(formats()).toEqual(['flv'])
    expect(app.sentTo('live_new/shareVisit')).toEqual([{ live_id: '2701', share_user_id: '2' }])
    await app.see('山有木兮来了')
    await app.press('关闭直播间')
    await vi.waitFor(() => expect(connectedViewers(app.live)).toEqual([]))
    expect(ownLines(app.live)).toEqual(['进入直播间', '离开直播间'])
    // The report goes out even with no likes.
    await vi.waitFor(() => expect(app.sentTo('live_new/like')).toEqual([{ live_id: '2701', count: '0' }]))
    expect(playing()).toEqual([])
  })

  test('an entry within two minutes of the last is not announced', async () => {
    // 30 s ago lies within the two minutes.
    const app = await openRoom(2701, { stored: { enterRoomTime: Date.now() - 30_000 } })
    expect(ownLines(app.live)).toEqual([])
  })

  test.each([
    ['您已被主播加入黑名单', () => blackListed.add(1701, 1)],
    ['进入直播间失败，请重新进入', () => nextCall('joinGroup', { code: 500 })],
  ])('%s: the viewer is told and leaves', async (text, prepare) => {
    // openRoom waits until the viewer has joined, which is refused here, so the app is opened
    // directly.
    const app = await openApp('#/pages/Live/play?liveId=2701', { as: shopper, prepare })
    await app.see(text)
    await app.tap('确定')
    await vi.waitFor(() => expect(isInRoom()).toBe(false))
  })

  test('a room that is open twice keeps its group until the last page has left', async () => {
    const app = await openRoom()
    // The extra parameter gives the same live a second address and thus a second page. Only one of
    // the two may play, and closing the upper one must not quit the group that the lower one still
    // needs.
    await openOver('/pages/Live/play?liveId=2701&source=1')
    await app.skip(1000)
    expect(formats()).toEqual(['flv'])
    await app.press('关闭直播间')
    await app.skip(500)
    app.line('text', '还在吗')
    await app.see('还在吗')
  })
})

test('a viewer who leaves on another phone goes on hearing the room on this one', async () => {
  const app = await openRoom()
  // The group is quit in the sandbox, as by the other phone; this page did not ask for it and must
  // stay in.
  groupCalls.quitGroup({ groupID: groupOf(app.live) }, 'users_1')
  await app.skip(500)
  app.line('text', '还在吗')
  await app.see('还在吗')
})

describe('the end of a live', () => {
  test('is said once, also with the room open twice, and leads to below the lowest room', async () => {
    const app = await openRoom()
    await openOver('/pages/Live/play?liveId=2701&source=1')
    await app.skip(1000)
    app.line('stop')
    // The anchor's message comes twice and two pages hear it, yet a single tap must clear the
    // notice.
    app.line('stop')
    await app.tap('确定')
    await isAt('tabBar/index')
    await app.gone('直播已结束')
    expect(ownLines(app.live)).not.toContain('离开直播间')
  })

  test('that was shared leads back to its card, not out of the room that the viewer watches', async () => {
    const app = await openRoom()
    await openOver('/pages/chat/chat/chat?username=users_2')
    // This live is already over when its page opens. Confirming must close that page only and land
    // on the chat, with the watched room still beneath.
    await openOver('/pages/Live/play?liveId=1004')
    await app.see('直播已结束')
    await app.tap('确定')
    await isAt('chat/chat/chat?username=users_2')
  })

  test("is not a stranger's to declare, nor that of another room's anchor", async () => {
    const app = await openRoom()
    const other = runningLive(2705)!
    // As a member of the other group, the viewer receives its messages too. The anchor of the
    // watched room says stop there, where that has no authority.
    addMembers(groupOf(other), ['users_1'])
    sendLine(other, { id: 1701 }, 'stop', 'stop')
    app.line('stop', 'stop', stranger)
    app.moderate(1, { from: stranger })
    // The sender is the right anchor, but the signal names another room.
    app.moderate(1, { rid: 2705 })
    // Broken JSON must not keep the messages after it from being read. The text that follows also
    // shows that everything before it has been handled.
    app.line('gift', '{broken', stranger)
    app.line('text', '后面的话还在', stranger)
    await app.see('后面的话还在')
    expect(screen.queryByText('提示')).toBeNull()
    expect(formats()).toEqual(['flv'])
  })

  test('follows two minutes after the anchor last went away, whatever the player reports meanwhile', async () => {
    const app = await openRoom(2703)
    // Status 1 tells that the anchor went away, status 3 that the anchor is back. The second
    // absence starts a count of its own: 100 s into it nothing may end, although the first began
    // over 200 s ago, and at 121 s the live is over.
    app.line('liveStatus', 1)
    await app.skip(100_000)
    losePlayer(playing()[0]!)
    app.line('liveStatus', 3)
    await app.skip(600)
    expect(formats()).toEqual(['flv'])
    app.line('liveStatus', 1)
    await app.skip(100_000)
    expect(endings()).toEqual([])
    await app.skip(21_000)
    await app.see('直播已结束')
  })

  test("a stream that stays lost ends the live, and the anchor's return takes that back", async () => {
    const app = await openRoom()
    losePlayer(playing()[0]!)
    await vi.waitFor(() => expect(formats()).toEqual(['flv'])) // the host has the live running
    expect(endings()).toEqual([])
    // The second loss comes soon after the stream was resumed, so this time it counts as the end.
    // Status 3 must then remove the notice and play again.
    losePlayer(playing()[0]!)
    await app.see('直播已结束')
    app.line('liveStatus', 3)
    await app.gone('直播已结束')
    expect(formats()).toEqual(['flv'])
  })

  test('of a live that broke off is told, and no page opens by itself when its anchor starts again', async () => {
    const app = await openRoom()
    await app.tap('说点什么...')
    await app.type('和主播说点什么吧', '还有货吗')
    // The copy is made before endedAt is set, so the anchor has a new live running while the old
    // one is over. The viewer's half-typed line must survive, and nobody may be connected to the
    // new live.
    const next = lives.add({ ...app.live, id: 999 })
    app.live.endedAt = Date.now()
    app.line('share')
    await app.skip(500)
    expect(screen.getByPlaceholderText<HTMLTextAreaElement>('和主播说点什么吧').value).toBe('还有货吗')
    losePlayer(playing()[0]!)
    await vi.waitFor(() => expect(formats()).toEqual(['flv']))
    losePlayer(playing()[0]!)
    await app.see('直播已结束')
    expect(connectedViewers(next)).toEqual([])
  })

  test('is not read from a lost network: the room waits for it and plays on, as does a PK', async () => {
    const app = await openRoom(2705)
    await vi.waitFor(() => expect(formats()).toEqual(['flv', 'flv']))
    // The next two questions about the live fail. That says nothing about the live itself, so the
    // notice must still be there after the first 3 s and both streams of the PK must return after
    // the next.
    nextCall('live_new/show', { does: 'http502', times: 2 })
    playing().forEach(losePlayer)
    await app.see('网络异常，正在重新连接…')
    await app.skip(3000)
    await app.see('网络异常，正在重新连接…')
    await app.skip(3000)
    await app.gone('网络异常，正在重新连接…')
    await app.skip(500)
    expect([endings(), formats()]).toEqual([[], ['flv', 'flv']])
  })

  test.each([
    [1, '您已被踢出直播间！'],
    [2, '您已被主播添加黑名单！'],
  ])('flag %i stops the picture and sends the viewer out', async (flag, text) => {
    const app = await openRoom()
    app.moderate(flag)
    await app.see(text)
    expect(playing()).toEqual([])
    await app.tap('确定')
    await vi.waitFor(() => expect(connectedViewers(app.live)).toEqual([]))
    await vi.waitFor(() => expect(isInRoom()).toBe(false))
  })
})

describe('in the room', () => {
  test('a line that failed is back in its field; a muted viewer gets no field', async () => {
    const app = await openRoom()
    // The failed line must be in the field again when it reopens, so the second try sends it
    // without typing.
    nextCall('sendMessage', { code: 500 })
    await app.tap('说点什么...')
    await app.type('和主播说点什么吧', '有优惠吗')
    await app.tap('发送')
    await app.see('发送失败')
    await app.tap('说点什么...')
    await app.tap('发送')
    await app.see('有优惠吗')

    await app.tap('说点什么...')
    await app.type('和主播说点什么吧', '能便宜点吗')
    // The mute arrives while a line is being typed. Sending must be refused, and afterwards the
    // field must not open at all.
    app.moderate(3)
    await app.skip()
    await app.tap('发送')
    await app.see('您已被禁言！')
    await app.tap('确定')
    await app.tap('说点什么...')
    await app.see('您已被禁言！')
    expect(ownLines(app.live)).not.toContain('能便宜点吗')
  })

  test("the anchor's private message has no effect on a viewer", async () => {
    const app = await openRoom()
    sendSignal({ id: 1701 }, { id: 1 }, 'siliao', '给你留了一件')
    await app.skip()
    await app.gone('私聊')
    // Closing the room proves that the message has left nothing in the way.
    await app.press('关闭直播间')
    await vi.waitFor(() => expect(isInRoom()).toBe(false))
  })

  test('taps within 150 ms count as one like, and are reported together', async () => {
    const app = await openRoom()
    const heart = screen.getByRole('button', { name: named('点赞') })
    // Ten clicks in a row fall within 150 ms and count as one. After 200 ms the next click is a
    // second like, so two lines are sent and the reported counts add up to 2, however many reports
    // there are.
    for (let tap = 0; tap < 10; tap++) heart.click()
    await vi.advanceTimersByTimeAsync(200)
    heart.click()
    await app.skip(5000)
    expect(ownLines(app.live).filter(line => line === '1')).toHaveLength(2)
    expect(app.sentTo('live_new/like').reduce((sum, { count }) => sum + Number(count), 0)).toBe(2)
  })

  test('goods open with the live that sold them, while the stream floats above and leads back', async () => {
    const app = await openRoom()
    await app.press('商品')
    await app.see('解说中')
    await app.tap(/古树普洱/)
    await vi.waitFor(() => expect(location.hash).toMatch(/goodsDetails\?id=\d+&lid=1701&hid=1$/))
    // Below the goods page the room's flv stream must have stopped, so the floating m3u8 is the
    // only one playing. On return it is the other way round, and the live is asked about a second
    // time.
    await vi.waitFor(() => expect(formats()).toEqual(['m3u8']))
    await app.tap('去领劵')
    await vi.waitFor(() => expect(screen.queryByRole('button', { name: '回到直播间' })).toBeNull()) // it would cover the sheet
    await app.back()
    await app.press('回到直播间')
    await vi.waitFor(() => expect(formats()).toEqual(['flv']))
    await vi.waitFor(() => expect(app.sentTo('live_new/show')).toHaveLength(2))
  })

  test('the floating stream leads back over a half-filled form only when the viewer agrees', async () => {
    const app = await openRoom()
    await openOver('/pages/template/address/add_address')
    await app.type('请填写收货人姓名', '王奶奶')
    await app.press('回到直播间')
    // Staying must keep the form open; only the second answer leads back to the room.
    await app.tap('继续填写')
    await isAt('template/address/add_address')
    await app.press('回到直播间')
    await app.tap('离开')
    await vi.waitFor(() => expect(location.hash).toContain('Live/play'))
  })

  test('the floating stream is silent while a voice message is recorded', async () => {
    await openRoom()
    await openOver('/pages/template/address/add_address')
    // Looks the button up at each call, so a newly drawn one is found as well.
    const isMuted = () => screen.getByRole('button', { name: '回到直播间' }).querySelector('video')!.muted
    const { startRecording, stopRecording } = await import('@/kit/device')
    await startRecording()
    await vi.waitFor(() => expect(isMuted()).toBe(true))
    await stopRecording()
    await vi.waitFor(() => expect(isMuted()).toBe(false))
  })

  test('a sign-in stays until it is signed, and the newest one is signed', async () => {
    const app = await openRoom(2702)
    // The room already has a sign-in waiting. The newer one must take its place, and a refused try
    // must leave it there for the second press.
    const newer = signIns.add({ historyId: app.live.id, signed: [] })
    app.line('sign', newer.id)
    await app.skip()
    refuseOnce('live_signin/submit', '请稍后再试')
    await app.press('签到')
    await app.see('请稍后再试')
    await app.skip(400)
    await app.press('签到')
    await app.see('签到成功')
    expect(newer.signed.map(({ userId }) => userId)).toEqual([1])
  })

  test('a sign-in whose answer was lost does not cover the room for good', async () => {
    const app = await openRoom(2702)
    // The first press was recorded, only its answer was lost. The second is therefore told that
    // the viewer has signed, and that must remove the button too.
    loseReply('live_signin/submit')
    await app.press('签到')
    await app.see('网络异常，请检查网络')
    await app.skip(400)
    await app.press('签到')
    await app.see('您已签到')
    await vi.waitFor(() => expect(screen.queryByRole('button', { name: '签到' })).toBeNull())
  })

  test("the follow prompt comes after a minute; another user's card leaves the anchor's state alone", async () => {
    const app = await openRoom()
    await app.press('礼物榜第1名')
    await app.tap('+关注')
    await app.see('已关注')
    await app.press('关闭名片')
    // The card belonged to user 1711, so the anchor must still be offered for following.
    await app.see('关注')
    await app.skip(60_000)
    await app.tap('立即关注')
    await vi.waitFor(() => expect(userFollows.has(1, 1701) && userFollows.has(1, 1711)).toBe(true))
    await app.gone('关注')
  })

  test('the clean screen opens neither packets nor sign-ins, and keeps the packet behind its icon', async () => {
    const app = await openRoom()
    // A click on the video switches to the clean screen, and the next one switches back. What
    // arrived in between must not pop up then, but the packet can still be opened through its
    // icon.
    await user.click(document.querySelector('video')!)
    await app.gone('说点什么...')
    app.line('live_reabag')
    app.line('sign', 1)
    await app.skip(600)
    await user.click(document.querySelector('video')!)
    await app.see('说点什么...')
    await settle()
    expect(screen.queryByText('开')).toBeNull()
    expect(screen.queryByRole('button', { name: '签到' })).toBeNull()
    await app.press('直播间红包')
    await app.see('开')
  })

  test('a share to WeChat names the sharer, and is reported only once it has gone out', async () => {
    const app = await openRoom()
    // The first share is not sent and the second is, so a single report is expected. The shared
    // path carries userId=1, from which the visit can be credited to the sharer.
    for (const isSent of [false, true]) {
      app.answers.wechatShare = isSent
      await app.tap('分享')
      await app.tap('微信好友')
      await app.skip(400)
    }
    expect(app.sentTo('live_new/share')).toHaveLength(1)
    expect(app.asked.findLast(({ kind }) => kind === 'wechatShare')!.fields).toMatchObject({
      title: '云岭茶娘正在直播',
      path: '/pagesLive/live/play?liveId=2701&source=1&userId=1',
    })
    expect(JSON.parse(localStorage.shareData)).toMatchObject({ source: 'live', id: '2701' })
  })
})
