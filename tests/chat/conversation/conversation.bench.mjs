/*
 * Times a tap on a conversation until its newest row shows, and a typed letter until its frame,
 * then counts the rows that stay in the document after a long scroll. Two friends first write the
 * messages through chat connections of their own, then one page logs in as the reader and hands
 * each figure to `report`. All steps share that page: the visits go back to the user tab, while
 * typing and scrolling use the long conversation that is opened after them.
 */
import { logIn, median, medianMs, slowPage, timeTap } from '../../support/bench.mjs'
import { connectChat } from '../../support/chatClient.mjs'

const row = '[role=log] [id^=m]'
const chatWith = id => `#/pages/chat/chat/chat?username=users_${id}`

/** 苏念 reads two conversations: one of 20 messages and one of 10,000. */
export default async ({ browser, address, report }) => {
  const origin = address.replace(/\/$/, '')
  async function fill(account, count) {
    const friend = await connectChat(origin, account)
    await Promise.all(Array.from({ length: count }, (_, at) => friend.write('users_1401', `第${at + 1}条消息`)))
    return friend
  }
  const friends = [await fill('13800000002', 20), await fill('13800000003', 10_000)]
  const { page, client, close } = await slowPage(browser)
  await logIn(page, address, '13800001401')
  await page.goto(`${address}#/pages/tabBar/user`)
  await page.waitForSelector('.page')

  // Waits until the log has left the document. Otherwise the next visit could match `row` in the
  // old page and end its timing at once.
  async function visit(hash) {
    const time = await timeTap(page, hash, row)
    await page.waitForTimeout(500)
    await page.goBack()
    await page.waitForSelector('[role=log]', { state: 'detached' })
    return time
  }
  const typeLetters = async () => {
    await page.evaluate(() => (window.delays = []))
    await page.getByLabel('消息').pressSequentially('abcdefghijklmnopqrstuvwxyz'.repeat(2), { delay: 80 })
    return page.evaluate(() => window.delays)
  }

  try {
    // The time of this visit is dropped, so that what loads only once does not count in the
    // medians.
    await visit(chatWith(2))
    report('tap to the newest row of 20 messages', await medianMs(() => visit(chatWith(2))))
    report('tap to the newest row of 10,000 messages', await medianMs(() => visit(chatWith(3))))
    report(
      'tap to the newest row of a group of 2,000',
      await medianMs(() => visit('#/pages/chat/groupChat/chat?id=20001')),
    )

    await timeTap(page, chatWith(3), row)
    // The event's timeStamp and performance.now() run on the same clock. The animation frame
    // callback runs before the paint and the timeout within it after that, so the difference
    // includes the drawing of the letter.
    await page.evaluate(() =>
      addEventListener('keydown', ({ timeStamp }) =>
        requestAnimationFrame(() => setTimeout(() => window.delays.push(performance.now() - timeStamp))),
      ),
    )
    report('a typed letter to its frame', `${median(await typeLetters()).toFixed(0)} ms`)
    // Ten messages per 50 ms make the 200 a second. The interval is cleared in `finally`, or a
    // failed run would leave it writing.
    const flood = setInterval(() => Array.from({ length: 10 }, () => friends[1].write('users_1401', '哗啦啦')), 50)
    const delays = await typeLetters().finally(() => clearInterval(flood))
    report(
      '… while 200 messages a second arrive',
      `${median(delays).toFixed(0)} ms`,
      `longest ${Math.max(...delays).toFixed(0)} ms`,
    )

    await client.send('Emulation.setCPUThrottlingRate', { rate: 1 })
    const atFirst = await page.locator(row).count()
    await page.evaluate(async () => {
      const list = document.querySelector('[role=log]')
      while (!list.textContent.includes('暂无更多记录')) {
        // Switches between 0 and 1, because scrolling to the place where the list already stands
        // fires no scroll event.
        list.scrollTo(0, list.scrollTop ? 0 : 1)
        await new Promise(done => requestAnimationFrame(() => setTimeout(done)))
      }
    })
    report(
      'rows in the document after scrolling through 10,000',
      `${await page.locator(row).count()}`,
      `${atFirst} at first`,
    )
  } finally {
    for (const friend of friends) friend.close()
    await close()
  }
}
