import { describe, expect, onTestFinished, test, vi } from 'vitest'
import { kindOfFile } from '@/areas/reading/study/open'
import { isAt } from '../support/address'
import { openApp, pause, settle, shopper } from '../support/app'
import { changeReplyOnce } from '../support/changeReply'
import { holdReply } from '../support/holdReply'
import { keepLocalFiles } from '../support/localFiles'
import { refuseOnce } from '../support/presets'
import { tapOnCard } from '../support/steps'

const school = '#/pages/template/school'

async function open(page: string, as = shopper) {
  const app = await openApp(`${school}/${page}`, { as })
  const { askedFor } = app
  const lastAsked = (kind: string) => vi.waitFor(() => askedFor(kind).at(-1) ?? expect.fail(`No ${kind}`))
  return { ...app, askedFor, lastAsked }
}

describe('the study centre', () => {
  test('folders lead to pictures, further folders and documents', async () => {
    const { press, tap, lastAsked } = await open('school')
    await press('研学中心', 'tab')
    await tap('新店主资料夹')
    await tap('开店流程图解')
    expect(await lastAsked('preview')).toMatchObject({ images: { length: 2 }, at: 0, menu: ['退出'] })
    await tap('售后专题')
    await isAt(`${school}/schoolContent?id=3&type=1`)
    await tap('退换货处理手册')
    const { url } = await lastAsked('openDocument')
    expect(await (await fetch(url)).text()).toMatch(/^%PDF/)
  })

  test('the third type shows introductions, and a return to the tab starts at the first type', async () => {
    const { press, tap, see } = await open('school')
    await press('研学中心', 'tab')
    await tap('亲子研学')
    await see(/^一勺蜂蜜/)
    await tap('社群公司')
    await see('云岭茶业')
    await press('研学中心', 'tab')
    await see('开店入门三讲')
  })

  test('without types says that it is empty', async () => {
    const { press, see } = await open('school')
    changeReplyOnce('sdxy/collegeHome', (home: object) => ({ ...home, type_list: [] }))
    await press('研学中心', 'tab')
    await see('暂无数据')
  })

  test('nothing opens for a user who has left before the answer', async () => {
    const { tap, back, askedFor } = await open('schoolContent?id=2&type=1')
    await tap('售后专题')
    const held = holdReply('sdxy/collegeContentShow')
    await tap('退换货处理手册')
    await held.handled
    back()
    await isAt(`${school}/schoolContent?id=2&type=1`)
    await held.deliver()
    expect(askedFor('openDocument')).toEqual([])
  })
})

describe('a company', () => {
  test.each([
    ['a.JPG', 'picture'],
    ['a.gif', 'document'],
    ['a.MKV', 'video'],
    ['a.wmv', 'document'],
    ['a.mp4?v=1', 'document'],
    ['png', 'document'],
  ])('%s opens as a %s', (address, kind) => expect(kindOfFile(address)).toBe(kind))

  test('its files open by their endings, a locked one without a password', async () => {
    const { tap, lastAsked } = await open('schoolDetail?id=1')
    await tap('合作须知')
    expect((await lastAsked('openDocument')).url).toMatch(/terms\.pdf$/)
    await tap('春茶一图介绍')
    expect(await lastAsked('preview')).toEqual({ images: [expect.stringMatching(/product\.png$/)], at: 0 })
    await tap('品牌短片')
    await isAt(`${school}/contentVideo?id=103`)
  })

  test('a refused tab shows a retry instead of the old rows; video categories are read once', async () => {
    const { see, tap, gone, scrollDown, sentTo } = await open('schoolDetail?id=1')
    await see('公司简介')
    refuseOnce('sdxy/cateIndex', '稍后再试')
    await tap('视频')
    await see('稍后再试')
    await gone('公司简介')
    await tap('加载失败，点击重试')
    await see('产地实拍')
    await scrollDown()
    await tap('产地实拍')
    await see('清晨的产地')
    expect((await see('产地实拍')).tagName).toBe('H1')
    await gone('三句话讲清春茶')
    expect(sentTo('sdxy/cateIndex')).toHaveLength(2)
  })
})

describe('posters', () => {
  /** What the album has taken in, as the drawing's source. */
  function keepSaved({ answers }: Awaited<ReturnType<typeof open>>) {
    keepLocalFiles()
    const saved: string[] = []
    answers.saveToAlbum = async ({ path }: { path: string }) => saved.push(await (await fetch(path)).text())
    return saved
  }

  test('an open one is saved at once; the preview gives only the protected one a menu of ours', async () => {
    const app = await open('content?id=105')
    const { see, gone, lastAsked } = app
    const saved = keepSaved(app)
    await tapOnCard('新春问候海报', '下载')
    await see('已保存到相册')
    expect(saved).toEqual([expect.stringContaining('新春问候')])
    await tapOnCard('新春问候海报', '预览')
    expect(await lastAsked('preview')).toMatchObject({ at: 2, menus: [null, ['关闭'], null] })
    await gone('提取密码')
  })

  test('a protected one is saved only with the password that an administrator extracts', async () => {
    const app = await open('content?id=105', '13800000003')
    const { see, tap, type, press, back, gone, lastAsked, sentTo } = app
    const saved = keepSaved(app)
    await tap('提取密码')
    await tap('复制')
    const lines = (await lastAsked('copy')).text.split('\n')
    expect(lines).toEqual([
      '文件：伙伴招募海报',
      expect.stringMatching(/^链接：http/),
      expect.stringMatching(/^密码：\d{6}$/),
      '*请及时下载文件，密码将在24小时后失效，请通过正规渠道获取，谢谢您的配合',
    ])
    back()
    await gone('复制')

    await tapOnCard('伙伴招募海报', '下载')
    await press('下载')
    await see('请输入下载密码')
    for (const [typed, answer] of [
      ['12345', '请输入6位数下载密码'],
      ['abcdef', '下载密码错误或已失效'],
    ] as const) {
      await type('请输入下载密码', `${typed}{Enter}`)
      await see(answer)
    }
    expect(sentTo('sdxy/passwdCheck')).toEqual([{ id: '2', passwd: 'abcdef' }])
    expect(saved).toEqual([])
    await pause()
    await type('请输入下载密码', `${lines[2].slice(3)}{Enter}`)
    await see('已保存到相册')
    expect(saved).toEqual([expect.stringContaining('伙伴招募')])
  })

  test('a link to one poster asks for its password at once', async () => {
    const { type, see, sentTo } = await open('content?id=105&detail_id=2')
    await type('请输入下载密码', '000000{Enter}')
    await see('下载密码错误或已失效')
    expect(sentTo('sdxy/passwdCheck')).toEqual([{ id: '2', passwd: '000000' }])
  })
})

describe('the players', () => {
  const findVideo = () => vi.waitFor(() => document.querySelector('video') ?? expect.fail('No video'))

  test('three films play in a row, and nothing after the third', async () => {
    await open('schoolVideo?id=1')
    const video = await findVideo()
    for (const name of ['convenience-store', 'package', 'money-bag']) {
      await vi.waitFor(() =>
        expect([video.getAttribute('src'), video.paused]).toEqual([expect.stringContaining(name), false]),
      )
      video.pause()
      video.dispatchEvent(new Event('ended'))
    }
    await settle()
    expect([video.getAttribute('src'), video.paused]).toEqual([expect.stringContaining('money-bag'), true])
  })

  test('a film that the browser will not start gets a play button', async () => {
    const play = vi.spyOn(HTMLMediaElement.prototype, 'play').mockRejectedValue(new DOMException('', 'NotAllowedError'))
    onTestFinished(() => play.mockRestore())
    const { press } = await open('contentVideo?id=106')
    await vi.waitFor(() => expect(play).toHaveBeenCalledTimes(2))
    play.mockRestore()
    await press('播放')
    expect((await findVideo()).paused).toBe(false)
  })

  test.each([
    ['contentVideo?id=106', '清晨的产地', true],
    ['schoolVideo?id=1', '开店入门三讲', false],
  ])('%s goes straight to WeChat', async (page, title, canSave) => {
    const { press, tap, see, gone, lastAsked } = await open(page)
    await findVideo()
    await press('more')
    await see('取消')
    await (canSave ? see : gone)('保存视频')
    await tap('发送给朋友')
    expect(await lastAsked('wechatShare')).toMatchObject({ title, path: `/pagesTemplate/template/school/${page}` })
    expect(localStorage.getItem('shareData')).toBeNull()
  })
})
