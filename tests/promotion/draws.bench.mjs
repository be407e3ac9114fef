import { logIn, slowPage } from '../support/bench.mjs'

const draws = [
  { name: 'the gift wheel', as: '13800000006', route: 'member_center/member_center', button: '开始' },
  { name: 'the lucky wheel', as: '13800000002', route: 'member_center/activity', button: '抽奖' },
  { name: 'the grid', as: '13800000002', route: 'wallet/lottery', button: '抽一次' },
]

/** From the tap until the popup with the result opens. */
async function slowFramesOfDraw(browser, address, { as, route, button }) {
  const { page, close } = await slowPage(browser)
  await logIn(page, address, as)
  await page.goto(`${address}#/pages/template/${route}`)
  const start = page.getByText(button, { exact: true })
  await start.waitFor()
  await page.waitForTimeout(1500)
  const frames = await start.evaluate(async start => {
    const lengths = []
    let last = await new Promise(requestAnimationFrame)
    start.click()
    while (!document.querySelector('.page .van-popup')) {
      const now = await new Promise(requestAnimationFrame)
      lengths.push(now - last)
      last = now
    }
    return lengths
  })
  await close()
  return `${frames.filter(ms => ms > 32).length} of ${frames.length}`
}

/** The gallery's tickers hold 1,000 rows each. */
async function tickerRows(browser, address) {
  const { page, close } = await slowPage(browser)
  await page.goto(`${address}#/pages/default-page/default?gallery=tickers`)
  const ticker = page.locator('.ticker').nth(1)
  const count = () => ticker.locator('> *').count()
  await ticker.waitFor()
  const before = await count()
  await ticker.getByText('第 8 行').waitFor({ state: 'attached' })
  const after = await count()
  await close()
  return `${before}, and ${after} after three moves`
}

export default async ({ browser, address, report }) => {
  for (const draw of draws) report(`frames over 32 ms on ${draw.name}`, await slowFramesOfDraw(browser, address, draw))
  report('rows in the document for a ticker of 1,000', await tickerRows(browser, address))
}
