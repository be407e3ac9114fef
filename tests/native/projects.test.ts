import { execFile } from 'node:child_process'
import { readFileSync } from 'node:fs'
import { promisify } from 'node:util'
import plist from 'plist'
import { PNG } from 'pngjs'
import { loadEnv } from 'vite'
import { expect, test } from 'vitest'
import config from '../../capacitor.config'
import { partnerApps } from '../../src/areas/mall/categories/partnerApps'
import { reasons } from '../../src/common/device/permissionReasons'

const read = (file: string) => readFileSync(file, 'utf8')
const manifest = read('android/app/src/main/AndroidManifest.xml')
const named = (tag: string) =>
  [...manifest.matchAll(new RegExp(`<${tag} android:name="(.*?)"`, 'g'))].map(([, name]) => name)

test('the Android project asks for the permissions that the app gives reasons for', () => {
  const silent = ['android.permission.INTERNET', 'android.permission.MODIFY_AUDIO_SETTINGS']
  expect(named('uses-permission').toSorted()).toEqual([...silent, ...Object.keys(reasons)].toSorted())
})

test('the iOS project gives the app’s own reason for each permission', () => {
  const reasonFor = (name: keyof typeof reasons) => reasons[name][1]
  expect(plist.parse(read('ios/App/App/Info.plist'))).toMatchObject({
    NSCameraUsageDescription: reasonFor('android.permission.CAMERA'),
    NSMicrophoneUsageDescription: reasonFor('android.permission.RECORD_AUDIO'),
    NSPhotoLibraryUsageDescription: reasonFor('android.permission.READ_EXTERNAL_STORAGE'),
    NSPhotoLibraryAddUsageDescription: reasonFor('android.permission.WRITE_EXTERNAL_STORAGE'),
    NSLocationWhenInUseUsageDescription: reasonFor('android.permission.ACCESS_FINE_LOCATION'),
    NSLocationAlwaysAndWhenInUseUsageDescription: reasonFor('android.permission.ACCESS_FINE_LOCATION'),
    NSContactsUsageDescription: reasonFor('android.permission.READ_CONTACTS'),
  })
})

test('the Android project sees the partners’ apps', () => {
  expect(named('package')).toEqual(expect.arrayContaining(partnerApps.map(({ packageName }) => packageName)))
})

test('the Android project compiles WeChat’s activities with the plugin’s own library', () => {
  const [library] = /"com\.tencent\.mm\.opensdk:.*"/.exec(
    read('node_modules/@capgo/capacitor-wechat/android/build.gradle'),
  )!
  expect(read('android/app/build.gradle')).toContain(`implementation ${library}`)
})

test('the iOS project has every plugin: Capacitor leaves out one that is no Swift package', () => {
  const packages = read('ios/App/CapApp-SPM/Package.swift')
  for (const plugin of config.android.includePlugins) expect(packages).toContain(`/node_modules/${plugin}"`)
})

test('Capacitor still has what the native classes build on', () => {
  const java = (name: string) =>
    read(`node_modules/@capacitor/android/capacitor/src/main/java/com/getcapacitor/${name}.java`)
  expect(java('Bridge')).toContain('public void setWebViewClient(BridgeWebViewClient client)')
  expect(java('BridgeActivity')).toContain('protected void load()')
  expect(java('BridgeWebViewClient')).toContain(
    'public WebResourceResponse shouldInterceptRequest(WebView view, WebResourceRequest request)',
  )
  // The filter takes the place of this handler by its name.
  expect(read('node_modules/@capacitor/ios/Capacitor/Capacitor/WebViewDelegationHandler.swift')).toContain(
    'handlerName = "bridge"',
  )
})

test('the iOS icon has no alpha channel, which the App Store would refuse', () => {
  const icon = readFileSync('ios/App/App/Assets.xcassets/AppIcon.appiconset/AppIcon-512@2x.png')
  expect(PNG.sync.read(icon)).toMatchObject({ width: 1024, alpha: false })
})

const realHost = Object.fromEntries(
  Object.entries(loadEnv('production', '.')).map(([name, value]) => [
    name,
    value.replace(/^\//, 'https://example.com/'),
  ]),
)

test.each([
  ['android', { VITE_FILES: '/files' }, /sandbox.*:\s+VITE_FILES\s+$/],
  ['android', { VITE_FILES: 'http://example.com/files' }, /encryption.*:\s+VITE_FILES\s+$/],
  [
    'android',
    { APP_ID: 'cn.example.other' },
    /differs.*:\s+\S+build\.gradle: .* should be cn\.example\.other\s+\S+java: .* should be cn\.example\.other\s+$/,
  ],
  ['ios', { VITE_WECHAT_APP: 'wxother' }, /differs.*:\s+\S+Info\.plist: .* should be wxother\s+$/],
])('%s isn’t built with %j', async (platform, settings, reason) => {
  const made = promisify(execFile)('npm', ['run', 'native', platform], {
    env: { ...process.env, ...realHost, ...settings },
  })
  await expect(made).rejects.toMatchObject({ stderr: expect.stringMatching(reason) })
})
