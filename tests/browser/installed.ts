// The installed app: the plugins' own scripts on Capacitor's own bridge, as on an Android phone. Only the native code is
// played, by its answers.
import { readdirSync, readFileSync } from 'node:fs'
import type { Answer, Asks, Send } from '../../src/kit/native.ts'
import manifest from '../../package.json' with { type: 'json' }
import { openPhone } from './phone.ts'
import { sandboxAddress } from './sandbox.ts'

const capacitor = 'node_modules/@capacitor/android/capacitor/src/main'
const folders = Object.keys(manifest.dependencies)
  .filter(name => /capacitor(?!\/(core|android|ios)$)/.test(name))
  .map(name => `node_modules/${name}/android/src/main`)

/** The plugins' names and methods, which Capacitor reads from the native code and tells the web view. */
const plugins = [...folders, `${capacitor}/java/com/getcapacitor/plugin`].flatMap(folder =>
  readdirSync(folder, { recursive: true, encoding: 'utf8' })
    .filter(file => /\.(java|kt)$/.test(file))
    .map(file => readFileSync(`${folder}/${file}`, 'utf8'))
    .filter(code => /^@CapacitorPlugin/m.test(code))
    .map(code => {
      const [, name] = /^@CapacitorPlugin\([^]*?name = "(\w+)"/m.exec(code) ?? /class (\w+)/.exec(code)!
      const own = [...code.matchAll(/@PluginMethod[^]*?(?:void|fun) (\w+)\(/g)].map(([, method]) => method)
      const all = [...own, 'checkPermissions', 'requestPermissions']
      const methods = all.map(method => ({ name: method, rtype: 'promise' }))
      return { name, methods: [...methods, { name: 'addListener' }] }
    }),
)

/** By plugin and method, such as "Share.share". `{ refusal }` rejects the call; one that isn't here is never answered. */
export type NativeAnswers = Record<string, object | null>

declare global {
  interface Window {
    native: { calls: string[]; emit(event: string, data: object): void }
  }
}

/** Runs in the page. */
function playNativeCode(answers: NativeAnswers) {
  const calls: string[] = []
  const listeners: { options: { eventName: string } }[] = []
  const androidBridge = {
    onmessage: undefined as ((event: { data: string }) => void) | undefined,
    async postMessage(text: string) {
      const call = JSON.parse(text)
      const name = `${call.pluginId}.${call.methodName}`
      calls.push(name)
      if (call.methodName === 'addListener') listeners.push(call)
      else if (name === 'CapacitorHttp.request') reply(call, await callHost(call.options))
      else if (name in answers) reply(call, answers[name])
    },
  }
  function reply(call: object, data: any) {
    const result = data?.refusal ? { success: false, error: data.refusal } : { success: true, data: data ?? undefined }
    androidBridge.onmessage!({ data: JSON.stringify({ ...call, ...result }) })
  }
  async function callHost({ url, method, headers, data }: any) {
    const answer = await fetch(url, { method, headers, body: data })
    return { status: answer.status, data: await answer.text() }
  }
  function emit(event: string, data: object) {
    for (const call of listeners) if (call.options.eventName === event) reply(call, data)
  }
  Object.assign(window, { androidBridge, native: { calls, emit } })
}

export async function openInstalled(answers: NativeAnswers) {
  const address = await sandboxAddress()
  const phone = await openPhone('', {
    as: '13800000001',
    async prepare(page) {
      await page.route(`${address}/`, route => route.fulfill({ path: 'dist/index.html' })) // without the sandbox's phone
      await page.addInitScript({
        content: [
          `(${playNativeCode})(${JSON.stringify(answers)})`,
          `Capacitor = { Plugins: {}, PluginHeaders: ${JSON.stringify(plugins)} }`,
          readFileSync(`${capacitor}/assets/native-bridge.js`, 'utf8'),
        ].join('\n'),
      })
    },
  })
  const shell = readdirSync('dist/assets').find(name => name.startsWith('shell-'))
  /** Asks the phone as the app's modules do. */
  function ask<K extends keyof Asks>(kind: K, fields: Send<Asks[K]>): Promise<Answer<Asks[K]>> {
    // As text, since the tests' compiler has its own `import`.
    return phone.page.evaluate(`Promise.race([
      import('/assets/${shell}').then(({ answer }) => answer(${JSON.stringify(kind)}, ${JSON.stringify(fields)})),
      new Promise((_, fail) => setTimeout(fail, 10_000, new Error('Nothing answers "${kind}"'))),
    ])`)
  }
  return { ...phone, ask }
}
