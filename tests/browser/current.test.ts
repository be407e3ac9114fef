/*
 * Checks that a list keeps its reader's place when they come back to it and new rows have appeared
 * above. The route replaces the rows of a real answer with numbered ones and notes which pages are
 * asked for. The test scrolls to row 25, leaves, puts a new row in front and returns. It runs once
 * with the browser's scroll anchoring and once without.
 */
import { expect, test } from 'vitest'
import { boxOf, openPhone, scroller, standStill } from './phone.ts'

test.each(['Chromium', 'Safari'])(
  'a list that returns shows its news without moving what the user was reading (%s)',
  async engine => {
    const { page } = await openPhone('', { as: '13800000001' })
    // Safari has no scroll anchoring.
    if (engine === 'Safari')
      await page.addInitScript(() => {
        // The app is told that no CSS feature is supported, and the style really turns anchoring
        // off. Both take effect from the reload on.
        CSS.supports = () => false
        addEventListener('DOMContentLoaded', () =>
          document.head.append(
            Object.assign(document.createElement('style'), { textContent: '* { overflow-anchor: none }' }),
          ),
        )
      })
    let ids = Array.from({ length: 40 }, (_, i) => i + 1)
    const asked: number[] = []
    await page.route('**/activity/index', async call => {
      const current_page = Number(new URLSearchParams(call.request().postData()!).get('page'))
      asked.push(current_page)
      const [first] = (await (await call.fetch()).json()).data.data
      // Page 3 takes the entries from 20 up to 30, which are the ids 21 to 30. The real first row
      // lends its other fields.
      const rows = ids.slice(current_page * 10 - 10, current_page * 10).map(id => ({ ...first, id, name: `活动${id}` }))
      await call.fulfill({ json: { code: 200, data: { data: rows, current_page, last_page: 4 } } })
    })
    await page.evaluate(() => (location.hash = '/pages/report/index?type=1'))
    await page.reload()
    const row = page.getByText('活动25', { exact: true })
    await expect
      .poll(async () => {
        await scroller(page).evaluate(element => element.scrollBy(0, 600))
        return row.count()
      })
      .toBe(1)
    await row.evaluate(element => element.scrollIntoView({ block: 'center' }))
    const { y } = await boxOf(row)

    await page.evaluate(() => (location.hash = '/pages/template/contact/contact'))
    await page.getByText('联系我们').first().waitFor()
    await standStill(page)
    // Emptied only once the other page stands still, so that requests from before the return don't
    // count.
    asked.length = 0
    // The new row pushes number 25 to the 26th place, which is still on page 3.
    ids = [99, ...ids]
    await page.goBack()
    await page.getByText('活动99', { exact: true }).waitFor({ state: 'attached' })
    expect(Math.abs((await boxOf(row)).y - y)).toBeLessThan(2)
    // The first page brings the news, the third the rows in sight. Page 2 isn't fetched between
    // them.
    expect(asked.slice(0, 2)).toEqual([1, 3])
  },
)
