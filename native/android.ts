import { copyFileSync, existsSync, mkdirSync, writeFileSync } from 'node:fs'
import config from '../capacitor.config.ts'
import manifest from '../package.json' with { type: 'json' }
import { partnerApps } from '../src/areas/mall/categories/partnerApps.ts'
import { reasons } from '../src/common/device/permissionReasons.ts'
import { drawLogo } from './art.ts'
import { filesUnder, insertIn, read, replaceIn } from './files.ts'

const app = `${config.android.path}/app`
const main = `${app}/src/main`
const sources = `${main}/java/${config.appId.replaceAll('.', '/')}`

/** The web view needs the last one to record sound; the user isn't asked for it. */
const permissions = [...Object.keys(reasons), 'android.permission.MODIFY_AUDIO_SETTINGS']
/** A permission would otherwise keep the app from phones without the hardware. */
const optionalHardware = ['camera', 'microphone', 'location.gps', 'telephony']
/** WeChat, Alipay, QQ and the mall's partners. Android hides other apps unless the manifest names them. */
const otherApps = [
  'com.tencent.mm',
  'com.eg.android.AlipayGphone',
  'com.tencent.mobileqq',
  ...partnerApps.map(({ packageName }) => packageName),
]
/** WeChat sends its answers to classes of these names. */
const wechatActivities = ['WXEntryActivity', 'WXPayEntryActivity']

function writeManifest() {
  const file = `${main}/AndroidManifest.xml`
  replaceIn(
    file,
    /android:name="\.MainActivity".*/,
    'android:name=".MainActivity" android:screenOrientation="portrait" android:windowSoftInputMode="adjustResize"',
  )
  // The storage holds the login, which must not travel to other phones. From Android 12 on, the first attribute only
  // stops copies to the cloud.
  replaceIn(
    file,
    /android:allowBackup="\w+"(\s+android:dataExtractionRules=".*")?/,
    'android:allowBackup="false"\n        android:dataExtractionRules="@xml/data_extraction_rules"',
  )
  mkdirSync(`${main}/res/xml`, { recursive: true })
  const excluded = ['root', 'file', 'database', 'sharedpref', 'external'].map(name => `<exclude domain="${name}" />`)
  writeFileSync(
    `${main}/res/xml/data_extraction_rules.xml`,
    `<data-extraction-rules><device-transfer>${excluded.join('')}</device-transfer></data-extraction-rules>\n`,
  )
  insertIn(
    file,
    /<\/application>/,
    'activities',
    wechatActivities.map(
      name =>
        `<activity android:name=".wxapi.${name}" android:exported="true" android:launchMode="singleTask" android:theme="@android:style/Theme.Translucent.NoTitleBar" />`,
    ),
  )
  insertIn(file, /<\/manifest>/, 'permissions', [
    ...permissions.map(name => `<uses-permission android:name="${name}" />`),
    ...optionalHardware.map(
      name => `<uses-feature android:name="android.hardware.${name}" android:required="false" />`,
    ),
    '<queries>',
    ...otherApps.map(name => `  <package android:name="${name}" />`),
    // Without it a file input finds no video camera, and offers the files instead.
    '  <intent><action android:name="android.media.action.VIDEO_CAPTURE" /></intent>',
    '</queries>',
  ])
}

function writeWechatActivities() {
  // The plugin keeps WeChat's library to itself, but a subclass of its activity compiles only with it.
  const [library] = /"com\.tencent\.mm\.opensdk:.*"/.exec(
    read('node_modules/@capgo/capacitor-wechat/android/build.gradle'),
  )!
  insertIn(`${app}/build.gradle`, / *implementation project\(':capacitor-android'\)/, 'WeChat', [
    `    implementation ${library}`,
  ])
  mkdirSync(`${sources}/wxapi`, { recursive: true })
  for (const name of wechatActivities)
    writeFileSync(
      `${sources}/wxapi/${name}.java`,
      `package ${config.appId}.wxapi;\n\npublic class ${name} extends ee.forgr.plugin.capacitor_wechat.WechatResponseActivity {}\n`,
    )
}

function writeTheme() {
  const file = `${main}/res/values/styles.xml`
  replaceIn(file, /AppCompat\.\w+\.NoActionBar/, 'AppCompat.Light.NoActionBar')
  insertIn(file, / *<item name="windowActionBar">/, 'light look', [
    // Some makers darken every light app that doesn't forbid it.
    '<item name="android:forceDarkAllowed">false</item>',
    // For the phones on which the app can't draw beneath the status bar.
    '<item name="android:statusBarColor">@android:color/white</item>',
  ])
}

function drawPictures() {
  const res = `${main}/res`
  for (const file of filesUnder(res, /ic_launcher\.png$/)) drawLogo(file)
  for (const file of filesUnder(res, /ic_launcher_round\.png$/)) drawLogo(file, { corners: 0.5 })
  // The launcher cuts its own shape out of the middle two thirds.
  for (const file of filesUnder(res, /ic_launcher_foreground\.png$/)) drawLogo(file, { size: 0.68, corners: 0 })
  for (const file of filesUnder(res, /splash\.png$/)) drawLogo(file, { size: 0.2, background: 'white' })
}

export function setUpAndroid() {
  replaceIn(`${app}/build.gradle`, /versionCode \d+/, `versionCode ${manifest.versionCode}`)
  replaceIn(`${app}/build.gradle`, /versionName ".*"/, `versionName "${manifest.version}"`)
  writeTheme()
  writeManifest()
  writeFileSync(`${sources}/MainActivity.java`, `package ${config.appId};\n\n${read('native/MainActivity.java')}`)
  writeWechatActivities()
  drawPictures()
  if (existsSync('native/google-services.json'))
    copyFileSync('native/google-services.json', `${app}/google-services.json`)
}
