import type {} from '../device'
import { toast } from '../dialogs'
import { openDarkOverlay } from '../overlay'
import {
  appImplementations,
  installed,
  phone,
  type Answer,
  type Asks,
  type Implementations,
  type Send,
} from '../native'

/** An iPhone takes several recipients only as `addresses`; some Android composers part them only at semicolons. */
function smsLink(numbers: string[], text: string) {
  const recipients = numbers.map(encodeURIComponent)
  const body = `body=${encodeURIComponent(text)}`
  return phone.platform === 'ios'
    ? `sms:/open?addresses=${recipients.join(',')}&${body}`
    : `sms:${recipients.join(';')}?${body}`
}

/** The app's own implementations, for browsers and web views. Heavy ones are imported on first use. */
const implementations: Implementations = {
  permissionState: async ({ name }) => (await import('./permissions')).permissionState(name),
  permission: async ({ name }) => (await import('./permissions')).permission(name),

  choose: async how => (await import('./choose')).choose(how),
  preview: async ({ images, at, menu, menus = images.map(() => menu ?? null) }) =>
    (await import('./preview')).preview(images, at, menus),
  saveToAlbum: async ({ path }) => (await import('./save')).save(path),
  scan: async () => openDarkOverlay<string>((await import('./Scanner.vue')).default),

  sound: ({ src }) =>
    new Promise((done, fail) => {
      const audio = new Audio(src)
      audio.onended = () => done()
      audio.play().catch(fail)
    }),
  startPlayback: async ({ src }) => (await import('./audio')).startPlayback(src),
  stopPlayback: async () => (await import('./audio')).stopPlayback(),
  startRecording: async () => (await import('./audio')).startRecording(),
  stopRecording: async () => (await import('./audio')).stopRecording(),
  openDocument: async ({ url, name }) => (await import('./document')).openDocument(url, name),
  keepFile: async ({ file, folder }) => (await import('./files')).keepFile(file, folder),
  openKeptFile: async ({ path }) => (await import('./files')).openKeptFile(path),
  removeKeptFile: async ({ path }) => (await import('./files')).removeKeptFile(path),
  removeFiles: async () => (await import('./files')).removeFiles(),
  systemShare: async content => (await import('./share')).share(content),
  speak: async ({ text }) => (await import('./speak')).speak(text),
  copy: async ({ text }) => (await import('@capacitor/clipboard')).Clipboard.write({ string: text }),

  captureScreen: async () => (await import('./screen')).captureScreen(),
  keepScreenOn: async ({ on }) => (await import('./screen')).keepScreenOn(on),

  position: async () => (await import('./location')).position(),
  showPlace: async place => (await import('./location')).showPlace(place),
  call: ({ number }) => location.assign(`tel:${encodeURIComponent(number)}`),
  sms: ({ numbers, text }) => location.assign(smsLink(numbers, text)),
  lacksContacts: () => !installed,
  async launchApp({ packageName }) {
    if (!installed || phone.platform !== 'android') return false
    const { AppLauncher } = await import('@capacitor/app-launcher')
    return (await AppLauncher.openUrl({ url: packageName })).completed
  },

  notify: async notice => (await import('./notices')).notify(notice),
  removeNotices: async () => (await import('./notices')).removeNotices(),
  pushId: async () => (await import('./notices')).pushId(),

  floatVideo: () => {},
  lacksOverlayPermission: () => false,

  restart: () => location.replace(location.pathname + location.search),
}

/** What only the installed app can do. */
const pluginImplementations: Implementations = {
  async pay({ provider, order }) {
    if (provider === 'wxpay') return (await import('./wechat')).pay(order)
    toast('当前版本暂不支持支付宝，请选择其他支付方式')
    return 'failed'
  },
  wechatLogin: async () => (await import('./wechat')).logIn(),
  wechatShare: async content => (await import('./wechat')).share(content),
  openMiniProgram: async program => (await import('./wechat')).openMiniProgram(program),
  contact: async () => (await import('./contacts')).pickContact(),
  addContact: async ({ name, mobile }) => (await import('./contacts')).addContact(name, mobile),
  quit: async () => (await import('@capacitor/app')).App.exitApp(),
  async install({ url }) {
    const { AppLauncher } = await import('@capacitor/app-launcher')
    if (!(await AppLauncher.openUrl({ url })).completed) throw new Error(`No browser opens "${url}"`)
  },
  async openSettings() {
    const { AndroidSettings, IOSSettings, NativeSettings } = await import('capacitor-native-settings')
    await NativeSettings.open({ optionAndroid: AndroidSettings.ApplicationDetails, optionIOS: IOSSettings.App })
  },
}

/** What the user wanted to do, for the toast when nothing here can do it. */
const wishes: { [K in keyof Asks]?: string } = {
  pay: '完成支付',
  wechatLogin: '使用微信登录',
  wechatShare: '分享到微信',
  qqShare: '分享到QQ',
  openMiniProgram: '打开小程序',
  faceCheck: '完成人脸验证',
}

/** The toast for each request that fails here. Callers report other failures themselves. */
const failureToasts: { [K in keyof Asks]?: string } = {
  choosePlace: '地图没有加载出来，请重试',
  openSettings: '请在系统设置中开启权限',
  quit: '请直接关闭页面',
  copy: '复制失败，请重试',
}

export async function answer<K extends keyof Asks>(kind: K, fields: Send<Asks[K]>): Promise<Answer<Asks[K]>> {
  const implementation =
    implementations[kind] ?? appImplementations[kind] ?? (installed ? pluginImplementations[kind] : undefined)
  if (!implementation && wishes[kind]) toast(`${installed ? '当前版本暂不支持' : '请在手机客户端中'}${wishes[kind]}`)
  try {
    if (!implementation) throw new Error(`Nothing here can do "${kind}"`)
    return await implementation(fields)
  } catch (error) {
    if (failureToasts[kind]) toast(failureToasts[kind])
    throw error
  }
}
