import { expect, test } from 'vitest'
import type { Asks, Send } from '../../src/kit/native.ts'
import { openInstalled } from './installed.ts'

const file = { path: 'data:text/plain,abc', name: '收入.txt', size: 3, type: 'text/plain' }
const stored = 'file:///data/user/0/app/files/kept/1/1.txt'
const order = { partnerid: '19', prepayid: 'wx01', noncestr: 'n', timestamp: 17, package: 'Sign=WXPay', sign: 's' }

const answers = {
  'SplashScreen.hide': null,
  'Network.getStatus': { connected: true, connectionType: 'wifi' },
  'KeepAwake.keepAwake': null,
  'KeepAwake.allowSleep': null,
  'SystemBars.setStyle': null,
  'Camera.checkPermissions': { camera: 'prompt', photos: 'granted' },
  // The user allows only a rough position.
  'Geolocation.checkPermissions': { location: 'prompt', coarseLocation: 'prompt' },
  'Geolocation.requestPermissions': { location: 'prompt-with-rationale', coarseLocation: 'granted' },
  'Contacts.pickContact': { contact: { name: { display: '外婆' }, phones: [{ number: '139' }] } },
  'Contacts.createContact': { contactId: '7' },
  'VoiceRecorder.startRecording': { value: true },
  'VoiceRecorder.stopRecording': { value: { recordDataBase64: 'YWJj', msDuration: 1200, mimeType: 'audio/aac' } },
  'Media.getAlbumsPath': { path: '/media' },
  'Media.getAlbums': { albums: [{ name: '澄岫视界', identifier: '/media/澄岫视界' }] },
  'Media.savePhoto': { filePath: '/media/澄岫视界/1.txt' },
  'Filesystem.writeFile': { uri: stored },
  'Filesystem.deleteFile': null,
  'Filesystem.rmdir': { refusal: { message: 'It does not exist', code: 'OS-PLUG-FILE-0008' } },
  'FileViewer.openDocumentFromLocalPath': null,
  'FileViewer.openDocumentFromUrl': { refusal: { message: 'No app', code: 'OS-PLUG-FLVW-0010' } },
  'Share.share': { refusal: { message: 'Share canceled' } },
  'Clipboard.write': null,
  'AppLauncher.openUrl': { completed: true },
  'NativeSettings.open': { status: true },
  'LocalNotifications.requestPermissions': { display: 'granted' },
  'LocalNotifications.schedule': { notifications: [{ id: 1 }] },
  'LocalNotifications.removeAllDeliveredNotifications': null,
  'PushNotifications.removeAllDeliveredNotifications': null,
  'CapacitorWechat.isInstalled': { installed: true },
  'CapacitorWechat.auth': { refusal: { message: 'User cancelled', code: '-2' } },
  'CapacitorWechat.share': null,
  'CapacitorWechat.sendPaymentRequest': null,
  'CapacitorWechat.openMiniProgram': {},
  'App.exitApp': null,
}

const asks: { [K in keyof Asks]: [K, Send<Asks[K]>, unknown?] }[keyof Asks][] = [
  ['permission', { name: 'android.permission.READ_EXTERNAL_STORAGE' }, 'granted'],
  ['permission', { name: 'android.permission.ACCESS_FINE_LOCATION' }, 'granted'],
  ['contact', {}, { name: '外婆', phones: ['139'] }],
  ['addContact', { name: '外婆', mobile: '139' }, '7'],
  ['startRecording', {}],
  ['stopRecording', {}, expect.objectContaining({ size: 3, type: 'audio/aac' })],
  ['saveToAlbum', { path: file.path }],
  ['keepFile', { file, folder: '1' }, stored],
  ['openKeptFile', { path: stored }, 'opened'],
  ['removeKeptFile', { path: stored }],
  ['removeFiles', {}],
  ['openDocument', { url: 'https://example.com/a.pdf' }, 'unsupported'],
  ['systemShare', { text: '茶', file }, false],
  ['copy', { text: '茶' }],
  ['launchApp', { packageName: 'com.example.tea' }, true],
  ['openSettings', {}],
  ['keepScreenOn', { on: true }],
  ['notify', { title: '收款', content: '1元', payload: {} }],
  ['removeNotices', {}],
  ['wechatLogin', {}],
  ['wechatShare', { kind: 'link', to: 'weixin', url: 'https://example.com/' }, true],
  ['pay', { provider: 'wxpay', order: JSON.stringify(order) }, 'paid'],
  ['openMiniProgram', { id: 'gh_1' }],
  ['quit', {}],
]

test('the plugins answer what the app asks', async () => {
  const { ask } = await openInstalled(answers)
  for (const [kind, fields, reply] of asks) expect([kind, await ask(kind, fields)]).toEqual([kind, reply])
})

test('while the phone’s location is switched off, the user isn’t taken for one who refuses it', async () => {
  const refusal = { message: 'Location services are not enabled.', code: 'OS-PLUG-GLOC-0007' }
  const off = { 'Geolocation.checkPermissions': { refusal }, 'Geolocation.requestPermissions': { refusal } }
  const { ask } = await openInstalled({ ...answers, ...off })
  const name = 'android.permission.ACCESS_FINE_LOCATION'
  expect([await ask('permissionState', { name }), await ask('permission', { name })]).toEqual([
    'undetermined',
    'granted',
  ])
})

test('a tapped push opens its notice; the back key leads back, and then out of the app', async () => {
  const { page } = await openInstalled(answers)
  const route = () => page.evaluate(() => location.hash.split('?')[0])
  const back = () => page.evaluate(() => window.native.emit('backButton', {}))
  const home = await route()
  await page.evaluate(() =>
    window.native.emit('pushNotificationActionPerformed', {
      notification: { data: { content: '{"params":{"id":1}}' } },
    }),
  )
  await expect.poll(route).toBe('#/pages/chat/message/messageDetail')
  await back()
  await expect.poll(route).toBe(home)
  await back()
  await expect.poll(() => page.evaluate(() => window.native.calls.at(-1))).toBe('App.exitApp')
})
