import user from '@testing-library/user-event'
import { expect, onTestFinished, test, vi } from 'vitest'
import { people } from '../../sandbox'
import { likeOf, videos } from '../../sandbox/areas/video/videos'
import { openApp, settle, shopper } from '../support/app'
import { holdReply } from '../support/holdReply'
import { nextCall, refuseOnce } from '../support/presets'
import {
  currentRow,
  expectPlaying,
  first,
  openFeed,
  playing,
  rowButton,
  second,
  swipe,
  swipeDown,
  swipeUp,
  tapInRow,
  videoTitled,
} from './support'

const publishOne = () => videos.add({ ...videoTitled(second), id: undefined, title: '刚发布的视频' })

test('a swipe of more than 10 px moves exactly one video, and only that one runs and sounds', async () => {
  await openFeed({})
  await swipe(0, -10)
  expect(playing()).toEqual([first])
  await swipe(0, -2000)
  expect(playing()).toEqual([second])
  expect([...document.querySelectorAll('video')].map(video => video.muted)).toEqual([true, false, true])
  await swipe(0, 11)
  expect(playing()).toEqual([first])
})

test('a swipe during a snap counts from half of its 300 ms on', async () => {
  await openFeed({})
  const now = vi.spyOn(performance, 'now').mockReturnValue(10_000)
  onTestFinished(() => now.mockRestore())
  await swipe(0, -200, { endsSnap: false })
  now.mockReturnValue(10_140)
  await swipe(0, 200)
  expect(playing()).toEqual([second])
  now.mockReturnValue(10_160)
  await swipe(0, 200)
  expect(playing()).toEqual([first])
})

test("a finger's travel is divided by the page's zoom", async () => {
  await openFeed({ stored: { fontPercent: 130 } })
  await swipe(0, -12)
  expect(playing()).toEqual([first])
})

test('the third-last row asks for the next page; a failed page is asked for again, and no video comes twice', async () => {
  const { sentTo } = await openFeed()
  const pages = () => sentTo('video/getVideoList').map(({ page }) => page)
  await swipeUp(16)
  expect(pages()).toEqual(['1'])
  refuseOnce('video/getVideoList', '操作失败')
  await swipeUp()
  publishOne()
  await swipeUp(2)
  expect(pages()).toEqual(['1', '2', '2'])
  const [last] = playing()
  await swipeUp()
  expect(playing()).toEqual([videos.get(videoTitled(last!).id - 1)!.title])
  expect(document.querySelectorAll('video')).toHaveLength(3)
})

test('a pull on the first row reloads; a failed one keeps the rows and gives the swipes back', async () => {
  await openFeed()
  publishOne()
  refuseOnce('video/getVideoList', '操作失败')
  await swipeDown()
  await swipeUp()
  expect(playing()).toEqual([first])
  await vi.waitFor(() => expect(document.querySelector('[aria-label="正在刷新"]')).toBeNull())
  await swipeDown()
  await expectPlaying('刚发布的视频')
})

test('喜欢 lies to the left, loads when it is first shown, and each list keeps its place', async () => {
  const { tap, sentTo } = await openFeed()
  await swipeUp()
  await swipe(-200, 0)
  expect(playing()).toEqual([second])
  await swipe(200, 0)
  const liked = videos.all.findLast(({ id }) => likeOf(1, id))!.title
  await expectPlaying(liked)
  await tap('推荐')
  await expectPlaying(second)
  await tap('喜欢')
  await expectPlaying(liked)
  expect(sentTo('video/getUserLikeVideoByUserId')).toEqual([{ page: '1', page_size: '20', simple_mode: '2' }])
})

test('nothing plays under another page, not even rows that arrive late; the return ends a pause', async () => {
  const { press, back, see } = await openFeed()
  const reload = holdReply('video/getVideoList')
  await swipeDown()
  await user.click(currentRow())
  expect(playing()).toEqual([])
  await press('我的主页')
  await vi.waitFor(() => expect(location.hash).toContain('mineVedio'))
  vi.useFakeTimers({ shouldAdvanceTime: true })
  await reload.deliver()
  await vi.advanceTimersByTimeAsync(1000)
  expect(playing()).toEqual([])
  back()
  await see('推荐')
  await expectPlaying(first)
})

test.each([
  ['点赞', [first]],
  ['评论', [first]],
  ['关闭商品', [first]],
  ['分享', []],
])('after a tap on %s these play: %j', async (button, titles) => {
  await openFeed()
  await tapInRow(button)
  await settle()
  expect(playing()).toEqual(titles)
})

test('where the browser refuses sound the video runs muted, and the first tap brings the sound instead of a pause', async () => {
  const { play } = HTMLMediaElement.prototype
  const refusing = vi.spyOn(HTMLMediaElement.prototype, 'play').mockImplementation(function (this: HTMLMediaElement) {
    return this.muted ? play.call(this) : Promise.reject(new DOMException('', 'NotAllowedError'))
  })
  onTestFinished(() => refusing.mockRestore())
  await openFeed()
  const video = currentRow().querySelector('video')!
  expect(video.muted).toBe(true)
  await user.click(currentRow())
  expect(video).toMatchObject({ muted: false, paused: false })
  await user.click(currentRow())
  expect(video.paused).toBe(true)
})

test('a video that fails says so, a tap or the returning network loads it, and the swipe goes on', async () => {
  const { see, gone } = await openFeed()
  const video = currentRow().querySelector('video')!
  const load = vi.spyOn(video, 'load')
  const fail = async () => {
    video.dispatchEvent(new Event('error'))
    await see('视频无法播放')
  }
  for (const retry of [() => user.click(currentRow()), () => window.dispatchEvent(new Event('online'))]) {
    await fail()
    load.mockClear()
    await retry()
    await gone('视频无法播放')
    expect([load.mock.calls.length, playing()]).toEqual([1, [first]])
  }
  await fail()
  await swipeUp()
  expect(playing()).toEqual([second])
})

test('a like counts only when the host accepts it, and impatient taps send it once', async () => {
  const { see, sentTo } = await openFeed()
  const count = () => Number(rowButton('点赞').textContent)
  const before = count()
  nextCall('video/likeVideo', { msg: '操作失败', code: 500 })
  await tapInRow('点赞')
  await see('操作失败')
  expect(count()).toBe(before)

  const like = holdReply('video/likeVideo')
  await tapInRow('点赞')
  await tapInRow('点赞')
  await like.deliver()
  expect([count(), sentTo('video/likeVideo').length]).toEqual([before + 1, 2])
  await tapInRow('点赞')
  await vi.waitFor(() => expect(count()).toBe(before))
  expect(likeOf(1, videoTitled(first).id)).toBeUndefined()
})

test('a like shows in every list that holds the video', async () => {
  await openFeed()
  const { useVideoList } = await import('@/areas/video/player/list')
  const { fetchRecommended } = await import('@/areas/video/lists')
  const other = useVideoList(fetchRecommended)
  await other.more()
  expect(other.rows[0]!.is_video_like).toBe(false)
  await tapInRow('点赞')
  await vi.waitFor(() => expect(other.rows[0]!.is_video_like).toBe(true))
})

test('sharing stores the card, and only a link that was sent is counted', async () => {
  const { tap, see, answers, asked, sentTo } = await openFeed()
  const { id, shares } = videoTitled(first)
  answers.wechatShare = false
  await tapInRow('分享')
  expect(JSON.parse(localStorage.shareData)).toMatchObject({ source: 'video', intro: '短视频', id, title: first })
  await tap('微信好友')
  await see('分享失败')

  answers.wechatShare = true
  await tapInRow('分享')
  await tap('朋友圈')
  await vi.waitFor(() => expect(sentTo('video/videoShareNumAdd')).toEqual([{ id: String(id) }]))
  expect(Number(rowButton('分享').textContent)).toBe(shares + 1)
  expect(asked.at(-1)!.fields).toMatchObject({
    kind: 'link',
    to: 'wxpyq',
    summary: '来自澄岫视界的@果园阿亮分享的短视频给你,点击观看',
  })
})

test("a show refreshes the user's name and keeps a token that was renewed meanwhile", async () => {
  const prepare = () => nextCall('User/index', { msg: '操作失败', code: 10014 })
  await openApp('#/pages/tabBar/video', { as: shopper, prepare })
  const { token } = JSON.parse(localStorage.userinfo)
  people.get(1)!.nickname = '新名字'
  await vi.waitFor(() => expect(JSON.parse(localStorage.userinfo).nickname).toBe('新名字'))
  expect(JSON.parse(localStorage.userinfo).token).not.toBe(token)
})

test('without a network the empty feed says so, and 刷新 loads it', async () => {
  const online = vi.spyOn(navigator, 'onLine', 'get').mockReturnValue(false)
  onTestFinished(() => online.mockRestore())
  const { see, tap } = await openApp('#/pages/tabBar/video')
  await see('网络出问题了，快去检查一下吧~')
  await tap('刷新')
  await see('暂无网络连接，请检查网络')
  online.mockReturnValue(true)
  await tap('刷新')
  await expectPlaying(first)
})
