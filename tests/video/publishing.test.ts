import { screen } from '@testing-library/dom'
import user from '@testing-library/user-event'
import { expect, test, vi } from 'vitest'
import { videos } from '../../sandbox/areas/video/videos'
import { isAt } from '../support/address'
import { openApp, pause, restartApp, settle, shopper } from '../support/app'
import { holdReply } from '../support/holdReply'
import { holdUploads, photos } from '../support/pictures'
import { loseReply, nextCall, refuseOnce } from '../support/presets'
import { declineSecondTry } from '../support/steps'
import { expectPlaying, first, openFeed } from './support'

// happy-dom decodes nothing; the browser test cuts a real film.
vi.mock('@/common/media/videoCover', () => ({ videoCover: async () => ({ file: photos('cover')[0] }) }))

const hint = '记录这一刻,给懂你的人...'
const title = '洱海边的速写'
const published = () => videos.filter(video => video.title === title)
const pickerKeys = () => ['page', 'videoKeyword', 'load', 'goodsList'].filter(key => key in localStorage)

async function openPublishing(stored = {}) {
  const app = await openApp('#/pages/video/publish', { as: shopper, stored })
  app.answers.choose = photos('film')
  async function chooseFilm(source = '相册选择') {
    await app.press('选择视频')
    await app.tap(source)
    const video = (await screen.findByRole('dialog', { name: '编辑视频' })).querySelector('video')!
    Object.defineProperty(video, 'duration', { value: 8 })
    video.dispatchEvent(new Event('durationchange'))
    await app.tap('完成')
    await screen.findByAltText('视频封面')
  }
  async function fillIn() {
    await app.type(hint, title)
    await chooseFilm()
  }
  async function tryAgain() {
    await pause()
    await app.tap('发布')
  }
  const uploads = () => app.sent.filter(({ action }) => action.includes('store')).length
  return { ...app, chooseFilm, fillIn, tryAgain, uploads }
}

test.each([
  ['', '请填写视频说明'],
  ['三个字', '视频标题长度限制为4-80个字符'],
  ['正好四字', '请先拍摄或选取视频文件'],
  ['字'.repeat(80), '请先拍摄或选取视频文件'],
])('the title "%s" without a video gives %s', async (text, message) => {
  const { type, tap, see, sentTo } = await openPublishing()
  if (text) await type(hint, text)
  await tap('发布')
  await see(message)
  expect(sentTo('video/signature')).toEqual([])
})

test('a video goes out with its place, visibility and at most five goods, and is first in the feed', async () => {
  const { fillIn, tap, type, see, answers, sentTo, scrollDown } = await openPublishing()
  await fillIn()
  answers.choosePlace = { latitude: 25.6, longitude: 100.2, address: '才村码头' }
  await tap('你在哪儿')
  await tap('谁可以看')
  await tap('私密')
  await tap('保存')

  await tap('添加页面展示商品')
  await type('输入进行搜索', ' ')
  await tap('搜索')
  const rows = await screen.findAllByRole('checkbox')
  for (const row of rows.slice(0, 6)) await user.click(row)
  await see('（已选择5/5）')
  await type('输入进行搜索', '没搜的词')
  await tap('确定')

  await tap('添加页面展示商品')
  await vi.waitFor(() => expect(screen.getAllByRole('checkbox', { checked: true })).toHaveLength(5))
  await scrollDown()
  await settle()
  expect(sentTo('index/search_list').map(({ keyword, page }) => `${keyword}${page}`)).toEqual([' 1', ' 2'])
  await tap('确定')

  await tap('发布')
  await expectPlaying(title)
  const goods_id = expect.stringMatching(/^(,\d+){5}$/)
  expect(sentTo('video/release')).toMatchObject([{ title, address: '才村码头', permissions: '2', goods_id }])
  expect(pickerKeys()).toEqual([])
})

test('a new video stays private when the phone ends the app behind its camera', async () => {
  const { tap } = await openPublishing()
  await tap('谁可以看')
  await tap('私密')
  await tap('保存')
  const { see, tap: tapNow } = await restartApp('#/pages/video/publish')
  await see('私密')
  await tapNow('谁可以看')
  const alone = await restartApp(undefined, { keepsHistory: true })
  await alone.tap('公开')
  await alone.tap('保存')
  await alone.see('谁可以看')
  await alone.gone('私密')
})

test.each([
  ['', false],
  [title, true],
])('with the title "%s" left behind, the next video is private: %s', async (typed, isPrivate) => {
  const { tap, type, see, gone, back } = await openFeed()
  const { openPage } = await import('@/kit/pages')
  await openPage('pages/video/publish')
  if (typed) await type(hint, typed)
  await tap('谁可以看')
  await tap('私密')
  await tap('保存')
  await see('私密')
  back()
  await gone('谁可以看')
  await openPage('pages/video/publish')
  await see('谁可以看')
  await (isPrivate ? see : gone)('私密')
})

test("an earlier video's goods search is forgotten when the page opens", async () => {
  const { see } = await openPublishing({ page: 1, videoKeyword: '茶', load: 'more', goodsList: [], keyword: '别人的' })
  await see('发布')
  expect([pickerKeys(), localStorage.keyword]).toEqual([[], '"别人的"'])
})

test('recording needs all three permissions, and offers the settings for one that is refused for good', async () => {
  const { press, tap, see, answers, asked, chooseFilm } = await openPublishing()
  const choices = () => asked.filter(({ kind }) => kind === 'choose').map(({ fields }) => fields)
  answers.permission = ({ name }: { name: string }) => (name.includes('STORAGE') ? 'deniedAlways' : 'granted')
  await press('选择视频')
  await tap('录制视频')
  await see('需要授权澄岫视界存储权限，以正常选择照片、视频等功能。')
  await tap('暂不')
  await settle()
  expect(choices()).toEqual([])
  answers.permission = 'granted'
  await chooseFilm('录制视频')
  expect(choices()).toMatchObject([{ source: 'camera', minSeconds: 5, maxSeconds: 900 }])
})

test('a back press in the editor asks before a recording is lost', async () => {
  const { press, tap, back, see } = await openPublishing()
  const editor = () => screen.findByRole('dialog', { name: '编辑视频' })
  await press('选择视频')
  await tap('录制视频')
  await editor()
  await back()
  await tap('继续编辑')
  await editor()
  await tap('取消')
  await see('录制的视频不会保留，要放弃吗？')
  await tap('放弃')
  await see('添加视频')
})

test('each failure on the way leaves the form ready, and what is up already is not uploaded again', async () => {
  const { fillIn, tap, see, tryAgain, uploads } = await openPublishing()
  await fillIn()
  refuseOnce('video/signature', '今日发布次数已用完')
  await tap('发布')
  await see('今日发布次数已用完')
  nextCall('video/signature', { does: 'http500' })
  await tryAgain()
  await see('发布失败，请重试')
  expect(uploads()).toBe(0)

  refuseOnce('video/release', '操作失败')
  await tryAgain()
  await see('操作失败')
  await tryAgain()
  await expectPlaying(title)
  expect([uploads(), published().length]).toEqual([2, 1])
})

test('a release whose answer was lost shows among the own works, and goes out again only if the user says so', async () => {
  const { fillIn, tap, see, back } = await openPublishing()
  await fillIn()
  loseReply('video/release')
  await tap('发布')
  await see('网络异常，请检查网络')
  await isAt('video/mineVedio')
  back()
  await declineSecondTry('发布')
  expect(published()).toHaveLength(1)
})

test('a failed upload is told, and leaving during the next one publishes nothing', async () => {
  const { fillIn, tap, see, press, tryAgain } = await openPublishing()
  await fillIn()
  const upload = holdUploads()
  await tap('发布')
  ;(await upload('cover')).pass()
  ;(await upload('film')).fail()
  await see('发布失败，请重试')

  await tryAgain()
  const film = await upload('film')
  await see('发布中')
  await press('返回')
  await see('正在提交，离开可能会中断，要离开吗？')
  await tap('离开')
  await tap('视播')
  await expectPlaying(first)
  film.pass()
  await see('发布已取消')
  expect(published()).toEqual([])
})

test('the phone does not lock itself during the upload, which would break it off', async () => {
  const { fillIn, tap, see, asked } = await openPublishing()
  const isAwake = () => asked.findLast(({ kind }) => kind === 'keepScreenOn')?.fields.on
  await fillIn()
  const upload = holdUploads()
  await tap('发布')
  ;(await upload('cover')).pass()
  const film = await upload('film')
  expect(isAwake()).toBe(true)
  film.fail()
  await see('发布失败，请重试')
  expect(isAwake()).toBe(false)
})

test('a page that was opened during the upload stays until the user leaves it', async () => {
  const { fillIn, tap, see, back } = await openPublishing()
  await fillIn()
  const release = holdReply('video/release')
  await tap('发布')
  await vi.waitFor(() => expect(published()).toHaveLength(1))
  await (await import('@/kit/pages')).openPage('pages/feedback/enter')
  await release.deliver()
  await settle()
  await see('请选择问题发生的场景')
  await back()
  await expectPlaying(title)
})
