import { expect, test, vi } from 'vitest'
import { keepFile } from '../../sandbox/services/cdn'
import { openApp, settle, shopper } from '../support/app'
import { keepLocalFiles } from '../support/localFiles'
import { masks } from './support'

const url = `${location.origin}/files/uploads/clip.mp4?w=640&h=360`
const video = () => document.querySelector('video')!

async function openPlayer(query: Record<string, string> = { url, isShare: 'true' }) {
  const clip = { name: 'clip.mp4', type: 'video/mp4', bytes: new TextEncoder().encode('frames') }
  const app = await openApp(`#/pages/feedback/playVideo?${new URLSearchParams(query)}`, {
    as: shopper,
    prepare: () => keepFile(clip, 'uploads/clip.mp4'),
  })
  keepLocalFiles()
  async function fromMenu(entry: string) {
    await app.press('more')
    await app.tap(entry)
  }
  return { ...app, fromMenu, saves: () => app.asked.filter(({ kind }) => kind === 'saveToAlbum') }
}

test('the whole address plays at once; without isShare it can be saved but not forwarded', async () => {
  const { press, see, gone } = await openPlayer({ url })
  await press('more')
  await see('保存视频')
  await gone('转发')
  expect(video().getAttribute('src')).toBe(url)
  expect(video().paused).toBe(false)
})

test.each(['javascript:alert(1)', 'file:///data/secret.mp4', '/api/user/logout'])(
  '%s is neither played nor offered for download',
  async address => {
    const { see, press, gone } = await openPlayer({ url: address, isShare: 'true' })
    await see('视频无法播放')
    await press('more')
    await see('取消')
    await gone(/保存视频|转发/)
    expect(video()).toBeNull()
  },
)

test('a video that fails says so, and can be tried again', async () => {
  const { see, tap, gone } = await openPlayer()
  await vi.waitFor(() => video().dispatchEvent(new Event('error')))
  await see('视频无法播放')
  const play = vi.spyOn(video(), 'play')
  await tap('重试')
  await gone('视频无法播放')
  await vi.waitFor(() => expect(play).toHaveBeenCalledOnce())
})

test('forwarding hands over a fresh local copy each time, and the video is silent under the next page', async () => {
  const { fromMenu, see, tap, gone, back, sentTo } = await openPlayer()
  await fromMenu('转发')
  await see('分享到')
  await gone('微信好友')
  await tap('澄岫好友')
  await vi.waitFor(() => expect(decodeURIComponent(location.hash)).toMatch(/shareList\?video=blob:local\/1$/))
  expect(await (await fetch('blob:local/1')).text()).toBe('frames')
  expect(video().paused).toBe(true)

  back()
  await vi.waitFor(() => expect(video().paused).toBe(false))
  await fromMenu('转发')
  await tap('澄岫好友')
  await vi.waitFor(() => expect(decodeURIComponent(location.hash)).toMatch(/video=blob:local\/2$/))
  expect(sentTo('/files/uploads/clip.mp4')).toHaveLength(2)
})

test('saving gives the album the downloaded copy', async () => {
  const { fromMenu, see, answers } = await openPlayer()
  let saved = ''
  answers.saveToAlbum = async ({ path }: { path: string }) => (saved = `${path} ${await (await fetch(path)).text()}`)
  await fromMenu('保存视频')
  await see('保存成功')
  expect(saved).toBe('blob:local/1 frames')
})

test('a failed download is told when saving, and opens no sheet when forwarding', async () => {
  const { fromMenu, see, gone, saves } = await openPlayer({ url: `${location.origin}/files/gone.mp4`, isShare: '1' })
  await fromMenu('转发')
  await settle()
  await gone('分享到')
  await fromMenu('保存视频')
  await see('下载失败')
  expect(saves()).toEqual([])
  expect(await masks()).toEqual([])
})

test('an album that fails is no success', async () => {
  const { fromMenu, see, answers } = await openPlayer()
  answers.saveToAlbum = () => Promise.reject(new Error('full'))
  await fromMenu('保存视频')
  await see('下载失败')
  expect(await masks()).toEqual([])
})

test('without the permission nothing is saved, and no mask covers the offer of the settings', async () => {
  const { fromMenu, see, tap, answers, saves } = await openPlayer()
  Object.assign(answers, { permissionState: 'denied', permission: 'deniedAlways' })
  await fromMenu('保存视频')
  await see('去设置')
  expect(await masks()).toEqual([])
  await tap('暂不')
  await settle()
  expect(saves()).toEqual([])
})
