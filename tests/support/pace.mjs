// The three figures by which the app's pace is judged. All times are taken inside the page, so the driver adds nothing.
export const paceLabels = {
  start: 'start to first content',
  tap: 'first tap on a good to its price',
  back: 'back to the list',
}

const phone = { viewport: { width: 390, height: 844 }, deviceScaleFactor: 3, isMobile: true, hasTouch: true }
/** A person neither taps into a scroll nor goes back in the middle of a slide. */
const pause = 1000
const selectors = {
  content: '.home section.card button img',
  card: '.home button.goods-card:nth-child(7)',
  price: '.page:not(.under):not(:has(.home)) .price',
}

/** Runs in the page, before the app's own scripts. */
function installProbe({ content, card, price }) {
  const isRendered = element =>
    element.checkVisibility({ opacityProperty: true, visibilityProperty: true }) &&
    element.getBoundingClientRect().width > 0
  const rendered = selector => [...document.querySelectorAll(selector)].find(isRendered)
  /** What slides in or out is on the screen while its middle is. */
  const isOnScreen = selector =>
    [...document.querySelectorAll(selector)].some(element => {
      const { left, top, bottom, width } = element.getBoundingClientRect()
      const middle = left + width / 2
      return middle > 0 && middle < innerWidth && bottom > 0 && top < innerHeight && isRendered(element)
    })
  /** The time at which the first frame that passes the test has been drawn. */
  const drawn = (test, what) =>
    new Promise((resolve, reject) => {
      const end = performance.now() + 20_000
      const check = () => {
        // Not a timer: while a page loads, the browser holds timers back for many frames.
        if (test()) resolve(scheduler.postTask(() => performance.now(), { priority: 'user-blocking' }))
        else if (performance.now() > end) reject(new Error(`No ${what} within 20 s`))
        else requestAnimationFrame(check)
      }
      requestAnimationFrame(check)
    })

  const started = drawn(() => isOnScreen(content), 'content')
  void started.then(() => console.debug('started'))
  let opened
  window.probe = {
    started: () => started,
    /** Scrolls the card into the middle of the screen, and says where it is. */
    async aim() {
      await drawn(() => rendered(card), 'card')
      rendered(card).scrollIntoView({ block: 'center', behavior: 'instant' })
      let place
      await drawn(() => {
        const { left, top, width, height } = rendered(card).getBoundingClientRect()
        const last = place
        place = { x: left + width / 2, y: top + height / 2 }
        return place.y === last?.y && document.elementFromPoint(place.x, place.y)?.closest(card)
      }, 'free card')
      opened = new Promise(resolve => addEventListener('touchend', resolve, { capture: true, once: true })).then(
        async ({ timeStamp }) => (await drawn(() => isOnScreen(price), 'price')) - timeStamp,
      )
      return place
    },
    opened: () => opened,
    async back() {
      const startTime = performance.now()
      history.back()
      return (await drawn(() => rendered(content) && rendered(card) && !isOnScreen(price), 'list')) - startTime
    },
  }
}

/** A first visit (cold cache, empty storage) on a processor four times slower: start, tap on a good, back. In ms. */
export async function measurePace(browser, address) {
  const context = await browser.newContext(phone)
  try {
    const page = await context.newPage()
    const client = await context.newCDPSession(page)
    await client.send('Emulation.setCPUThrottlingRate', { rate: 4 })
    await page.addInitScript(installProbe, selectors)
    // Asking the page any earlier would make it compile the driver's helper script during the start.
    const started = page.waitForEvent('console', message => message.text() === 'started')
    await page.goto(address, { waitUntil: 'commit' })
    await started
    const start = await page.evaluate(() => window.probe.started())
    await page.waitForTimeout(pause)
    const { x, y } = await page.evaluate(() => window.probe.aim())
    await page.waitForTimeout(pause)
    await page.touchscreen.tap(x, y)
    const tap = await page.evaluate(() => window.probe.opened())
    await page.waitForTimeout(pause)
    const back = await page.evaluate(() => window.probe.back())
    return { start, tap, back }
  } finally {
    await context.close()
  }
}
