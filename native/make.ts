/*
 * Builds the app for the real host and makes the native projects that are named, or brings them up to date:
 * `npm run android`, `npm run ios`. It runs on Node 22, which Capacitor's command line needs.
 */
import { execFileSync } from 'node:child_process'
import { existsSync } from 'node:fs'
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

// An installed app has no sandbox behind its own origin.
const local = Object.entries(loadEnv('production', '.')).filter(([, value]) => value.startsWith('/'))
if (local.length)
  stop(
    `These settings still name the sandbox. Give them real addresses in .env.local:\n${local.map(([name]) => name).join(' ')}`,
  )

await build({ logLevel: 'warn', build: { outDir: config.webDir, emptyOutDir: true } })
for (const name of names) {
  if (!existsSync(config[name].path)) capacitor('add', name, ...platforms[name].options)
  platforms[name].setUp()
  capacitor('sync', name)
}
