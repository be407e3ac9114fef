import { execFile } from 'node:child_process'
import { existsSync, readFileSync, rmSync } from 'node:fs'
import { promisify } from 'node:util'
import plist from 'plist'
import { PNG } from 'pngjs'
import { loadEnv } from 'vite'
import { beforeAll, expect, test } from 'vitest'

const root = '.cache/native/projects'
const read = (file: string) => readFileSync(`${root}/${file}`, 'utf8')

const realHost = Object.fromEntries(
  Object.entries(loadEnv('production', '.')).map(([name, value]) => [
    name,
    value.replace(/^\//, 'https://example.com/'),
  ]),
)
function make(platforms: string[], settings: Record<string, string> = {}) {
  // The build must not take itself for a test run.
  const { VITEST: _, ...inherited } = process.env
  const env = { ...inherited, NODE_ENV: 'production', ...realHost, APP_PROJECTS: root, APP_ID: 'cn.example.shop' }
  return promisify(execFile)('npm', ['run', 'native', ...platforms], { env: { ...env, ...settings } })
}

beforeAll(async () => {
  rmSync(root, { recursive: true, force: true })
  await make(['android', 'ios'])
})

test('the Android project has the app’s name, version, orientation and permissions', () => {
  expect(read('android/app/src/main/res/values/strings.xml')).toContain('"app_name">澄岫视界<')
  expect(read('android/app/build.gradle')).toMatch(/"cn\.example\.shop"[^]*versionCode 420\s+versionName "2\.2\.60"/)
  const manifest = read('android/app/src/main/AndroidManifest.xml')
  expect(manifest).toContain('android:screenOrientation="portrait"')
  for (const name of ['CAMERA', 'RECORD_AUDIO', 'ACCESS_FINE_LOCATION', 'READ_CONTACTS', 'WRITE_CONTACTS'])
    expect(manifest).toContain(`<uses-permission android:name="android.permission.${name}" />`)
  expect(existsSync(`${root}/android/app/src/main/java/cn/example/shop/wxapi/WXPayEntryActivity.java`)).toBe(true)
  const plugins = read('android/app/src/main/assets/capacitor.plugins.json')
  expect(plugins).toContain('capacitor-wechat')
  expect(plugins.includes('push-notifications')).toBe(existsSync('native/google-services.json'))
  expect(read('android/app/src/main/assets/public/index.html')).toContain('data-whole-sheet')
})

test('the Android project can compile WeChat’s activities and sees the apps that it opens', () => {
  expect(read('android/app/build.gradle')).toMatch(/implementation "com\.tencent\.mm\.opensdk:[\w-]+:[\d.]+"/)
  const [queries] = /<queries>[^]*<\/queries>/.exec(read('android/app/src/main/AndroidManifest.xml'))!
  for (const name of ['com.tencent.mm', 'com.taobao.taobao']) expect(queries).toContain(`"${name}"`)
})

test('on Android the phone’s files open as no document, and new windows not in the app', () => {
  const activity = read('android/app/src/main/java/cn/example/shop/MainActivity.java')
  expect(activity).toMatch(/^package cn\.example\.shop;[^]*CAPACITOR_FILE_START[^]*CAPACITOR_CONTENT_START/)
  expect(activity).toMatch(/403, "Forbidden"[^]*boolean onCreateWindow\(/)
  const source = (name: string) =>
    readFileSync(`node_modules/@capacitor/android/capacitor/src/main/java/com/getcapacitor/${name}.java`, 'utf8')
  // What the activity builds on.
  expect(source('Bridge')).toContain('public void setWebViewClient(BridgeWebViewClient client)')
  expect(source('BridgeActivity')).toContain('protected void load()')
  expect(source('BridgeWebViewClient')).toContain(
    'public WebResourceResponse shouldInterceptRequest(WebView view, WebResourceRequest request)',
  )
})

test('the login stays behind when Android copies an app to a new phone', () => {
  const manifest = read('android/app/src/main/AndroidManifest.xml')
  expect(manifest).toMatch(/allowBackup="false"\s+android:dataExtractionRules="@xml\/data_extraction_rules"/)
  // The web view's storage is under the first.
  expect(read('android/app/src/main/res/xml/data_extraction_rules.xml')).toMatch(
    /<device-transfer><exclude domain="root" \/><exclude domain="file" \/>/,
  )
})

test('on iOS a framed page is kept from the plugins and from the phone’s files', () => {
  const scene = read('ios/App/App/SceneDelegate.swift')
  expect(scene).toMatch(/isMainFrame[^]*fileStartIdentifier[^]*rootViewController = AppViewController\(\)/)
  // The filter takes the place of Capacitor's handler by its name.
  const handler = readFileSync('node_modules/@capacitor/ios/Capacitor/Capacitor/WebViewDelegationHandler.swift', 'utf8')
  expect(handler).toContain('handlerName = "bridge"')
})

test('the iOS project has the app’s name, version, orientation and the reason for each permission', () => {
  expect(read('ios/App/App.xcodeproj/project.pbxproj')).toMatch(
    /PROJECT_VERSION = 420;[^]*MARKETING_VERSION = 2\.2\.60;/,
  )
  expect(plist.parse(read('ios/App/App/Info.plist'))).toMatchObject({
    CFBundleDisplayName: '澄岫视界',
    UISupportedInterfaceOrientations: ['UIInterfaceOrientationPortrait'],
    UIUserInterfaceStyle: 'Light',
    CFBundleURLTypes: [{ CFBundleURLSchemes: [realHost.VITE_WECHAT_APP] }, { CFBundleURLName: 'alipay' }],
    NSCameraUsageDescription: expect.stringContaining('相机权限'),
    NSMicrophoneUsageDescription: expect.stringContaining('麦克风权限'),
    NSPhotoLibraryAddUsageDescription: expect.stringContaining('保存照片'),
    NSLocationWhenInUseUsageDescription: expect.stringContaining('位置权限'),
    NSContactsUsageDescription: expect.stringContaining('通讯录权限'),
  })
})

test('the iOS icon has no alpha channel', () => {
  const icon = readFileSync(`${root}/ios/App/App/Assets.xcassets/AppIcon.appiconset/AppIcon-512@2x.png`)
  expect(PNG.sync.read(icon)).toMatchObject({ width: 1024, alpha: false })
})

test('a second run adds nothing twice', async () => {
  const edited = [
    'android/app/src/main/AndroidManifest.xml',
    'android/app/src/main/res/values/styles.xml',
    'android/app/build.gradle',
    'ios/App/Podfile',
    'ios/App/App/AppDelegate.swift',
    'ios/App/App/SceneDelegate.swift',
  ]
  const before = edited.map(read)
  await make(['android', 'ios'])
  expect(edited.map(read)).toEqual(before)
})

test.each(['/files', 'http://example.com/files'])('an app that could not reach %s is not made', async address => {
  await expect(make(['android'], { VITE_FILES: address })).rejects.toThrow(/\.env\.local:\s+VITE_FILES/)
})
