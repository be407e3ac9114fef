/*
 * Measures three waits of a merchant in a slowed browser: the first goods after a tap, a typed
 * digit in the SKU builder, and a save with new pictures. `openAsMerchant` logs in and fills the
 * storage before it goes to the page, since the pages read their shop and their drafts there. Each
 * run opens its own page and closes it again, and the default export reports the medians.
 */
import { logIn, median, medianMs, slowPage, timeTap } from '../../support/bench.mjs'
import { addPhotos, makePhoto } from '../../support/photos.mjs'

async function openAsMerchant(browser, address, route, stored = {}) {
  const phone = await slowPage(browser)
  await logIn(phone.page, address, '13800000004', { shopId: '2', shopType: '1', ...stored })
  await phone.page.goto(`${address}#/pages/business/${route}`)
  return phone
}

async function timeFirstRow(browser, address) {
  const { page, close } = await openAsMerchant(browser, address, 'shop/index')
  await page.getByText('阿岚茶室', { exact: true }).waitFor()
  // Lets the work of the start-up end, so that it is not counted in the tap.
  await page.waitForTimeout(1500)
  const ms = await timeTap(page, 'button:has(.i-ri-shopping-bag-3-line)', '[data-route$="manageGoods/goods"] article')
  await close()
  return ms
}

/** From a typed digit to the end of the frame that shows it, in a SKU builder with this many rows. */
async function timeDigit(browser, address, rows) {
  // Each value gets an id from 1 on, which the SKU of the same row repeats in `gav_id`; the two
  // lists must agree.
  const values = Array.from({ length: rows }, (_, at) => ({ id: at + 1, attr_value: `款${at + 1}` }))
  const entries = { g_price: '', sku_member_discount: '8', g_goods_num: '1', gs_sku_thumb: 'pic/herb.png' }
  const { page, close } = await openAsMerchant(browser, address, 'goodsManage/goodsSpecifications', {
    specMainList: [{ id: 1, attr_name: '规格' }],
    specOneList1: values,
    specList: values.map(({ id, attr_value }) => ({ gav_id: [id], sku_title: attr_value, ...entries })),
  })
  await page.getByLabel('售价').first().focus()
  await page.waitForTimeout(1500)
  // Runs inside the page, so the way between test and browser is not measured.
  const times = await page.evaluate(async () => {
    const measured = []
    for (const digit of '123456789') {
      await new Promise(requestAnimationFrame)
      await new Promise(done => setTimeout(done))
      const from = performance.now()
      document.execCommand('insertText', false, digit)
      // The callback runs before the frame is drawn and the timeout after it, so the pair reaches
      // past the drawing. The same pair before `from` starts each digit on a fresh frame.
      await new Promise(requestAnimationFrame)
      await new Promise(done => setTimeout(done))
      measured.push(performance.now() - from)
    }
    return measured
  })
  await close()
  return `${median(times).toFixed(0)} ms`
}

/** From "立即发布" to the success, with this many new pictures and every answer 500 ms late. */
async function timeSave(browser, address, pictures) {
  const { page, client, close } = await openAsMerchant(browser, address, 'manageGoods/addGoods?shopId=2&gid=507')
  await page.getByText('立即发布').waitFor()
  const removeMarks = page.getByLabel('删除图片')
  // Empties the goods of their old pictures first, so that `pictures` is the exact number in the
  // save.
  while (await removeMarks.count()) await removeMarks.first().dispatchEvent('click')
  await page.waitForTimeout(1000)
  await addPhotos(page, Array(pictures).fill(await makePhoto(page, [800, 800])))
  await client.send('Network.enable')
  // Delays answers by 500 ms; -1 leaves the throughput unlimited, so the wait depends on the
  // number of round trips and not on picture size.
  await client.send('Network.emulateNetworkConditions', {
    offline: false,
    latency: 500,
    downloadThroughput: -1,
    uploadThroughput: -1,
  })
  const ms = await page.getByText('立即发布').evaluate(async button => {
    const from = performance.now()
    button.click()
    while (!document.body.textContent.includes('发布成功')) await new Promise(requestAnimationFrame)
    return performance.now() - from
  })
  await close()
  return ms
}

export default async ({ browser, address, report }) => {
  report('"商品管理" to the first goods', await medianMs(() => timeFirstRow(browser, address)))
  const [fifty, two] = [await timeDigit(browser, address, 50), await timeDigit(browser, address, 2)]
  report('a typed digit to its frame among 50 SKUs', fifty, `among 2: ${two}`)
  const save = pictures => medianMs(() => timeSave(browser, address, pictures))
  // Five pictures beside one show how far the wait grows with their number.
  report('a save with five new pictures on a late host', await save(5), `with one: ${await save(1)}`)
}
