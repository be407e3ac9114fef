import { logIn, medianMs, slowFramesWhileScrolling, slowPage, timeTap } from '../support/bench.mjs'

async function timeFirstRow(browser, address) {
  const { page, close } = await slowPage(browser)
  await logIn(page, address, '13800000001')
  await page.goto(`${address}#/pages/template/wallet/wallet`)
  await page.getByText('520.00').waitFor()
  await page.waitForTimeout(1500)
  const ms = await timeTap(page, 'button:has(.i-ri-wallet-3-fill)', '.log-row')
  await close()
  return ms
}

/** Loads all 2,000 rows at full speed, then scrolls through them on the slow phone. */
async function countSlowFrames(browser, address) {
  const { page, client, close } = await slowPage(browser)
  await client.send('Emulation.setCPUThrottlingRate', { rate: 1 })
  await logIn(page, address, '13800002201')
  await page.goto(`${address}#/pages/template/wallet/balance`)
  await page.waitForFunction(
    () => {
      document.querySelector('.scroll')?.scrollTo(0, 1e6)
      return document.querySelectorAll('.log-row').length >= 2000
    },
    undefined,
    { timeout: 180_000 },
  )
  await client.send('Emulation.setCPUThrottlingRate', { rate: 4 })
  const slow = await slowFramesWhileScrolling(page, -120)
  await close()
  return slow
}

export default async ({ browser, address, report }) => {
  report('"能量余额" to its first row', await medianMs(() => timeFirstRow(browser, address)))
  report('frames over 32 ms in a log of 2,000 rows', await countSlowFrames(browser, address))
}
