// Whether pages leave anything behind: one session opens and closes every listed page, twice.
import { newPhone } from '../browser/chromium.mjs'
import { fetchListedPages } from '../browser/inspect.mjs'
import { logIn } from '../support/bench.mjs'

/** Runs in the page. Opens an address, lets it load, and returns to the home tab, which closes all pages above it. */
async function visit({ route, query = {}, stored = {} }) {
  const pause = ms => new Promise(resolve => setTimeout(resolve, ms))
  const until = async isDone => {
    for (const end = Date.now() + 3000; !isDone() && Date.now() < end;) await pause(10)
  }
  const isOnTop = route => document.querySelector(`.page[data-route="${route}"]:not(.under)`)
  for (const [key, value] of Object.entries(stored)) localStorage.setItem(key, JSON.stringify(value))
  location.hash = `#/${route}?${new URLSearchParams(query)}`
  await until(() => isOnTop(route))
  await pause(120)
  await until(() => !document.querySelector('.page:not(.under) .skeleton'))
  location.hash = '#/pages/tabBar/index'
  await until(() => isOnTop('pages/tabBar/index') && history.state?.at === 1)
}

export default async ({ browser, address, report }) => {
  const samples = await fetchListedPages(address.slice(0, -1))
  const firstSamples = samples.filter(({ name, route }) => name === route)
  const page = await newPhone(browser)
  await page.emulateMedia({ reducedMotion: 'reduce' })
  const client = await page.context().newCDPSession(page)
  await logIn(page, address, '13800000001')

  // The session stays, but the host answers each page as it would answer the account that fills it.
  const tokens = new Map()
  for (const account of new Set(firstSamples.map(sample => sample.as).filter(Boolean)))
    tokens.set(account, (await (await fetch(`${address}sandbox/login?account=${account}`)).json()).token)
  let token
  await page.route('**/api/**', route =>
    route.continue({ headers: { ...route.request().headers(), ...(token && { token }) } }),
  )

  await page.goto(address)
  await page.waitForSelector('.page')
  const round = async () => {
    for (const sample of firstSamples) {
      token = tokens.get(sample.as)
      await page.evaluate(visit, sample)
    }
    await page.waitForTimeout(2000)
    for (let i = 0; i < 3; i++) await client.send('HeapProfiler.collectGarbage')
    const { usedSize } = await client.send('Runtime.getHeapUsage')
    return { megabytes: usedSize / 2 ** 20, ...(await client.send('Memory.getDOMCounters')) }
  }
  const [first, second] = [await round(), await round()]
  const growth = (100 * (second.megabytes / first.megabytes - 1)).toFixed(1)
  report(
    `heap added by a second round through ${firstSamples.length} pages`,
    `${growth} %`,
    `${first.megabytes.toFixed(1)} MB, then ${second.megabytes.toFixed(1)} MB`,
  )
  report('DOM nodes alive after the second round', String(second.nodes), `after the first: ${first.nodes}`)
  await page.context().close()
}
