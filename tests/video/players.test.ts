import { screen } from '@testing-library/dom'
import user from '@testing-library/user-event'
import { expect, test, vi } from 'vitest'
import { prolificCreator } from '../../sandbox/areas/video/seed'
import { videos } from '../../sandbox/areas/video/videos'
import { keepFile } from '../../sandbox/services/cdn'
import { openApp, settle, shopper } from '../support/app'
import { keepLocalFiles } from '../support/localFiles'
import { nextCall, refuseOnce } from '../support/presets'
import { expectPlaying, playing, rowButton, swipeDown, swipeUp, tapInRow } from './support'

/** The creator's 55 public works, as her home lists them. */
const works = () => videos.filter(({ authorId, isPrivate }) => authorId === prolificCreator && !isPrivate).reverse()
const titleAt = (position: number) => works()[position]!.title

async function openPlayer(play_index: unknown, options: Parameters<typeof openApp>[1] = {}) {
  const stored = { user_id: prolificCreator, type: 0, play_index }
  const app = await openApp('#/pages/video/playVideo', { as: shopper, stored, ...options })
  return { ...app, pages: () => app.sentTo('video/getVideoListByUserId').map(({ page }) => Number(page)) }
}

test.each([
  [0, 0, [1]],
  [19, 19, [1]],
  [20, 20, [2, 1]],
  [45, 45, [3]],
  [58, 54, [3]],
  [130, 54, [7, 3]],
  ['x', 0, [1]],
])('a start at %s plays the video at %i and reads the pages %j', async (start, position, expected) => {
  const { pages } = await openPlayer(start)
  await expectPlaying(titleAt(position))
  await settle()
  expect([pages(), playing()]).toEqual([expected, [titleAt(position)]])
})

test('the tapped video wins over its position, which has moved', async () => {
  await openPlayer(22, { data: { id: 30 } })
  await expectPlaying(videos.get(30)!.title)
  expect(titleAt(22)).not.toBe(videos.get(30)!.title)
})

test('from a last page of three videos the swipes reach the earlier ones', async () => {
  const { pages } = await openPlayer(42, { prepare: () => works().slice(43).forEach(videos.remove) })
  await expectPlaying(titleAt(42))
  for (const position of [41, 40, 39]) {
    await swipeDown()
    expect(playing()).toEqual([titleAt(position)])
  }
  expect(pages()).toEqual([3, 2])
})

test('after a reload page 1 does not come a second time', async () => {
  const prepare = () => {
    nextCall('video/getVideoListByUserId', { does: 'delay' })
    refuseOnce('video/getVideoListByUserId', '操作失败')
  }
  const { pages } = await openPlayer(20, { prepare })
  await expectPlaying(titleAt(20))
  await settle()
  await swipeDown()
  await expectPlaying(titleAt(0))
  await swipeUp()
  expect([pages(), playing()]).toEqual([[2, 1, 1], [titleAt(1)]])
})

async function openSingle() {
  const prepare = () => {
    videos.get(1)!.path = keepFile({ name: 'a.mp4', type: 'video/mp4', bytes: new Uint8Array(4) })
  }
  const app = await openApp('#/pages/video/playSingleVideo?id=1', { as: shopper, prepare })
  await expectPlaying('洱海日落三十秒')
  async function share(entry: string) {
    await tapInRow('分享')
    await app.tap(entry)
  }
  return { ...app, share }
}

test.each([
  ['微信', 'wechatShare'],
  ['QQ', 'qqShare'],
  ['其他', 'systemShare'],
])('a share by %s is counted only if it was sent', async (entry, ask) => {
  const { share, see, answers } = await openSingle()
  answers[ask] = false
  await share(entry)
  await see('分享失败')
  answers[ask] = true
  await share(entry)
  await vi.waitFor(() => expect([videos.get(1)!.shares, Number(rowButton('分享').textContent)]).toEqual([1, 1]))
  expect(playing()).toHaveLength(1)
})

test('saving to the album tells a failed album from a success', async () => {
  const { share, see, answers } = await openSingle()
  keepLocalFiles()
  await share('保存到手机相册')
  await see('已保存到手机相册')
  answers.saveToAlbum = () => Promise.reject(new Error('full'))
  await share('保存到手机相册')
  await see('保存失败')
})

test("in the players the keyboard's key sends a comment, and the keyboard stays", async () => {
  const { type, see, gone } = await openSingle()
  await tapInRow('评论')
  await type('给你一个热评的机会~', '好美')
  await user.keyboard('{Enter}')
  await see('2条评论')
  await gone('发送')
  expect(document.activeElement).toBe(screen.getByPlaceholderText('给你一个热评的机会~'))
})

test("a removed video shows the host's message and plays nothing", async () => {
  const { see } = await openApp('#/pages/video/playSingleVideo?id=999', { as: shopper })
  expect((await see('重新加载')).parentElement!.textContent).toContain('视频不存在或已删除') // also once its toast has gone
  expect(document.querySelector('video')).toBeNull()
})
