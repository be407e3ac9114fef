/*
 * `npm run android` and `npm run ios`: builds the app for the real host and copies it, with its plugins, into the native
 * project. It runs on Node 22, which Capacitor's command line needs.
 */
import { execFileSync } from 'node:child_process'
import { globSync, readFileSync } from 'node:fs'
import { build, loadEnv } from 'vite'
import config from '../capacitor.config.ts'
import manifest from '../package.json' with { type: 'json' }

type Place = [files: string, place: RegExp, value: string | number]

const { appId, plugins } = config
const gradle = 'android/app/build.gradle'
const xcode = 'ios/App/App.xcodeproj/project.pbxproj'
/** What the projects repeat of `.env.local` and `package.json`. */
const repeated: Record<'android' | 'ios', Place[]> = {
  android: [
    [gradle, /(?:namespace|applicationId)[ =]+"(.*)"/g, appId],
    // WeChat answers only to classes in `<package id>.wxapi`.
    ['android/app/src/main/java/**/*.java', /^package (.*?)(?:\.wxapi)?;/gm, appId],
    [gradle, /versionCode[ =]+(\d+)/g, manifest.versionCode],
    [gradle, /versionName[ =]+"(.*)"/g, manifest.version],
  ],
  ios: [
    [xcode, /PRODUCT_BUNDLE_IDENTIFIER = "?(.*?)"?;/g, appId],
    [xcode, /CURRENT_PROJECT_VERSION = (.*);/g, manifest.versionCode],
    [xcode, /MARKETING_VERSION = (.*);/g, manifest.version],
    ['ios/App/App/Info.plist', /<string>(wx.*)<\/string>/g, plugins.CapacitorWechat.appId],
  ],
}

function stopAt(faults: string[], reason: string) {
  if (!faults.length) return
  console.error(`${reason}:\n${faults.join('\n')}`)
  process.exit(1)
}

const settings = Object.entries(loadEnv('production', '.'))
const settingsLike = (start: RegExp) => settings.filter(([, value]) => start.test(value)).map(([name]) => name)

function differences([files, place, value]: Place) {
  const texts = globSync(files).map(file => readFileSync(file, 'utf8'))
  const found = new Set([...texts.join('\n').matchAll(place)].map(([, text]) => text))
  if (found.size === 1 && found.has(`${value}`)) return []
  return [`${files}: ${[...found].join(', ') || 'nothing'} should be ${value}`]
}

const platform = process.argv[2] as keyof typeof repeated
stopAt(settingsLike(/^\//), 'These settings still name the sandbox. Give them real addresses in .env.local')
stopAt(
  settingsLike(/^(http|ws):/),
  'An installed app may not connect without encryption. Give these settings https addresses in .env.local',
)
stopAt(repeated[platform].flatMap(differences), 'The native project differs from .env.local or package.json')

await build({ logLevel: 'warn', build: { outDir: config.webDir } })
execFileSync(process.execPath, ['node_modules/@capacitor/cli/bin/capacitor', 'sync', platform], { stdio: 'inherit' })
