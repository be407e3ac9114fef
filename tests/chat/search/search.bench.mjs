/*
 * Measures searching in a large group on a slowed page. It first fills the group with 10,000
 * messages through a chat client, then times the way from the settings to the first hit, and
 * finally the delay of single letters in the message search and in a member picker. The page is
 * closed even if a step fails.
 */
import { logIn, median, slowPage, timeTap } from '../../support/bench.mjs'
import { connectChat } from '../../support/chatClient.mjs'

const top = '.page:not(.under)'

/** 顾清和 searches the group of 2,000 after 10,000 messages, and then its members. */
export default async ({ browser, address, report }) => {
  const writer = await connectChat(address.replace(/\/$/, ''), '13800000005')
  await Promise.all(Array.from({ length: 10_000 }, (_, at) => writer.write('20001', `address ${at}`, 'GROUP')))
  writer.close()

  const { page, close } = await slowPage(browser)
  // Adding a boolean counts 1 for each matching frame. The listener must be in place before the
  // login, or a socket opened there would be missed.
  let calls = 0
  page.on('websocket', socket =>
    socket.on('framesent', ({ payload }) => (calls += payload.includes('"getMessageList"'))),
  )
  await logIn(page, address, '13800001402')

  /** From each key to the frame that shows its rows. */
  async function typeLetters(letters) {
    await page.evaluate(() => (window.delays = []))
    const field = page.locator(`${top} input[enterkeyhint=search]`)
    for (const letter of letters) {
      // The animation frame callback runs before the browser paints and the timeout inside it
      // afterwards, so the measured time includes drawing the rows.
      await field.evaluate((input, letter) => {
        const from = performance.now()
        input.value += letter
        input.dispatchEvent(new Event('input'))
        return new Promise(done =>
          requestAnimationFrame(() => setTimeout(() => done(window.delays.push(performance.now() - from)))),
        )
      }, letter)
    }
    const delays = await page.evaluate(() => window.delays)
    return [`${median(delays).toFixed(0)} ms`, `longest ${Math.max(...delays).toFixed(0)} ms`]
  }

  try {
    await page.goto(`${address}#/pages/chat/groupChat/groupInfo?groupId=20001`)
    await page.getByText('群聊设置(2000)').waitFor()
    // The clock covers the tap, loading the history and the first hit, and the query is typed
    // without waiting for the load.
    const from = performance.now()
    await page.getByText('查找聊天记录').dispatchEvent('click')
    await page.getByPlaceholder('搜索').fill('a')
    await page.locator(`${top} time`).first().waitFor()
    report(
      '查找聊天记录, tapped at once, to the first hit among 10,000',
      `${(performance.now() - from).toFixed(0)} ms`,
      `${calls} calls`,
    )
    // The field already holds "a", so these letters complete "address 123" one by one.
    report('a typed letter to its rows there', ...(await typeLetters('ddress 123')))

    await timeTap(page, '#/pages/chat/groupChat/delMember?id=20001', `${top} [role=checkbox]`)
    report('a typed letter to its rows in a picker over 2,000', ...(await typeLetters('赵一诺')))
  } finally {
    await close()
  }
}
