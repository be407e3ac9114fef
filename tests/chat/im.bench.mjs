/*
 * Measures in a real browser how long the app takes to read the last page of a short and of a very
 * long conversation, and how long a tap waits while messages pour in. It starts a dev server,
 * opens two logged-in pages in one context and runs code inside them, where `im` is global. The
 * second page writes and the first is measured. The order matters: the short conversation is timed
 * before the long one is filled, and the flood comes last.
 */
import { createServer } from 'vite'

/* Two users chat in one browser through the app's own modules; each page exposes `im` on its window. */
export default async ({ browser, report }) => {
  // Port 0 lets the system choose a free port; the address is read from `resolvedUrls` later.
  const server = await createServer({ logLevel: 'error', server: { host: '127.0.0.1', port: 0 } })
  await server.listen()
  const context = await browser.newContext({ viewport: { width: 390, height: 844 } })
  // Prefetched pages and the home's popups bring new dependencies, and with them a reload in mid-measurement.
  await context.route(/viewTable\.ts|HomeNotices\.vue/, route => route.abort())
  async function openPhone(number, account) {
    const page = await context.newPage()
    // Runs at each load: the dev server reloads the page when it discovers new dependencies.
    await page.addInitScript(`addEventListener('load', async () => {
    const { session } = await import('/src/config/session.ts')
    session.start(await (await fetch('/sandbox/login?account=${account}')).json())
    await (await import('/src/common/tim.ts')).TXIM.login()
    window.im = (await import('/src/common/im/index.ts')).im
  })`)
    await page.goto(`${server.resolvedUrls.local[0]}?phone=${number}`)
    await page.waitForFunction('window.im')
    return page
  }

  try {
    const one = await openPhone(1, '13800000001')
    const two = await openPhone(2, '13800000002')

    /** Fills the conversation of the two up to a number of messages. */
    const fill = total =>
      two.evaluate(async total => {
        const send = i =>
          im.sendMessage(im.create('text', { to: 'users_1', payload: { text: `第${i}条` } }), { noUnread: true })
        // The first message is sent alone because its `sequence` tells how far the conversation
        // has got. From 1 to 10,000 it then takes 19 batches of 500 and a last one of 499.
        let { sequence } = await send(0)
        while (sequence < total) {
          const sent = await Promise.all(Array.from({ length: Math.min(500, total - sequence) }, (_, i) => send(i)))
          sequence = sent.at(-1).sequence
        }
      }, total)
    const lastPage = conversationID =>
      one.evaluate(async conversationID => {
        const times = []
        for (let i = 0; i < 50; i++) {
          const began = performance.now()
          await im.getMessageList({ conversationID })
          times.push(performance.now() - began)
        }
        // Of 50 sorted times, index 25 is the upper of the two middle ones, so a few slow readings
        // don't count.
        return times.sort((a, b) => a - b)[25]
      }, conversationID)

    // This first round is thrown away: it warms up the code and whatever it loads.
    await lastPage('C2Cusers_3')
    const short = await lastPage('C2Cusers_3')
    await fill(10_000)
    report('last page of a short conversation', `${short.toFixed(1)} ms`)
    report('last page of one of 10,000 messages', `${(await lastPage('C2Cusers_2')).toFixed(1)} ms`)

    await one.bringToFront()
    await one.evaluate(() => {
      Object.assign(window, { heard: 0, delays: [] })
      im.on('received', messages => (window.heard += messages.length))
      // Listens in the capture phase, before the page's own handlers. `timeStamp` and
      // `performance.now()` share one clock, so the difference is the time the tap waited for the
      // main thread.
      addEventListener('pointerdown', event => window.delays.push(performance.now() - event.timeStamp), true)
    })
    // A thousand messages, ten every 50 ms, take at least 5 s. It isn't awaited yet, so that the
    // 40 taps below, 100 ms apart, fall into it.
    const flood = two.evaluate(async () => {
      for (let i = 0; i < 100; i++) {
        for (let j = 0; j < 10; j++)
          void im.sendMessage(im.create('text', { to: 'users_1', payload: { text: '哗啦啦' } }), { noUnread: true })
        await new Promise(done => setTimeout(done, 50))
      }
    })
    for (let i = 0; i < 40; i++) {
      await one.mouse.click(195, 300)
      await one.waitForTimeout(100)
    }
    await flood
    await one.waitForTimeout(300)
    const { heard, delays } = await one.evaluate(() => ({ heard: window.heard, delays: window.delays }))
    report(`longest wait of a tap during ${heard} messages in 5 s`, `${Math.max(...delays).toFixed(1)} ms`)
  } finally {
    await context.close()
    await server.close()
  }
}
