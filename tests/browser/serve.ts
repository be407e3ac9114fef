import { existsSync } from 'node:fs'
import { chromium } from 'playwright-core'
import type { TestProject } from 'vitest/node'
import { fakeDevices, findChromium } from './chromium.mjs'

/** Serves one browser to all tests. */
export default async function setup(project: TestProject) {
  if (!existsSync('dist/index.html')) throw new Error('Build the app first: npm run build -- --mode sandbox')
  const browser = await chromium.launchServer({ executablePath: findChromium(), args: fakeDevices })
  project.provide('browser', browser.wsEndpoint())
  return () => browser.close()
}
