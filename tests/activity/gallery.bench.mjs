import { slowFramesWhileScrolling, slowPage } from '../support/bench.mjs'

export default async ({ browser, address, report }) => {
  const { page, close } = await slowPage(browser)
  await page.goto(`${address}#/pages/report/demeanour?id=22`)
  await page.getByText('全部(300)').waitFor()
  await page.waitForTimeout(1500)
  // On the way down about one photo arrives in each frame.
  report('frames over 32 ms in 300 photos, while they load', await slowFramesWhileScrolling(page, 40))
  report('frames over 32 ms in 300 photos, once loaded', await slowFramesWhileScrolling(page, -40))
  await close()
}
