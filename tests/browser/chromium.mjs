import { execFileSync } from 'node:child_process'
import { chromium } from 'playwright-core'

/** The Chromium that the system has; `CHROMIUM` names another. */
export const findChromium = () =>
  process.env.CHROMIUM ??
  execFileSync('sh', ['-c', 'command -v chromium || command -v chromium-browser || command -v google-chrome'], {
    encoding: 'utf8',
  }).trim()

/** @param {string} endpoint */
export const connect = endpoint => chromium.connect(endpoint)

export const launch = () =>
  chromium.launch({
    executablePath: findChromium(),
    args: [
      '--disable-quic',
      '--disable-background-networking',
      '--disable-component-update',
      '--disable-sync',
      '--no-first-run',
    ],
  })

/**
 * A phone of 390 × 844 with fingers. Its page is logged in when an account is given.
 * @param {import('playwright-core').Browser} browser
 * @param {string} address
 * @param {{ as?: string, hash?: string }} [options]
 */
export async function openPhone(browser, address, { as, hash = '' } = {}) {
  const context = await browser.newContext({
    viewport: { width: 390, height: 844 },
    deviceScaleFactor: 1,
    hasTouch: true,
    isMobile: true,
    locale: 'zh-CN',
  })
  const page = await context.newPage()
  page.setDefaultTimeout(20_000)
  if (as) {
    const user = await (await fetch(`${address}/sandbox/login?account=${as}`)).text()
    await context.addInitScript(
      `if (!sessionStorage.greeted) { localStorage.userinfo = ${JSON.stringify(user)}; sessionStorage.greeted = 1 }`,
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
