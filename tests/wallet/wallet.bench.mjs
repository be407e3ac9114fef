import { countSlowFrames, logIn, medianMs, slowPage, timeTap } from '../support/bench.mjs'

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

const longLog = { as: '13800002201', hash: '#/pages/template/wallet/balance', row: '.log-row', count: 2000 }

export default async ({ browser, address, report }) => {
  report('"能量余额" to its first row', await medianMs(() => timeFirstRow(browser, address)))
  report('frames over 32 ms in a log of 2,000 rows', await countSlowFrames(browser, address, longLog))
}
