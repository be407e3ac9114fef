/*
 * Drives the moment editor from a draft to a published moment and checks both ends: the requests
 * that sentTo(add) recorded and the moments in the sandbox's store. A test opens the editor, fills
 * it in, taps 发表 and waits in published for the message and the return to the page below. Faults
 * are arranged before the tap they are meant for: nextCall refuses a call, loseReply drops the
 * answer of a call that took effect, and holdReply keeps an answer back until deliver.
 */
import user from '@testing-library/user-event'
import { expect, onTestFinished, test, vi } from 'vitest'
import { settings } from '@/config/settings'
import { moments } from '../../../sandbox/areas/chat/moments/store'
import { goods } from '../../../sandbox/areas/mall/goods'
import { isAt } from '../../support/address'
import { openApp, pause, restartApp, shopper } from '../../support/app'
import { holdReply } from '../../support/holdReply'
import { logInAgain, loseLogin } from '../../support/logInAgain'
import { holdUploads, photos } from '../../support/pictures'
import { loseReply, nextCall } from '../../support/presets'
import { see } from '../../support/screen'
import { declineSecondTry } from '../../support/steps'
import { card, field, openMoments } from './support'

const hint = '这一刻的想法'
const add = 'chat_moments/add'
/**
 * Counts in the host's store and not on the screen, so a moment that was published twice shows up
 * as 2.
 */
const copies = (content: string) => moments.filter(moment => moment.content === content).length
const openEditor = (query = '', stored = {}) => openMoments(`add-moment/add-moment${query}`, { stored })

/**
 * Leaves the editor with a text and a chosen video, ready for 发表. The cover reader is replaced
 * because the file holds just the word "film", from which no size could be read; the mock has to
 * be in place before the app is opened and loads that module.
 */
async function draftVideo() {
  vi.doMock('@/common/media/videoCover', () => ({ videoCover: async () => ({ width: 720, height: 1280 }) }))
  onTestFinished(() => void vi.doUnmock('@/common/media/videoCover'))
  const app = await openEditor('?type=video')
  app.answers.choose = [Object.assign(new File(['film'], 'a.mp4', { type: 'video/mp4' }), { path: 'blob:a' })]
  await app.type(hint, '看这个')
  await app.press('添加视频')
  await app.tap('拍摄')
  await see('点击切换视频')
  return app
}

/**
 * The editor returns to the page below it. When it was opened directly by its address there is
 * none, and the app lands on the home tab, hence the default.
 */
async function published(backAt = 'tabBar/index') {
  await see('发表成功')
  await isAt(backAt)
}

// The second row shows that a lone space passes as text in the picture editor, so the complaint
// moves on to the missing picture. The last row relies on the empty shareData.
test.each([
  ['?type=image', '', '请填写内容'],
  ['?type=image', ' ', '请上传图片'],
  ['?type=video', '看', '请上传视频'],
  ['?type=share', '看', '获取分享参数失败'],
])('%s with the text %j is stopped with %s', async (query, text, complaint) => {
  const { type, tap, sentTo } = await openEditor(query, { shareData: '' })
  if (text) await type(hint, text)
  await tap('发表')
  await see(complaint)
  expect(sentTo(add)).toEqual([])
})

test('a moment that was written before the login ended is published after the next one', async () => {
  const { type, tap } = await openEditor()
  await type(hint, '写了很久')
  await loseLogin()
  await tap('发表')
  await isAt('login/login')
  await logInAgain(1)
  await tap('发表')
  await published()
  expect(copies('写了很久')).toBe(1)
})

// The draft must survive a restart but not its own publication: the editor is opened a second time
// at the end to see that the field is empty.
test('what was written outlasts the app, until it is published', async () => {
  await (await openEditor('?type=text')).type(hint, '写了很久')
  const { tap } = await restartApp()
  await vi.waitFor(() => expect(field(hint).value).toBe('写了很久'))
  await tap('发表')
  await published()
  const { openPage } = await import('@/kit/pages')
  await openPage('pages/find/add-moment/add-moment', { type: 'text' })
  await vi.waitFor(() => expect(field(hint).value).toBe(''))
})

test('pictures go up in one request and come to the timeline with their place; a refused upload publishes nothing', async () => {
  const { press, tap, type, answers, sentTo } = await openMoments('momentsUser/momentsUser?id=1')
  answers.choose = photos('a', 'b')
  answers.choosePlace = { name: '翠湖', latitude: 25.05, longitude: 102.7 }
  await press('发表动态')
  await tap('图片+文字')
  await type(hint, '两张')
  await press('添加图片')
  await tap('从相册选择')
  await tap('所在位置')
  await see('翠湖')
  // Uploads are held from here on, so the test can look at the files of a request before it lets
  // it pass.
  const uploadOf = holdUploads()
  // The request itself gets through and the refusal comes in the answer's code, which must stop
  // the publication just as a failed request would.
  nextCall('ali_yun_img_upload/upload', { code: 403, msg: '操作失败' })
  await tap('发表')
  const upload = await uploadOf('a')
  expect(upload.files).toEqual({ 'file[0]': 'a.png', 'file[1]': 'b.png' })
  upload.pass()
  await see('图片上传失败')
  expect(sentTo(add)).toEqual([])

  // The second try has to send both pictures again, and the text and the place chosen before the
  // refusal must still be there.
  await tap('发表')
  const again = await uploadOf('a')
  expect(again.files).toEqual(upload.files)
  again.pass()
  await published('find/momentsUser/momentsUser?id=1')
  await vi.waitFor(() => expect(card('两张').textContent).toContain('共2张'))
  expect(sentTo(add)).toMatchObject([{ source: 'image', address: '翠湖', latitude: '25.05', longitude: '102.7' }])
})

test('a video goes to the object store and is published with its size; the CDN has its first frame', async () => {
  const { tap, sentTo, net } = await draftVideo()
  // With the network down the upload fails first; the second tap then has to work from the same
  // draft, without the video being chosen again.
  net.down = true
  await tap('发表')
  await see('上传失败')
  net.down = false
  await tap('发表')
  await published()
  const { source_val } = sentTo(add)[0]!
  // The size in the query is the 720 × 1280 of the mocked cover. The path holds a four-digit
  // folder, then a number of one or two digits without a leading zero.
  expect(source_val).toMatch(/\/uploads\/front\/video\/\d{4}\/[1-9]\d?\/\d+\.mp4\?w=720&h=1280$/)
  const poster = await fetch(`${source_val}&x-oss-process=video/snapshot`)
  expect(poster.headers.get('content-type')).toBe('image/png')
})

test('goods whose share code comes after the page has opened are published with that code', async () => {
  const { press, tap, type, sentTo } = await openApp('#/pages/template/goodsDetails/goodsDetails?id=1', {
    as: shopper,
  })
  // The answer with the share code is held while the user already shares and types. The goods'
  // title appears after deliver, and the code must still end up in source_val, behind the id and a
  // comma.
  const held = holdReply('share/url')
  await held.handled
  await press('分享')
  await tap('澄岫朋友圈')
  await type(hint, '推荐')
  await held.deliver()
  await see(goods.get(1)!.title)
  await tap('发表')
  await published('template/goodsDetails/goodsDetails?id=1')
  expect(sentTo(add)).toMatchObject([{ source: 'goods', source_val: '1,mall_goods-1-1' }])
})

test('any other card is published as a page', async () => {
  const shareData = { source: 'story', id: 7, title: '十年', image: 'pic/teapot.png', intro: '', codeNew: '' }
  const { tap, type, sentTo } = await openEditor('?type=share', { shareData })
  await type(hint, '好故事')
  await tap('发表')
  await published()
  const { source, source_val } = sentTo(add)[0]!
  // The card is rewritten on its way: title becomes name, image becomes thumb, and intro and
  // codeNew are left out.
  expect([source, JSON.parse(source_val!)]).toEqual([
    'page',
    { id: 7, source: 'story', name: '十年', thumb: 'pic/teapot.png' },
  ])
})

// The first tap is refused. The second is held open so that the third falls while the request is
// still under way; one copy in the store proves that this third tap sent nothing more.
test('the text outlasts a refusal, and impatient taps publish it once', async () => {
  const { tap, type, sentTo } = await openEditor()
  await type(hint, '早安')
  nextCall(add, { code: 403, msg: '操作失败' })
  await tap('发表')
  await see('操作失败')
  await pause()
  const held = holdReply(add)
  await tap('发表')
  await pause()
  await user.click(await see('发表'))
  await held.deliver()
  await published()
  expect(copies('早安')).toBe(1)
  expect(sentTo(add)[1]).toEqual({ source: 'text', content: '早安', address: '', latitude: '', longitude: '' })
})

test('after a lost reply the timeline shows the moment, and its text goes out again only if the user says so', async () => {
  const { press, tap, type, back } = await openMoments('momentsUser/momentsUser?id=1')
  async function openText() {
    await press('发表动态')
    await tap('文字')
  }
  await openText()
  await type(hint, '早安')
  // The host stores the moment although the app hears nothing, which is why the timeline shows it
  // after going back while the editor has reported a failure.
  loseReply(add)
  await tap('发表')
  await see('发表动态失败')
  back()
  await see('早安')
  await openText()
  await declineSecondTry('发表')
  // Declining leaves the single copy and keeps the draft. Publishing it again takes the explicit
  // 再次提交 that follows.
  expect([copies('早安'), field(hint).value]).toEqual([1, '早安'])
  await tap('发表')
  await tap('再次提交')
  await published('find/momentsUser/momentsUser?id=1')
})

// The upload begins under the first login and its answer arrives under the second. The pause
// leaves time for a wrong publication to go out before the check for none.
test('a video that is still uploading is never published in the name of the next user', async () => {
  const { tap, sentTo } = await draftVideo()
  // The object store has its own address, so the call is named by the path of that address.
  const upload = holdReply(new URL(settings.store.url).pathname)
  await tap('发表')
  await upload.handled
  await logInAgain(2)
  await upload.deliver()
  await pause()
  expect(sentTo(add)).toEqual([])
})
