import { countSlowFrames, logIn, medianMs, slowPage, timeTap } from '../support/bench.mjs'

/** Leads 2,000 members. The first has sold thirty goods, the second one. */
const leader = '13800002902'
const [withThirtyCharts, withOneChart] = [290261, 290262]
const member = '[data-route$="cbeanNew/index"] article'

async function timeOn(browser, address, { as, hash, target, opened }) {
  const { page, close } = await slowPage(browser)
  await logIn(page, address, as)
  await page.goto(address + hash)
  await target(page).evaluate(element => (element.id = 'target'))
  await page.waitForTimeout(1500)
  const ms = await timeTap(page, '#target', opened)
  await close()
  return ms
}

export default async ({ browser, address, report }) => {
  const median = step => medianMs(() => timeOn(browser, address, step))
  report(
    '我的社群 to the first member',
    await median({
      as: '13800000003',
      hash: '#/pages/tabBar/user',
      target: page => page.getByText('我的社群', { exact: true }),
      opened: member,
    }),
  )
  report(
    'frames over 32 ms, 2,000 members',
    await countSlowFrames(browser, address, {
      as: leader,
      hash: '#/pages/cbean/cbeanNew/index',
      row: member,
      count: 2000,
    }),
  )
  for (const [charts, uid] of [
    ['30 charts', withThirtyCharts],
    ['1 chart', withOneChart],
  ])
    report(
      `a switch to 90 days, ${charts}`,
      await median({
        as: leader,
        hash: `#/pages/cbean/cbeanNew/achievement?uid=${uid}`,
        target: page => page.getByText('近90天').first(),
        opened: 'svg[viewBox="0 0 90 1"]',
      }),
    )
}
