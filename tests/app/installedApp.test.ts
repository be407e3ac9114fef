import { App } from '@capacitor/app'
import { AppLauncher } from '@capacitor/app-launcher'
import { FileViewer } from '@capacitor/file-viewer'
import { Network } from '@capacitor/network'
import { SplashScreen } from '@capacitor/splash-screen'
import { CapacitorWechat, type WechatShareOptions } from '@capgo/capacitor-wechat'
import { afterEach, expect, test, vi } from 'vitest'
import type { WechatShare } from '@/kit/device'
import { toast } from '@/kit/dialogs'
import { phone } from '@/kit/native'
import { answer } from '@/kit/shell'
import { startInstalledApp } from '@/kit/shell/installedApp'

vi.mock('@/kit/native', () => ({
  installed: true,
  appImplementations: {},
  phone: { platform: 'android', ask: vi.fn(async () => {}) },
}))
vi.mock('@/kit/dialogs', () => ({ toast: vi.fn() }))
vi.mock('@capacitor/app', () => ({ App: { addListener: vi.fn() } }))
vi.mock('@capacitor/app-launcher', () => ({ AppLauncher: { openUrl: vi.fn() } }))
vi.mock('@capacitor/file-viewer', () => ({ FileViewer: { openDocumentFromUrl: vi.fn() } }))
vi.mock('@capacitor/network', () => ({ Network: { getStatus: vi.fn(), addListener: vi.fn() } }))
vi.mock('@capacitor/splash-screen', () => ({ SplashScreen: { hide: vi.fn() } }))
vi.mock('@capgo/capacitor-wechat', () => ({
  CapacitorWechat: {
    isInstalled: vi.fn(async () => ({ installed: true })),
    auth: vi.fn(async ({ state }: { state?: string }) => ({ code: 'granted', state })),
    share: vi.fn(),
    sendPaymentRequest: vi.fn(),
    openMiniProgram: vi.fn(),
  },
}))
const wechat = vi.mocked(CapacitorWechat)

afterEach(() => {
  vi.unstubAllGlobals()
  vi.useRealTimers()
  vi.clearAllMocks()
})

const order = { partnerid: '19', prepayid: 'wx01', noncestr: 'n', timestamp: 17, package: 'Sign=WXPay', sign: 's' }
const pay = (fields: object = order) => answer('pay', { provider: 'wxpay', order: JSON.stringify(fields) })
const onAndroid = (message: string, code: string) => Object.assign(new Error(message), { code })

test('WeChat Pay gets the host’s order; one that lacks a field is not sent', async () => {
  await expect(pay({ ...order, sign: undefined })).rejects.toThrow('sign')
  expect(await pay()).toBe('paid')
  expect(wechat.sendPaymentRequest).toHaveBeenCalledExactlyOnceWith({
    partnerId: '19',
    prepayId: 'wx01',
    nonceStr: 'n',
    timeStamp: '17',
    package: 'Sign=WXPay',
    sign: 's',
  })
})

test('an order for a mini program is not sent to WeChat, and the user is told where to pay it', async () => {
  const fields = { timeStamp: '17', nonceStr: 'n', package: 'prepay_id=wx01', signType: 'MD5', paySign: 's' }
  await expect(pay(fields)).rejects.toThrow('mini program')
  expect(wechat.sendPaymentRequest).not.toHaveBeenCalled()
  expect(toast).toHaveBeenCalledExactlyOnceWith('当前版本暂不支持此项支付，请在微信小程序中完成')
})

test.each([
  ['Android', onAndroid('User cancelled', '-2')],
  ['iOS', new Error('User cancelled the WeChat operation.')],
])('giving up on %s is not a failure', async (_, error) => {
  for (const call of [wechat.sendPaymentRequest, wechat.auth, wechat.share]) call.mockRejectedValueOnce(error)
  expect(await pay()).toBe('cancelled')
  expect(await answer('wechatLogin', {})).toBeUndefined()
  expect(await answer('wechatShare', { kind: 'link', to: 'weixin' })).toBe(false)
})

test('a WeChat login takes only the answer to itself', async () => {
  expect(await answer('wechatLogin', {})).toEqual({ code: 'granted' })
  const { state } = wechat.auth.mock.lastCall![0]
  for (const other of [state, '', undefined]) {
    wechat.auth.mockResolvedValueOnce({ code: 'forged', state: other })
    await expect(answer('wechatLogin', {})).rejects.toThrow('no login of ours')
  }
})

test('a payment that WeChat refuses, or that nothing on the phone can take, is never "paid"', async () => {
  wechat.sendPaymentRequest.mockRejectedValueOnce(onAndroid('WeChat error (-1)', '-1'))
  await expect(pay()).rejects.toThrow('-1')
  wechat.isInstalled.mockResolvedValueOnce({ installed: false })
  await expect(pay()).rejects.toThrow('not installed')
  expect(await answer('pay', { provider: 'alipay', order: 'app_id=1' })).toBe('failed')
  expect(vi.mocked(toast).mock.calls.flat()).toEqual(['请先安装微信', '当前版本暂不支持支付宝，请选择其他支付方式'])
})

test('a return from WeChat without an answer ends a login, but never calls a payment cancelled', async () => {
  for (const call of [wechat.auth, wechat.sendPaymentRequest]) call.mockReturnValueOnce(new Promise<never>(() => {}))
  const [loginEnded, paymentEnded] = [vi.fn(), vi.fn()]
  void answer('wechatLogin', {}).then(loginEnded)
  await vi.waitFor(() => expect(wechat.auth).toHaveBeenCalled())
  void pay().then(paymentEnded)
  await vi.waitFor(() => expect(wechat.sendPaymentRequest).toHaveBeenCalled())

  vi.useFakeTimers()
  await vi.advanceTimersByTimeAsync(60_000)
  expect(loginEnded).not.toHaveBeenCalled()
  document.dispatchEvent(new Event('visibilitychange'))
  await vi.advanceTimersByTimeAsync(3000)
  expect(loginEnded).toHaveBeenCalledExactlyOnceWith(undefined)
  expect(paymentEnded).not.toHaveBeenCalled()
})

const image = 'https://cdn.example.com/tea.png'
const url = 'https://example.com/'
test.each<[WechatShare, WechatShareOptions]>([
  [
    { kind: 'image', to: 'wxpyq', image: 'blob:poster' },
    { type: 'image', scene: 1, imageUrl: 'data:image/png;base64,YWJj' },
  ],
  [
    { kind: 'image', to: 'weixin', image: `${location.origin}/_capacitor_file_/cache/shared/1.png` },
    { type: 'image', scene: 0, imageUrl: 'data:image/png;base64,YWJj' },
  ],
  [
    { kind: 'link', to: 'weixin', title: '茶', summary: '新茶', image, url },
    { type: 'link', scene: 0, title: '茶', description: '新茶', thumbUrl: image, link: url },
  ],
  [
    { kind: 'card', to: 'weixin', image, url, program: 'gh_1', path: '/pages/tea', preview: true },
    {
      type: 'miniprogram',
      scene: 0,
      imageUrl: image,
      miniProgramUsername: 'gh_1',
      miniProgramPath: '/pages/tea',
      miniProgramType: 2,
      miniProgramWebPageUrl: url,
    },
  ],
])('WeChat gets a shared $kind in its own fields', async (share, options) => {
  vi.stubGlobal('fetch', async () => ({ blob: async () => new Blob(['abc'], { type: 'image/png' }) }))
  expect(await answer('wechatShare', share)).toBe(true)
  expect(wechat.share).toHaveBeenCalledExactlyOnceWith(options)
})

test('a package opens in the browser, and a phone without one reports it', async () => {
  const ask = () => answer('install', { url: 'https://a.b/c.apk', onProgress: () => {} })
  vi.mocked(AppLauncher.openUrl).mockResolvedValueOnce({ completed: true }).mockResolvedValueOnce({ completed: false })
  expect(await ask()).toBeUndefined()
  await expect(ask()).rejects.toThrow('browser')
  expect(AppLauncher.openUrl).toHaveBeenCalledWith({ url: 'https://a.b/c.apk' })
})

test.each([
  ['a failed download', 'OS-PLUG-FLVW-0012', 'unavailable'],
  ['a file that nothing opens', 'OS-PLUG-FLVW-0008', 'unsupported'],
])('the document viewer tells %s', async (_, code, result) => {
  vi.mocked(FileViewer.openDocumentFromUrl).mockRejectedValueOnce({ code })
  expect(await answer('openDocument', { url: 'https://a.b/c.pdf' })).toBe(result)
})

test('the installed app ends its launch screen, lets the phone lock itself, takes the back key and follows the network', async () => {
  phone.networkType = () => 'unknown'
  vi.mocked(Network.getStatus).mockResolvedValue({ connected: true, connectionType: 'cellular' })
  await startInstalledApp()
  expect(SplashScreen.hide).toHaveBeenCalledOnce()
  expect(phone.ask).toHaveBeenCalledExactlyOnceWith('keepScreenOn', { on: false })

  const back = vi.spyOn(history, 'back').mockReturnValueOnce()
  vi.mocked(App.addListener).mock.lastCall![1]({ canGoBack: false })
  expect(back).toHaveBeenCalledOnce()

  expect(phone.networkType()).toBe('4g')
  vi.mocked(Network.addListener).mock.lastCall![1]({ connected: false, connectionType: 'none' })
  expect(phone.networkType()).toBe('none')
})
