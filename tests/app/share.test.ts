import user from '@testing-library/user-event'
import { createApp, h, type Component } from 'vue'
import { describe, expect, onTestFinished, test, vi } from 'vitest'
import { breakLines, type Item } from '@/common/share/canvas'
import { openApp, settle, shopper } from '../support/app'

/** Mounts a component on the home page and records its events in order. */
async function mountComponent(load: () => Promise<{ default: { emits?: unknown } & Component }>, props: object) {
  const phone = await openApp('', { as: shopper })
  await phone.see('商城')
  const emitted: unknown[][] = []
  const { default: piece } = await load()
  const hear = (piece.emits as string[]).map(name => [
    `on${name[0]!.toUpperCase()}${name.slice(1)}`,
    (...sent: unknown[]) => emitted.push([name, ...sent]),
  ])
  const app = createApp({ render: () => h(piece, { ref: 'piece', ...props, ...Object.fromEntries(hear) }) })
  const host = app.mount(document.body.appendChild(document.createElement('div')))
  onTestFinished(() => app.unmount())
  const { stack } = await import('@/kit/pages')
  return { ...phone, emitted, stack, piece: host.$refs.piece as any }
}
const sheet = () => import('@/components/share/ShareSheet.vue')
const popup = () => import('@/components/share/ShareImagePoster.vue')
const poster = () => import('@/components/share/ShareMoneyQrCode.vue')
const update = () => import('@/components/popups/AppUpdate.vue')

describe('the share sheet', () => {
  test.each([
    [{}, '澄岫好友 澄岫朋友圈 微信好友 举报 取消'],
    [{ noShowWx: true, shareImg: 'a' }, '澄岫好友 澄岫朋友圈 举报 取消'],
    [{ noShowCx: true, noShowDtq: true, showPoster: true }, '微信好友 生成海报 举报 取消'],
    [
      { showPyq: true, showPoster: true, showQrcode: true },
      '澄岫好友 澄岫朋友圈 微信好友 朋友圈 生成海报 生成二维码 举报 取消',
    ],
  ])('with %o it offers %s', async (props, texts) => {
    const { see } = await mountComponent(sheet, props)
    const section = (await see('分享到')).closest('section')!
    expect([...section.querySelectorAll('button')].map(button => button.textContent!.trim()).join(' ')).toBe(texts)
  })

  const picture = 'blob:http://phone/1?a=b&c#d%20'
  test.each([
    ['澄岫好友', { shareImg: picture, shareVideo: 'v' }, 'pages/chat/mail/shareList', { poster: picture }],
    ['澄岫好友', { shareVideo: picture }, 'pages/chat/mail/shareList', { video: picture }],
    ['澄岫朋友圈', { shareImg: picture }, 'pages/find/add-moment/add-moment', { posterUrl: picture }],
    ['澄岫朋友圈', { shareVideo: 'v' }, 'pages/find/add-moment/add-moment', { video: 'v', type: 'video' }],
    ['举报', { shareImg: picture }, 'pages/feedback/complaintCate', {}],
  ])('%s with %o closes the sheet and opens %s', async (text, props, route, query) => {
    const { tap, emitted, stack } = await mountComponent(sheet, props)
    await tap(text)
    await vi.waitFor(() => expect(stack.at(-1)).toMatchObject({ route, query }))
    expect(stack.at(-1)!.query).toEqual(query)
    expect(emitted).toEqual([['closePop', 'sharePopup']])
  })

  test('the sheet closes before it emits the actions that the page handles', async () => {
    const { tap, emitted } = await mountComponent(sheet, { showPyq: true, showPoster: true })
    for (const text of ['微信好友', '朋友圈', '生成海报', '取消']) await tap(text)
    const closed = ['closePop', 'sharePopup']
    expect(emitted).toEqual([closed, ['share', 'weixin'], closed, ['share', 'wxpyq'], closed, ['poster'], closed])
  })
})

describe('a finished picture', () => {
  test('is saved only when the phone allows it, and stays open', async () => {
    const { tap, see, emitted, asked, answers } = await mountComponent(popup, { path: 'blob:1' })
    const saved = () => asked.filter(({ kind }) => kind === 'saveToAlbum').map(({ fields }) => fields.path)
    Object.assign(answers, { permissionState: 'undetermined', permission: 'denied' })
    await tap('保存到相册')
    expect(saved()).toEqual([])
    answers.permission = 'granted'
    await tap('保存到相册')
    await see('已保存至相册')
    expect(saved()).toEqual(['blob:1'])
    expect(emitted).toEqual([])
  })

  test('goes to WeChat through the page, once the popup has closed', async () => {
    const { tap, emitted } = await mountComponent(popup, { path: 'blob:1' })
    await tap('朋友圈')
    expect(emitted).toEqual([
      ['close', 'shareImagePopup'],
      ['share', { type: 'wxpyq', url: 'blob:1' }],
    ])
  })
})

test('a phone that can’t reach WeChat or QQ answers that nothing was sent', async () => {
  const { answers } = await openApp()
  answers.wechatShare = answers.qqShare = () => Promise.reject(new Error('not installed'))
  const { sendWechatCard, sendWechatPicture, shareToQq } = await import('@/common/share/outside')
  const results = await Promise.all([
    sendWechatCard({ title: '土蜂蜜', image: 'a.png', path: '/pages/tabBar/index' }),
    sendWechatPicture({ type: 'wxpyq', url: 'blob:1' }),
    shareToQq({ image: 'blob:1' }),
  ])
  expect(results).toEqual([false, false, false])
})

describe('the poster', () => {
  const user = { avatar: '', nickname: '山有木兮', mobile: '13800000001', share_url: 'https://a.b/1' }

  test('is drawn one at a time; a failure shows a toast and can be retried', async () => {
    const draw = vi.fn()
    vi.doMock('@/common/share/canvas', () => ({ drawOn: draw }))
    onTestFinished(() => void vi.doUnmock('@/common/share/canvas'))
    const { see, gone, tap, emitted, piece } = await mountComponent(poster, {})
    draw.mockRejectedValueOnce(new Error('no room'))
    await Promise.all([piece.shareFc({ user }), piece.shareFc({ user })])
    expect(draw).toHaveBeenCalledTimes(1)
    await see(/no room/)
    await gone('加载中')
    expect(emitted).toEqual([])

    draw.mockResolvedValueOnce('blob:2')
    await piece.shareFc({ user })
    await tap('保存到相册')
    await see('已保存至相册，快去分享吧～')
    expect(emitted).toEqual([
      ['showQr', true],
      ['posterPath', 'blob:2'],
      ['showQr', false],
    ])
  })

  test('is not drawn without the background that its texts are placed for', async () => {
    const { see, gone, emitted, piece } = await mountComponent(poster, {})
    const decode = vi.spyOn(HTMLImageElement.prototype, 'decode').mockRejectedValue(new Error('404'))
    onTestFinished(() => decode.mockRestore())
    await piece.shareFc({ user })
    await see('背景图片加载失败')
    await gone('保存到相册')
    expect(emitted).toEqual([])
  })

  test('shows the service code only for members', async () => {
    vi.doMock('@/common/share/canvas', () => ({ drawOn: async (_: string, items: () => unknown) => items() }))
    onTestFinished(() => void vi.doUnmock('@/common/share/canvas'))
    vi.resetModules()
    const { drawPoster } = await import('@/common/share/posters')
    const texts = async (more: object) => {
      const items: unknown = await drawPoster('user', { user: { ...user, ...more } })
      return (items as Item[]).flatMap(item => (item.kind === 'text' ? [item.text] : []))
    }
    expect(await texts({ user_vip: null })).toEqual(['请打开微信扫一扫', '山有木兮', '手机号：13800000001'])
    expect(await texts({ user_vip: { invitation_code: '88' } })).toContain('服务码：88')
  })

  test.each([
    ['山野冬蜜原浆', 1, ['山野冬蜜…']],
    ['山野土蜂蜜 500g', 2, ['山野土蜂蜜', '500g']],
    ['山野土蜂蜜500g瓶装', 2, ['山野土蜂蜜', '500g…']],
    ['abcdefgh', 2, ['abcde', 'fgh']],
    ['', 1, ['']],
  ])('"%s" on %i lines of five letters', (text, count, lines) => {
    expect(breakLines(text, count, line => [...line].length <= 5)).toEqual(lines)
  })
})

describe('an app update', () => {
  const updata = { newversion: '2.3.0', content: ['更快'], package_file: 'https://a.b/c.apk', enforce: false }

  test('shows its progress, can’t be dismissed meanwhile, and restarts the app', async () => {
    const { tap, see, emitted, asked, answers } = await mountComponent(update, { updata })
    let end = (_done: boolean) => {}
    answers.install = ({ onProgress }: { onProgress: (part: number) => void }) => {
      onProgress(0.42)
      return new Promise(done => (end = done))
    }
    await tap('立即更新')
    await see('更新中42%')
    await user.click(await see('稍后更新'))
    expect(emitted).toEqual([])
    end(false)
    await see('更新失败')
    await tap('重试')
    end(true)
    await vi.waitFor(() => expect(asked.at(-1)!.kind).toBe('restart'))
  })

  test('that the browser downloads is offered until it is installed', async () => {
    const { tap, see, emitted, answers, asked } = await mountComponent(update, { updata: { ...updata, enforce: true } })
    answers.install = undefined
    await tap('立即更新')
    await settle()
    expect(await see('立即更新')).toHaveProperty('disabled', false)
    expect(emitted).toEqual([])
    expect(asked.map(({ kind }) => kind)).not.toContain('restart')
  })

  test('is downloaded only over https', async () => {
    const { tap, see, asked } = await mountComponent(update, {
      updata: { ...updata, package_file: 'http://a.b/c.apk' },
    })
    await tap('立即更新')
    await see('更新失败')
    expect(asked.some(({ kind }) => kind === 'install')).toBe(false)
  })

  test.each([
    [0, [['hide']], false],
    [1, [], true],
  ])('"later" with enforce %i', async (enforce, events, quits) => {
    const { tap, emitted, asked } = await mountComponent(update, { updata: { ...updata, enforce } })
    await tap('稍后更新')
    expect(emitted).toEqual(events)
    expect(asked.some(({ kind }) => kind === 'quit')).toBe(quits)
  })
})
