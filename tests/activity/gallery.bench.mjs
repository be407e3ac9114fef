import { slowFramesWhileScrolling, slowPage } from '../support/bench.mjs'

async function scrollGallery(browser, address) {
  const { page, close } = await slowPage(browser)
  await page.goto(`${address}#/pages/report/demeanour?id=22`)
  await page.getByText('全部(300)').waitFor()
  await page.waitForTimeout(1500)
  const slow = await slowFramesWhileScrolling(page, 40)
  await close()
  return slow
}

export default async ({ browser, address, report }) => {
  report('frames over 32 ms in a gallery of 300 photos', await scrollGallery(browser, address))
}
