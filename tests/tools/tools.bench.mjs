import { gzipSync } from 'node:zlib'
import { logIn, medianMs, slowPage, timeTap } from '../support/bench.mjs'

const account = '13800000001'

/** The times of "全选" and of one tick, with `count` shops loaded. */
async function timeSelection(browser, address, count) {
  const { page, client, close } = await slowPage(browser)
  await client.send('Emulation.setCPUThrottlingRate', { rate: 1 })
  await logIn(page, address, account, { aroundSearchHistory: ['便利店'] })
  await page.goto(`${address}#/pages/around/search?lat=30.2431&lng=120.1508`)
  await page.getByText('便利店').click()
  await page.waitForFunction(
    count => {
      if (document.querySelectorAll('article').length >= count) return true
      if (count > 20) document.querySelector('.scroll').scrollTo(0, 1e6)
    },
    count,
    { timeout: 180_000 },
  )
  await page.evaluate(() => document.querySelector('.scroll').scrollTo(0, 0))
  await page.getByText('批量操作').click()
  await page.getByText('导出表格').click()
  await page.waitForTimeout(1000)
  await client.send('Emulation.setCPUThrottlingRate', { rate: 4 })

  /** Each round ticks the box, and takes the tick away again. */
  const timeTick = box =>
    medianMs(async () => {
      const ms = await timeTap(page, box, `${box}[aria-checked=true]`)
      await timeTap(page, box, `${box}[aria-checked=false]`)
      return ms
    })
  const times = [await timeTick('footer [role=checkbox]'), await timeTick('article [role=checkbox]')]
  await close()
  return times
}

/** The zipped KB of scripts and styles that a page adds to the running app, and whether the editor is among them. */
async function weigh(browser, address, route, shown) {
  const { page, close } = await slowPage(browser)
  await logIn(page, address, account)
  await page.goto(`${address}#/pages/around/sendMsg`)
  await page.getByText('本地群发').waitFor()
  await page.waitForTimeout(3000) // what the app loads by itself is not the page's
  const bodies = []
  page.on('response', reply => /\.(js|css)$/.test(reply.url()) && bodies.push(reply.body()))
  await page.evaluate(route => (location.hash = `#/${route}`), route)
  await page.waitForSelector(shown)
  await page.waitForTimeout(1500)
  const files = await Promise.all(bodies)
  await close()
  const bytes = files.reduce((sum, file) => sum + gzipSync(file).length, 0)
  const hasEditor = files.some(file => file.includes('squire-selection-start'))
  return `${(bytes / 1024).toFixed(0)} KB, ${hasEditor ? 'with' : 'without'} the editor`
}

export default async ({ browser, address, report }) => {
  for (const count of [20, 1000]) {
    const [all, one] = await timeSelection(browser, address, count)
    report(`"全选" among ${count} shops`, all)
    report(`one tick among ${count} shops`, one)
  }
  report('the report form loads', await weigh(browser, address, 'pages/tools/report/add', '[role=toolbar]'))
  report('the area reports load', await weigh(browser, address, 'pages/tools/report/index', 'article'))
  report("the user's reports load", await weigh(browser, address, 'pages/tools/report/reportList', 'article'))
}
