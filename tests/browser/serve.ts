import type { TestProject } from 'vitest/node'
import { preview } from 'vite'
import { fakeDevices, findChromium } from './chromium.mjs'
import { chromium } from 'playwright-core'

/** Serves the built app with its sandbox, and one browser for all tests. */
export default async function setup(project: TestProject) {
  const server = await preview({ logLevel: 'error', preview: { host: '127.0.0.1', port: 4300 } })
  const browser = await chromium.launchServer({ executablePath: findChromium(), args: fakeDevices })
  const address = server.resolvedUrls!.local[0]!.replace(/\/$/, '')
  await fetch(`${address}/api/index/config`) // the sandbox loads with its first call
  project.provide('address', address)
  project.provide('browser', browser.wsEndpoint())
  return async () => {
    await browser.close()
    await server.close()
  }
}
