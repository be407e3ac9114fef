/*
 * Builds the app for the real host and makes the native projects that are named, or brings them up to date:
 * `npm run android`, `npm run ios`. It runs on Node 22, which Capacitor's command line needs.
 */
import { execFileSync } from 'node:child_process'
import { existsSync, rmSync } from 'node:fs'
import { parseArgs } from 'node:util'
import { build, loadEnv } from 'vite'
import config from '../capacitor.config.ts'
import { setUpAndroid } from './android.ts'
import { setUpIos } from './ios.ts'

const platforms = {
  android: { options: [], setUp: setUpAndroid },
  // The voice recorder comes only as a pod.
  ios: { options: ['--packagemanager', 'CocoaPods'], setUp: setUpIos },
}
const isPlatform = (name: string): name is keyof typeof platforms => name in platforms

function stop(message: string): never {
  console.error(message)
  process.exit(1)
}
const capacitor = (...command: string[]) =>
  execFileSync(process.execPath, ['node_modules/@capacitor/cli/bin/capacitor', ...command], { stdio: 'inherit' })

const names = parseArgs({ allowPositionals: true }).positionals
if (!names.length || !names.every(isPlatform)) stop('Name a platform: android or ios.')

function refuseSettings(start: RegExp, reason: string) {
  const refused = Object.entries(loadEnv('production', '.')).filter(([, value]) => start.test(value))
  if (refused.length) stop(`${reason} in .env.local:\n${refused.map(([name]) => name).join(' ')}`)
}
refuseSettings(/^\//, 'These settings still name the sandbox. Give them real addresses')
refuseSettings(
  /^(http|ws):/,
  'An installed app may not connect without encryption. Give these settings https addresses',
)

// Without a build, `add` leaves the plugins to `sync`: they can be installed only once the project is set up.
rmSync(config.webDir, { recursive: true, force: true })
for (const name of names) {
  if (!existsSync(config[name].path)) capacitor('add', name, ...platforms[name].options)
  platforms[name].setUp()
}
await build({ logLevel: 'warn', build: { outDir: config.webDir } })
for (const name of names) capacitor('sync', name)
