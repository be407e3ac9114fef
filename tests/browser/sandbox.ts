import { preview } from 'vite'
import { expect, onTestFinished } from 'vitest'
import { sandbox } from '../../sandbox/vite.ts'
import { allowPermissions } from './permissions.mjs'

/** Serves the built app with a freshly seeded sandbox. */
export async function startSandbox() {
  const server = await preview({
    configFile: false,
    logLevel: 'error',
    plugins: [sandbox()],
    preview: { host: '127.0.0.1', port: 0 },
  })
  const address = server.resolvedUrls!.local[0]!.replace(/\/$/, '')
  // The first picture loads the sandbox and the emoji set, which takes seconds that no page should wait for.
  await fetch(`${address}/files/pic/teapot.png`)
  return { address, close: () => server.close() }
}

let current: ReturnType<typeof startSandbox> | undefined

/** The address of the running test's own sandbox, which starts on first use: no test sees what another has changed. */
export async function sandboxAddress() {
  if (!current) {
    const started = (current = startSandbox())
    onTestFinished(async () => {
      current = undefined
      await (await started).close()
    })
  }
  return (await current).address
}

/** Grants permissions, such as "CAMERA", on the first phone. */
export const allow = async (...names: string[]) => allowPermissions(await sandboxAddress(), names)

export const fetchFile = async (path: string) =>
  Buffer.from(await (await fetch(`${await sandboxAddress()}/files/${path}`)).arrayBuffer())

/** Presses a button of the sandbox's panel. */
export async function onPanel(card: string, row: string | number, button: string, typed: Record<string, string> = {}) {
  const body = new URLSearchParams({ '/': JSON.stringify([card, row, button]), ...typed })
  const reply = await fetch(`${await sandboxAddress()}/sandbox/do/act`, { method: 'POST', body })
  expect(await reply.text()).toBe('')
}
