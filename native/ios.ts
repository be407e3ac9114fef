import { writeFileSync } from 'node:fs'
import plist from 'plist'
import config from '../capacitor.config.ts'
import manifest from '../package.json' with { type: 'json' }
import { reasons } from '../src/common/device/permissionReasons.ts'
import { drawLogo } from './art.ts'
import { filesUnder, insertIn, read, replaceIn } from './files.ts'

const app = `${config.ios.path}/App/App`
/** The oldest system whose web view runs the build. */
const oldestSystem = '16.4'
const reasonFor = (name: keyof typeof reasons) => reasons[name][1]
const urlType = (name: string, scheme: string) => ({
  CFBundleTypeRole: 'Editor',
  CFBundleURLName: name,
  CFBundleURLSchemes: [scheme],
})

const info = {
  CFBundleDevelopmentRegion: 'zh_CN',
  CFBundleDisplayName: config.appName,
  UISupportedInterfaceOrientations: ['UIInterfaceOrientationPortrait'],
  UIUserInterfaceStyle: 'Light',
  UIStatusBarStyle: 'UIStatusBarStyleDarkContent',
  // The addresses by which WeChat and Alipay return to the app.
  CFBundleURLTypes: [urlType('weixin', config.plugins.CapacitorWechat.appId), urlType('alipay', config.appId)],
  LSApplicationQueriesSchemes: ['weixin', 'weixinULAPI', 'weixinURLParamsAPI', 'alipay', 'alipays', 'mqq'],
  NSCameraUsageDescription: reasonFor('android.permission.CAMERA'),
  NSMicrophoneUsageDescription: reasonFor('android.permission.RECORD_AUDIO'),
  NSPhotoLibraryUsageDescription: reasonFor('android.permission.READ_EXTERNAL_STORAGE'),
  NSPhotoLibraryAddUsageDescription: reasonFor('android.permission.WRITE_EXTERNAL_STORAGE'),
  NSLocationWhenInUseUsageDescription: reasonFor('android.permission.ACCESS_FINE_LOCATION'),
  // The location plugin's library demands this key too, although the app never asks for it.
  NSLocationAlwaysAndWhenInUseUsageDescription: reasonFor('android.permission.ACCESS_FINE_LOCATION'),
  NSContactsUsageDescription: reasonFor('android.permission.READ_CONTACTS'),
}

/** The plugins hear of push tokens and of WeChat's answers only if the app passes them on. */
function forwardSystemCalls() {
  insertIn(`${app}/AppDelegate.swift`, /\}\s*$/, 'push tokens', [
    '    func application(_ application: UIApplication, didRegisterForRemoteNotificationsWithDeviceToken token: Data) {',
    '        NotificationCenter.default.post(name: .capacitorDidRegisterForRemoteNotifications, object: token)',
    '    }',
    '    func application(_ application: UIApplication, didFailToRegisterForRemoteNotificationsWithError error: Error) {',
    '        NotificationCenter.default.post(name: .capacitorDidFailToRegisterForRemoteNotifications, object: error)',
    '    }',
  ])
  insertIn(`${app}/SceneDelegate.swift`, / *SceneDelegateProxy.*continue: userActivity/, 'universal links', [
    '        NotificationCenter.default.post(name: Notification.Name("capacitorContinueUserActivity"), object: ["userActivity": userActivity])',
  ])
}

/** The class goes into one of the template's files, since a new file would have to be entered in the Xcode project. */
function useOwnViewController() {
  const file = `${app}/SceneDelegate.swift`
  insertIn(file, /class SceneDelegate/, 'view controller', [read('native/AppViewController.swift')])
  replaceIn(file, /rootViewController = \w+\(\)/, 'rootViewController = AppViewController()')
}

function writePodfile() {
  const file = `${config.ios.path}/App/Podfile`
  replaceIn(file, /platform :ios, .*/, `platform :ios, '${oldestSystem}'`)
  // WeChat's library is a static one, and CocoaPods lets no dynamic framework depend on such a library.
  replaceIn(file, /use_frameworks!.*/, 'use_frameworks! :linkage => :static')
}

export function setUpIos() {
  const project = `${app}.xcodeproj/project.pbxproj`
  replaceIn(project, /MARKETING_VERSION = .*;/g, `MARKETING_VERSION = ${manifest.version};`)
  replaceIn(project, /CURRENT_PROJECT_VERSION = .*;/g, `CURRENT_PROJECT_VERSION = ${manifest.versionCode};`)
  replaceIn(project, /IPHONEOS_DEPLOYMENT_TARGET = .*;/g, `IPHONEOS_DEPLOYMENT_TARGET = ${oldestSystem};`)
  // Phones only: an iPad app would have to turn.
  replaceIn(project, /TARGETED_DEVICE_FAMILY = .*;/g, 'TARGETED_DEVICE_FAMILY = 1;')
  const template = plist.parse(read(`${app}/Info.plist`)) as plist.PlistObject
  writeFileSync(`${app}/Info.plist`, plist.build({ ...template, ...info }))
  writePodfile()
  forwardSystemCalls()
  useOwnViewController()
  for (const file of filesUnder(app, /AppIcon.*\.png$/)) drawLogo(file, { corners: 0, background: 'white' })
  for (const file of filesUnder(app, /Splash\.imageset.*\.png$/)) drawLogo(file, { size: 0.085, background: 'white' })
}
