import { execFileSync } from 'node:child_process'
import { chromium } from 'playwright-core'

// The headless shell comes first: without the browser's own interface, a new phone costs half the CPU time.
const candidates = ['chromium-headless-shell', 'chromium', 'chromium-browser', 'google-chrome']

/** The system's Chromium, unless `CHROMIUM` names another. */
export const findChromium = () =>
  process.env.CHROMIUM ??
  execFileSync('sh', ['-c', candidates.map(name => `command -v ${name}`).join(' || ')], { encoding: 'utf8' }).trim()

/** @param {string} endpoint */
export const connect = endpoint => chromium.connect(endpoint)

/** A camera with a moving picture, a microphone that beeps and a screen, all granted without a prompt. */
export const fakeDevices = ['--use-fake-device-for-media-stream', '--use-fake-ui-for-media-stream']

export const launch = () =>
  chromium.launch({
    executablePath: findChromium(),
    args: [
      '--disable-quic',
      '--disable-background-networking',
      '--disable-component-update',
      '--disable-sync',
      '--no-first-run',
      ...fakeDevices,
    ],
  })

/**
 * An empty page with a touch screen and a storage of its own.
 * @param {import('playwright-core').Browser} browser
 */
export async function newPhone(browser, viewport = { width: 390, height: 844 }) {
  const context = await browser.newContext({
    viewport,
    deviceScaleFactor: 1,
    hasTouch: true,
    isMobile: true,
    locale: 'zh-CN',
  })
  const page = await context.newPage()
  page.setDefaultTimeout(20_000)
  return page
}

/**
 * The app on a new phone, logged in when an account is given.
 * @param {import('playwright-core').Browser} browser
 * @param {string} address
 * @param {{ as?: string, hash?: string, prepare?: (page: import('playwright-core').Page) => unknown }} [options]
 *   `prepare` runs before the app opens.
 */
export async function openPhone(browser, address, { as, hash = '', prepare } = {}) {
  const page = await newPhone(browser)
  await prepare?.(page)
  if (as) {
    const user = await (await fetch(`${address}/sandbox/login?account=${as}`)).text()
    // A phone other than the first keeps its storage under a prefix.
    const phone = new URL(hash, address).searchParams.get('phone') ?? '1'
    const key = phone === '1' ? 'userinfo' : `phone${phone}.userinfo`
    await page
      .context()
      .addInitScript(
        `if (!sessionStorage.greeted) { localStorage['${key}'] = ${JSON.stringify(user)}; sessionStorage.greeted = 1 }`,
      )
  }
  await page.goto(`${address}/${hash}`)
  await page.waitForSelector('.page')
  return page
}

/**
 * A text on the top page or over it.
 * @param {import('playwright-core').Page} page
 * @param {string} text
 */
export const seen = (page, text) =>
  page.locator(':not(.under *)').getByText(text, { exact: true }).filter({ visible: true }).last()
