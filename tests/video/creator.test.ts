import { screen } from '@testing-library/dom'
import user from '@testing-library/user-event'
import { expect, test, vi } from 'vitest'
import { userFollows } from '../../sandbox/areas/live/audience'
import { likeOf, videos } from '../../sandbox/areas/video/videos'
import { openApp, pause, settle, shopper } from '../support/app'
import { refuseOnce } from '../support/presets'
import { pullDown } from '../support/steps'
import { expectPlaying, first, openFeed, rowButton, second, swipeUp, tapInRow, videoTitled } from './support'

const creator = '13800000004'
const openHome = (id: number | '' = '', as = shopper) => openApp(`#/pages/video/mineVedio?id=${id}`, { as })
const tiles = () => [...document.querySelectorAll<HTMLElement>('.page:not(.under) .grid-cols-3 > [aria-label]')]
const titles = () => tiles().map(tile => tile.getAttribute('aria-label')!.replace(/ \S+赞$/, ''))
const expectTiles = (count: number) => vi.waitFor(() => expect(tiles()).toHaveLength(count))
const stored = (...keys: string[]) => keys.map(key => JSON.parse(localStorage[key]))

test('a tile hands its list and position to the player, not counting the live tiles', async () => {
  const { see, press } = await openHome(1702)
  await see('正在直播')
  await see('直播回放')
  await expectTiles(3)
  const third = titles()[2]!
  await press(third)
  await expectPlaying(third)
  expect(stored('user_id', 'type', 'play_index')).toEqual(['1702', 0, 2])
})

test('each tab keeps its own rows and foot, also through a refused reload', async () => {
  const { see, gone, tap, scrollDown, press } = await openHome()
  await see('没有更多了')
  await tap('喜欢')
  await expectTiles(20)
  await gone('没有更多了')
  await scrollDown()
  await see('没有更多了')
  const liked = titles()
  refuseOnce('video/getUserLikeVideoByUserId', '操作失败')
  await pullDown()
  expect(titles()).toEqual(liked)
  await press(liked[21]!)
  await expectPlaying(liked[21]!)
  expect(stored('user_id', 'type', 'play_index')).toEqual(['', 1, 21])
})

async function openEditMode(as: string, tab?: string) {
  const app = await openHome('', as)
  if (tab) await app.tap(tab)
  await expectTiles(20)
  await app.tap('删除')
  async function deleteTicked() {
    await app.tap('删除所选')
    await app.see('删除后将不可恢复，是否确定删除？')
    await app.tap('删除')
  }
  return { ...app, deleteTicked }
}

test('only what is ticked is deleted, also after a pull-down, and the tabs stay put meanwhile', async () => {
  const { press, tap, see, deleteTicked, sentTo } = await openEditMode(creator)
  const [spared, ...doomed] = titles().slice(0, 3)
  const ids = doomed.map(title => videoTitled(title).id)
  await press(spared!)
  await pullDown()
  await tap('喜欢')
  for (const title of doomed) await press(title)
  await deleteTicked()
  await see('删除')
  await vi.waitFor(() => expect(titles()).not.toContain(doomed[0]))
  expect(sentTo('video/deleteVideoById')).toEqual([{ id: ids.join() }])
  expect([titles()[0], videos.get(ids[1])]).toEqual([second, undefined])
  expect(sentTo('video/getUserLikeVideoByUserId')).toEqual([])
})

test('deleting in 喜欢 takes the likes away and leaves the videos; nothing ticked sends nothing', async () => {
  const { press, see, tap, deleteTicked, sentTo } = await openEditMode(shopper, '喜欢')
  await deleteTicked()
  await see('请选择要删除的视频')
  expect(sentTo('video/deleteLikeVideoById')).toEqual([])
  history.back()
  const { id, title } = videoTitled(titles()[0]!)
  await pause()
  await press(title)
  refuseOnce('video/deleteLikeVideoById', '操作失败')
  await deleteTicked()
  await see('操作失败')
  await pause()
  await tap('删除')
  await vi.waitFor(() => expect(likeOf(1, id)).toBeUndefined())
  expect(videos.get(id)).toBeDefined()
})

test('a like that is deleted on the own home leaves the open feed too', async () => {
  const { tap, press, back } = await openFeed()
  const isLiked = () => rowButton('点赞').getAttribute('aria-pressed')
  await tapInRow('点赞')
  await vi.waitFor(() => expect(isLiked()).toBe('true'))
  await (await import('@/kit/pages')).openPage('pages/video/mineVedio')
  await tap('喜欢')
  await expectTiles(20)
  await tap('删除')
  await press(first)
  await tap('删除所选')
  await tap('删除')
  await vi.waitFor(() => expect(likeOf(1, videoTitled(first).id)).toBeUndefined())
  back()
  await expectPlaying(first)
  expect(isLiked()).toBe('false')
})

test('a work that is deleted on the own home leaves the open feed, where the next one plays', async () => {
  const { tap, press, back } = await openFeed({ as: creator })
  await swipeUp()
  const { id } = videoTitled(second)
  await (await import('@/kit/pages')).openPage('pages/video/mineVedio')
  await expectTiles(20)
  await tap('删除')
  await press(second)
  await tap('删除所选')
  await tap('删除')
  await vi.waitFor(() => expect(videos.get(id)).toBeUndefined())
  back()
  await expectPlaying(videos.get(id - 1)!.title)
})

test('an intro of 17 characters is refused and stays in its field; one of 16 is saved', async () => {
  const { press, type, tap, see, sentTo } = await openHome()
  await press('编辑简介')
  expect(screen.getByPlaceholderText<HTMLTextAreaElement>('最多16字').value).toBe('边画边聊，慢慢过日子')
  await type('最多16字', '画'.repeat(17))
  await tap('确定')
  await see('个人简介最多16字')
  await screen.findByDisplayValue('画'.repeat(17))
  await type('最多16字', '画'.repeat(16))
  await tap('确定')
  await see('画'.repeat(16))
  expect(sentTo('video/postVideoUserInfo')).toHaveLength(1)
})

test("following turns the button, a refusal says why, and another's home can't be edited", async () => {
  const { tap, see, gone } = await openHome(4)
  refuseOnce('video/addFocus', '操作失败')
  await tap('+关注')
  await see('操作失败')
  await tap('+关注')
  await tap('已关注')
  await see('确定不再关注此人？')
  await tap('确定')
  await see('+关注')
  expect(userFollows.has(1, 4)).toBe(false)
  await gone('删除')
  expect(screen.queryByRole('button', { name: '编辑简介' })).toBeNull()
})

test.each([
  ['', '撤销预约', 'live_subscribe/cancelSubscribe', '3'],
  [1702, '取消预约', 'live_subscribe/userCancelSubscribe', '2'],
] as const)('on the home "%s" the booking is given up by %s', async (id, button, action, subscribe_id) => {
  const { tap, see, gone, sentTo, asked } = await openHome(id)
  await tap('分享')
  expect(asked.at(-1)!.fields.path).toBe(`/pagesLive/live/liveBookingDetail?id=${subscribe_id}`)
  await tap(button)
  await tap('确定')
  await see('取消成功')
  await gone(button)
  expect(sentTo(action)).toEqual([{ subscribe_id }])
})

test("the live tile goes back to an open room of the same live, and through the gate to another anchor's", async () => {
  const { tap, see, sentTo } = await openApp('#/pages/Live/play?liveId=2701', { as: shopper })
  await vi.waitFor(() => expect(sentTo('live_new/show')).toHaveLength(1))
  const { openPage, stack } = await import('@/kit/pages')
  await openPage('pages/video/mineVedio', { id: 1701 })
  await tap('正在直播')
  await vi.waitFor(() => expect(stack.map(({ route }) => route)).toEqual(['pages/Live/play']))

  await pause()
  await openPage('pages/video/mineVedio', { id: 1704 })
  await tap('正在直播')
  await see('输入密码')
})

test('the user search pages with the searched word, and follows and unfollows without a question', async () => {
  const { type, see, scrollDown, sentTo, tap } = await openApp('#/pages/seach/searchUser', { as: shopper })
  await user.type(await screen.findByPlaceholderText('搜索用户昵称或ID'), '{Enter}')
  await see('林间小鹿')
  await type('搜索用户昵称或ID', '阿岚的')
  await scrollDown()
  await settle()
  expect(sentTo('video/searchUser').map(({ keyword, page }) => `${keyword}/${page}`)).toEqual(['/1', '/2'])

  await user.keyboard('{Enter}')
  await vi.waitFor(() => expect(screen.queryByText('林间小鹿')).toBeNull())
  await see('ID:4516')
  await tap('+ 关注')
  await see('已关注')
  expect(userFollows.has(1, 4)).toBe(true)
  await tap('已关注')
  await see('+ 关注')
  await tap('阿岚的茶室')
  await see('他的主页')
})
