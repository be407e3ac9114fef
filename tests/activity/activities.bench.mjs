import { logIn, median, medianMs, slowPage, timeTap } from '../support/bench.mjs'

const top = '.page:not(.under)'

async function timeDetail(browser, address) {
  const { page, close } = await slowPage(browser)
  await logIn(page, address, '13800000001')
  await page.goto(`${address}#/pages/report/index?type=1`)
  await page.waitForSelector('article')
  await page.waitForTimeout(1500)
  const ms = await timeTap(page, 'article', '[data-route="pages/report/detail"] h2')
  await close()
  return ms
}

/** Runs in the page: a phone that grants everything, and whose scanner sees `code` at once. */
function answerScanner(code) {
  const answers = { permissionState: 'authorized', permission: 'granted', scan: code }
  const send = fetch
  window.fetch = async (url, init) => {
    const answer = String(url).endsWith('/sandbox/phone/ask') && answers[JSON.parse(init.body).kind]
    return answer ? Response.json({ answer }) : send(url, init)
  }
}

/** The times from "继续扫码" to the attendees, for a hundred scans in a row. */
async function timeScans(browser, address) {
  const { token } = await (await fetch(`${address}sandbox/login?account=13800000002`)).json()
  const seats = await fetch(`${address}api/activity/selfSignIndex?activity_id=12`, { headers: { token } })
  const { page, close } = await slowPage(browser)
  await logIn(page, address, '13800000003')
  await page.addInitScript(answerScanner, (await seats.json()).data.batch_signin_qrcode)
  await page.goto(`${address}#/pages/report/signResult?s=1&t=`)
  const times = []
  while (times.length < 100) {
    await page.waitForSelector(`${top}[data-route$=signResult] .main`)
    await page.waitForTimeout(times.length ? 100 : 1500)
    times.push(await timeTap(page, `${top} .main`, `${top} article`))
    await page.waitForSelector('.sliding', { state: 'detached' })
    await page.evaluate(button => document.querySelector(button).click(), `${top} .main`)
  }
  await close()
  return times
}

export default async ({ browser, address, report }) => {
  report('a tap on an activity to its title', await medianMs(() => timeDetail(browser, address)))
  const times = await timeScans(browser, address)
  // The very first scan also loads the page's code.
  report('a scan to its attendees: the first', `${times[0].toFixed(0)} ms`)
  report('… scans 2 to 6', `${median(times.slice(1, 6)).toFixed(0)} ms`)
  report('… scans 96 to 100', `${median(times.slice(-5)).toFixed(0)} ms`)
}
