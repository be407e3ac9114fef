// What the engine of iPhones does differently. Touches, the keyboard and safe areas aren't to be had there.
import { createServer } from 'node:http'
import type { AddressInfo } from 'node:net'
import { afterAll, expect, inject, onTestFinished, test } from 'vitest'
import { connect } from './chromium.mjs'
import { fetchListedPages, inspectPage } from './inspect.mjs'
import { startSandbox } from './sandbox.ts'
import { openIphone, screen } from './webkit.ts'

const { address, close } = await startSandbox()
/**
 * The sandbox and this phone serve all the tests below, so each test opens its own page and must
 * not count on where the one before it ended.
 */
const phone = await openIphone()
// The phone goes first, so that nothing it still has open asks a sandbox that is already gone.
afterAll(async () => {
  phone.close()
  await close()
})

/** A web site of which each page is one link: to the next page, or to a place in the same one. */
async function startWebSite() {
  const server = createServer(({ url = '' }, response) => {
    // "/0" is even and links to "/1", which is odd and links to "#place". From "/0", the first tap
    // adds one history entry and the second adds another within the same document. A third follows
    // the same fragment again and adds none, so the count stops at two however often the link is
    // tapped.
    const number = Number(url.slice(1))
    const next = number % 2 ? '#place' : `/${number + 1}`
    response.setHeader('content-type', 'text/html')
    // The link is stretched over the whole window, so a tap at any point of the web page follows
    // it.
    response.end(`<a href="${next}" style="position: fixed; inset: 0">next</a>`)
  })
  await new Promise<void>(done => server.listen(0, '127.0.0.1', done))
  // This hook registers only while a test is running, so the function has to be called from inside
  // one.
  onTestFinished(() => void server.close())
  return `http://127.0.0.1:${(server.address() as AddressInfo).port}/0`
}

test('back leaves a web page at once, however many links were followed in it', async () => {
  await phone.open(address, 'pages/template/set/set')
  // Pages that are covered by another one stay in the document with the class "under"; the one
  // without it is on top.
  const route = () => phone.run(() => document.querySelector<HTMLElement>('.page:not(.under)')!.dataset.route)
  const entries = () => phone.run(() => history.length)
  await phone.run(
    site => void (location.hash = `#/pages/web/web_rule?url=${encodeURIComponent(site)}`),
    await startWebSite(),
  )
  await expect.poll(route).toBe('pages/web/web_rule')
  const before = await entries()
  await expect
    .poll(async () => {
      // A tap before the site has loaded does nothing, so tapping goes on until both entries are
      // there. Surplus taps can't overshoot, because following "#place" a second time leaves the
      // history as it is.
      await phone.tap(190, 300)
      return entries()
    })
    .toBe(before + 2)
  // After ten seconds the app would take the history for lost, and leave without it.
  await phone.run(() => {
    // A timer of exactly 10,000 ms is never started and gets 0 as its id; all others go through,
    // with window as receiver, which the native function insists on. If the app uses another delay
    // some day, this number must follow, or the fallback could make the test pass without the
    // history.
    window.setTimeout = new Proxy(window.setTimeout, {
      apply: (start, _, args) => (args[1] === 10_000 ? 0 : Reflect.apply(start, window, args)),
    })
  })
  // A single tap has to undo both links and the page around them, since nothing taps again while
  // the route is polled.
  await phone.tap(22, 22)
  await expect.poll(route).toBe('pages/template/set/set')
})

test('with the font at 130 %, a tap at half of a slider moves it there', async () => {
  await phone.open(address, 'pages/template/set/font', 130)
  // The part is glued to the class: nothing gives the slider itself, "__bar" its filled part.
  const boxOf = (part: string) =>
    phone.run(selector => {
      const { x, y, width, height } = document.querySelector(selector)!.getBoundingClientRect()
      return { x, y, width, height }
    }, `.page:not(.under) .van-slider${part}`)
  const { x, y, width, height } = await boxOf('')
  await phone.tap(Math.round(x + width / 2), Math.round(y + height / 2))
  // One decimal allows a deviation of less than 0.05. If the font's factor slipped into the
  // position, 0.5 × 1.3 = 0.65 would be well outside. The ratio itself doesn't depend on the
  // scale, as both widths are measured alike.
  await expect.poll(async () => (await boxOf('__bar')).width / width).toBeCloseTo(0.5, 1)
})

test('what is shown while the styles of a page are loading has its size', async () => {
  // Answers with an empty style sheet after a second, which holds the page in its loading state
  // long enough to measure something in it. The header is there because the sheet comes from
  // another origin than the app.
  const slow = createServer((_, response) => {
    response.setHeader('access-control-allow-origin', '*')
    response.setHeader('content-type', 'text/css')
    setTimeout(() => response.end(), 1000)
  })
  await new Promise<void>(done => slow.listen(0, '127.0.0.1', done))
  onTestFinished(() => void slow.close())
  await phone.open(address, 'pages/template/set/set')
  const height = await phone.run(
    async sheet => {
      const { head, body } = document
      const isLoading = new Promise<void>(done => {
        // An own property on this one head hides the inherited method. The address is swapped
        // before the link is inserted, so the browser fetches from the slow server only, and the
        // real insertion then goes through the prototype; calling head.appendChild there would
        // recurse forever.
        head.appendChild = link => {
          if (link instanceof HTMLLinkElement && link.rel === 'stylesheet') done(void (link.href = sheet))
          return Node.prototype.appendChild.call(head, link) as typeof link
        }
      })
      // Has to come after the patch: the route change is what makes the app add the link that
      // isLoading waits for.
      location.hash = '#/pages/chat/chat/chat?username=users_4'
      await isLoading
      const shown = Object.assign(document.createElement('p'), { textContent: '文字' })
      body.append(shown)
      // An observer reports an element that has a size soon after it starts to watch it, without
      // waiting for a change. The promise keeps this first height and ignores later reports.
      return new Promise(done => new ResizeObserver(([entry]) => done(entry!.contentRect.height)).observe(shown))
    },
    `http://127.0.0.1:${(slow.address() as AddressInfo).port}`,
  )
  expect(height).toBeGreaterThan(0)
})

test('a text area grows with its text', async () => {
  await phone.open(address, 'pages/find/add-moment/add-moment')
  const heights = await phone.run(async () => {
    const field = document.querySelector('textarea')!
    const before = field.offsetHeight
    // Nine lines that each end in a break leave an empty tenth one. Setting the value from code
    // fires no event, so the input event is sent by hand, and a frame passes before the new height
    // is read.
    field.value = '一行\n'.repeat(9)
    field.dispatchEvent(new Event('input'))
    await new Promise(requestAnimationFrame)
    return [before, field.offsetHeight, field.scrollHeight]
  })
  // The last two numbers are equal when nothing is left to scroll inside the field; 128 is its
  // height while empty.
  expect(heights).toEqual([128, 264, 264])
})

/** Runs in the page. Lists the size of each element, in its own px. A carousel moves on, and with it its wider dot. */
const measure = () =>
  Array.from(
    document.querySelectorAll<HTMLElement>('.page:not(.under) :not(svg, svg *, .van-swipe__indicator)'),
    element => ({
      name: `${element.localName} ${element.className}`,
      width: element.offsetWidth,
      height: element.offsetHeight,
      isWhollySeen: element.getBoundingClientRect().bottom <= innerHeight,
    }),
  )

test.each([
  'pages/template/goodsDetails/goodsDetails',
  'pages/tabBar/user',
  'pages/template/wallet/wallet',
  'pages/report/index',
])('%s is laid out as in Chromium, also with the largest font', async name => {
  const sample = (await fetchListedPages(address)).find(listed => listed.name === name)!
  // Chromium gets the phone's screen size and the same font, as lines would otherwise break at
  // other places and every height below them would differ.
  const { page } = await inspectPage(await connect(inject('browser')), address, sample, { ...screen, font: 130 })
  onTestFinished(() => page.context().close())
  await phone.open(address, name, 130)
  // Lines of text differ by a pixel or two.
  const isAlike = (one: number, other = 0) => Math.abs(one - other) <= 4 + 0.02 * one
  /** On a busy machine, either of them may still be loading. */
  async function findDifferences() {
    // Both browsers run the same function, so it may use nothing from outside its own body except
    // what a page offers.
    const [expected, found] = await Promise.all([page.evaluate(measure), phone.run(measure)])
    // Elements are paired by their place in the list, so one that exists in a single engine shifts
    // all pairs after it. A missing partner counts as 0 and is reported unless the element is
    // tiny. Only what Chromium shows down to its lower edge is compared. The tolerance grows with
    // the size: 4.4 px for 20 px, 11.8 px for 390 px.
    return expected
      .map((one, at) => [one, found[at]] as const)
      .filter(([one]) => one.isWhollySeen)
      .filter(([one, other]) => !isAlike(one.width, other?.width) || !isAlike(one.height, other?.height))
  }
  await expect.poll(findDifferences).toEqual([])
})
