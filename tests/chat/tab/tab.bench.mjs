/*
 * Times the first tap on the chat tab until its rows appear, for an account with 10 conversations
 * and one with 1000. The conversations are written through a chat client first, and each timing
 * then runs in a newly opened page.
 */
import { logIn, medianMs, slowPage, timeTap } from '../../support/bench.mjs'
import { connectChat } from '../../support/chatClient.mjs'

/** Both accounts start without conversations. */
const cases = [
  ['13800003003', 10],
  ['13800003004', 1000],
]

export default async ({ browser, address, report }) => {
  /** The first opening after a launch. The app preloads the tab's code when it is idle. */
  async function openTab(account) {
    const { page, close } = await slowPage(browser)
    try {
      await logIn(page, address, account)
      await page.goto(`${address}#/pages/tabBar/user`, { waitUntil: 'networkidle' })
      // Waits until the tab's code has been fetched, so that its download is not part of the time.
      await page.waitForFunction(() =>
        performance.getEntriesByType('resource').some(({ name }) => name.includes('/chatNew-')),
      )
      await page.waitForTimeout(1000)
      return await timeTap(page, 'nav button:nth-child(3)', '[role=listitem]')
    } finally {
      await close()
    }
  }

  for (const [account, count] of cases) {
    const phone = await connectChat(address.replace(/\/$/, ''), account)
    // Each message goes to a different neighbour, so the number of messages is also the number of
    // conversations.
    await Promise.all(Array.from({ length: count }, (_, at) => phone.write(`neighbour_${at + 1}`, '你好')))
    phone.close()
    report(`tap on the chat tab to its rows, ${count} conversations`, await medianMs(() => openTab(account)))
  }
}
