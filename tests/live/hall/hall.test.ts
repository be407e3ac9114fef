/*
 * Follows a viewer through the hall, the replay list, the gates of restricted lives and the
 * bookings. Each test opens the app at an address, often after changing the sandbox's lives or
 * presetting a failure, and checks the shown texts, the address and the calls sent. Many change
 * the sandbox again while a page is open, because that page then shows something outdated and has
 * to cope with it.
 */
import user from '@testing-library/user-event'
import { describe, expect, test, vi } from 'vitest'
import { bookingTime, bookingWheels } from '@/areas/live/bookings/wheels'
import { visits } from '../../../sandbox/areas/live/audience'
import { bookings, waitingBookings } from '../../../sandbox/areas/live/bookings/bookings'
import { lives, runningLive } from '../../../sandbox/areas/live/rooms'
import { isAt } from '../../support/address'
import { openApp, pause, settle, shopper } from '../../support/app'
import { loseReply, refuseOnce } from '../../support/presets'
import { declineSecondTry, tapOnCard } from '../../support/steps'
import { shownTexts } from '../support'

const stranger = '13800000003'
const openHall = (as = shopper, prepare?: () => unknown) => openApp('#/pages/Live/showList', { as, prepare })
/**
 * Fills the list with copies of live 1. Their id is cleared so that they do not take the place of
 * the original.
 */
const startMore = (count: number) => {
  for (let i = 0; i < count; i++) lives.add({ ...lives.get(1)!, id: undefined })
}

describe('the list', () => {
  test('a first page of running lives leads on, and the cards stand before the first replay', async () => {
    const app = await openHall(shopper, () => startMore(4))
    await app.see('队员行前说明会')
    // With four more lives the first page holds running ones alone, so neither card may show yet.
    expect(shownTexts(/^澄岫直播(间|预约)$/)).toEqual([])
    // The word is typed but not searched for. Scrolling must go on with the list as it was asked
    // for, hence the empty keyword in the request for page 2.
    await app.type('手机号、昵称', '没搜的词')
    await app.scrollDown()
    await app.see('澄岫直播间')
    // The order matters: the last running live, the two cards, then the first replay.
    expect(shownTexts(/^(澄岫直播(间|预约)|洱海边的晚风与琴|一小时画完一束向日葵)$/)).toEqual([
      '洱海边的晚风与琴',
      '澄岫直播间',
      '澄岫直播预约',
      '一小时画完一束向日葵',
    ])
    expect(app.sentTo('live_new/index').at(-1)).toEqual({ keyword: '', page: '2' })
  })

  test('a refused booking summary ends in the retry; an empty search says so', async () => {
    const app = await openHall(shopper, () => refuseOnce('live_subscribe/home', '操作失败'))
    await app.see('加载失败，点击重试')
    // The booking summary comes first, and when it is refused the lives are not asked for until
    // the retry.
    expect(app.sentTo('live_new/index')).toEqual([])
    await app.tap('加载失败，点击重试')
    await app.see('澄岫直播预约')
    await app.type('手机号、昵称', '无此人')
    await app.tap('搜索')
    await app.see('暂无数据')
    await app.see('还没有可观看的直播视频')
  })

  test('replays page on without page numbers, and hidden ones are in no list', async () => {
    const app = await openApp('#/pages/Live/history', { as: stranger })
    await app.see('深夜弹唱会')
    // Each scroll brings in one further page, up to the text that marks the end.
    for (const next of ['点歌之夜', '水彩调色基础', '没有更多了']) {
      await app.scrollDown()
      await app.see(next)
    }
    expect(shownTexts(/试播|郁金香种球/)).toEqual([])
  })

  test('a replay that comes in between two pages leaves no other one twice', async () => {
    const app = await openApp('#/pages/Live/history', { as: stranger })
    await app.see('深夜弹唱会')
    const newest = lives.get(101)!
    // The copy started just after the newest replay and so goes to the top. If pages were counted
    // by position, everything would slide down by one and the last row of the first page would
    // come again on the second.
    lives.add({ ...newest, id: undefined, startedAt: newest.startedAt + 1 })
    await app.scrollDown()
    await app.see('点歌之夜')
    expect(shownTexts(/^深夜弹唱会$/)).toHaveLength(1)
  })
})

describe('the gate', () => {
  test.each([
    ['粉丝专场：沃柑下树', '仅主播的粉丝可以观看', 2702],
    ['朋友们来看新染的布', '仅与主播相互关注的朋友可以观看', 2703],
  ])(
    '"%s" keeps a stranger out, uncounted; once it is public, a double tap opens it once',
    async (tile, refusal, liveId) => {
      const outside = await openHall(stranger)
      await outside.tap(tile)
      await outside.see(refusal)
      // Leaves time for a page that opens wrongly, so that the unchanged address means something.
      await pause()
      expect(location.hash).toContain('showList')
      expect(visits.filter(({ historyId }) => historyId === runningLive(liveId)!.id)).toEqual([])
      // The live becomes public in the sandbox while the refusal is still on screen; the hall is
      // not opened anew.
      runningLive(liveId)!.scope = 0
      await outside.tap('确定')
      await user.dblClick(await outside.see(tile))
      await isAt(`Live/play?liveId=${liveId}`)
      // Had the double tap opened the room twice, one step back would lead to the other copy and
      // not to the list.
      outside.back()
      await isAt('Live/showList')
    },
  )

  test('a replay opens with its password only', async () => {
    const app = await openHall(stranger)
    await app.tap('会员专场：盖碗入门')
    await app.tap('进入直播间')
    await app.see('请输入密码')
    await app.type('请输入直播间密码', '000000')
    await app.tap('进入直播间')
    await app.see('密码错误')
    await app.tap('确定')
    await pause()
    // A wrong password leaves the prompt in place, so the right one goes into the same field.
    await app.type('请输入直播间密码', '123456')
    await app.tap('进入直播间')
    await isAt('Live/playVideo?id=104')
  })

  // Replay 104 asks for a password when it is tapped in the hall. Opened by address it does not,
  // and no call to check the scope is made.
  test.each([
    ['Live/play?liveId=2704', '山野向导老杨'],
    ['Live/playVideo?id=104', '阿岚的茶室'],
  ])('a shared card or a code opens %s to whoever has it', async (address, anchor) => {
    const app = await openHall(stranger)
    await (await import('@/kit/pages')).openAddress(`/pages/${address}`)
    await app.see(anchor)
    await vi.waitFor(() => document.querySelector('video')!.src.length)
    await app.gone('进入直播间')
    expect(app.sentTo('live_new/checkScope')).toEqual([])
  })

  test('an outdated open tile is no way into the locked live that followed it', async () => {
    const app = await openHall(stranger)
    await app.see('春茶头采，现泡现讲')
    // A locked copy of live 1 is added and the original ended after the hall has drawn its tile,
    // so the tile still shows an open live. The tap has to ask for the new live's password.
    lives.add({ ...lives.get(1)!, id: undefined, scope: 3, password: '654321' })
    lives.get(1)!.endedAt = Date.now()
    await app.tap('春茶头采，现泡现讲')
    await app.type('请输入直播间密码', '111111')
    await app.tap('进入直播间')
    await app.see('密码错误')
  })
})

describe('bookings', () => {
  // Walks from the hall to the choice of a booking. What follows differs by user: a verified
  // anchor gets the form, an unverified one is sent to the verification.
  async function chooseBooking(app: Awaited<ReturnType<typeof openHall>>) {
    await app.see('澄岫直播间')
    await app.press('更多操作')
    await app.tap('开启直播')
    await app.tap('直播预约')
  }

  test("the wheels start at tomorrow's noon, also across the year's end", () => {
    // Month 11 is December, so 9:00 on 31 December 2026 has to give noon on 1 January 2027. Month
    // and day are written without leading zeros.
    expect(bookingTime(bookingWheels(new Date(2026, 11, 31, 9).getTime()).start)).toBe('2027-1-1 12:00:00')
  })

  test('an unverified user is led to the verification', async () => {
    const app = await openHall('13800000005')
    await chooseBooking(app)
    await app.tap('去认证')
    await isAt('Live/AnchorAuthentication')
  })

  test('an anchor whose live runs can book; after a refusal the form opens again as it was left', async () => {
    const app = await openHall('13800001703', () => refuseOnce('live_subscribe/createSubscribe', '操作失败'))
    await chooseBooking(app)
    await app.tap('确定')
    // Without a topic the form stops by itself and sends nothing, so the preset refusal is still
    // there for the next 发布.
    await app.tap('发布')
    await app.see('请填写直播主题')
    await app.type('直播主题', '新布上架')
    await app.tap('发布')
    await app.see('操作失败')
    await pause()
    await app.tap('取消')
    // The topic is not typed again after this. That the booking still gets its title shows that
    // the form kept it.
    await chooseBooking(app)
    await app.tap('确定')
    await pause()
    await app.tap('发布')
    await app.see('预约成功')
    expect(waitingBookings().filter(({ anchorId }) => anchorId === 1703)).toMatchObject([{ title: '新布上架' }])
  })

  test('a booking whose answer was lost shows among the bookings, and is made again only if the anchor says so', async () => {
    const app = await openHall('13800001703', () => loseReply('live_subscribe/createSubscribe'))
    await chooseBooking(app)
    await app.tap('确定')
    await app.type('直播主题', '新布上架')
    await app.tap('发布')
    // The sandbox has made the booking although its answer was lost, so it appears in the list.
    await app.see('新布上架')
    app.back()
    await declineSecondTry('发布')
    // One call in total: going back to the form and declining the second try sends nothing more.
    expect(app.sentTo('live_subscribe/createSubscribe')).toHaveLength(1)
  })

  test('a refused withdrawal says why; a revocation without an answer is read again', async () => {
    const app = await openApp('#/pages/Live/liveBooking', { as: shopper })
    refuseOnce('live_subscribe/userCancelSubscribe', '操作失败')
    await app.tap('取消预约')
    await app.tap('确定')
    await app.see('操作失败')
    await pause()
    // The question is still open after the refusal, so the same button tries again.
    await app.tap('确定')
    await app.see('取消成功')
    await app.gone('取消预约')

    // The revocation is carried out and just its answer is lost. The booking disappears because
    // the list is read again, not because the call reported success.
    loseReply('live_subscribe/cancelSubscribe')
    await app.tap('撤销预约')
    await app.tap('确定')
    await app.see('网络异常，请检查网络')
    await app.gone('一起画洱海的日落')
  })

  test('each booking is shared as itself', async () => {
    const app = await openApp('#/pages/Live/liveBooking', { as: shopper })
    for (const title of ['古树春茶新品首发', '一起画洱海的日落']) {
      await tapOnCard(title, '分享')
      await app.tap('微信好友')
    }
    expect(app.askedFor('wechatShare').map(fields => fields.path)).toEqual(
      [1, 3].map(id => `/pagesLive/live/liveBookingDetail?id=${id}`),
    )
    // The stored share data is that of the last share, booking 3.
    expect(JSON.parse(localStorage.shareData)).toMatchObject({ source: 'booking', id: 3 })
  })

  test('the landing page becomes the room, but never while another page is on top', async () => {
    // Timeouts stay real, so the app's ordinary waits go on; the interval that looks for the start
    // of the live is moved by hand.
    vi.useFakeTimers({ shouldAdvanceTime: true, toFake: ['setInterval', 'clearInterval'] })
    const app = await openApp('#/pages/Live/liveBookingDetail?id=1', { as: shopper })
    await app.see('古树春茶新品首发')
    await (await import('@/kit/pages')).openPage('pages/Live/unblocking')
    // Ties the booking to live 1 while another page lies on top. The next check may not replace
    // that page, and the room opens after the return, at a later tick.
    bookings.get(1)!.historyId = 1
    await vi.advanceTimersByTimeAsync(5000)
    await settle()
    expect(location.hash).toContain('unblocking')
    app.back()
    await app.see('直播已开始')
    await vi.advanceTimersByTimeAsync(5000)
    await isAt('Live/play?liveId=2701&source=1')
  })

  test('the landing page of a live that is over stays', async () => {
    const app = await openApp('#/pages/Live/liveBookingDetail?id=5', { as: shopper })
    await app.see('直播已结束')
    // Lets a redirect happen if there is one, before the address is compared.
    await settle()
    expect(location.hash).toContain('liveBookingDetail')
  })
})
