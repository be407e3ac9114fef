/*
 * Measures the app's pace over several visits in one browser and reports the median of each figure
 * in milliseconds, leaving the first visit out.
 */
import { median, rounds } from '../support/bench.mjs'
import { measurePace, paceLabels } from '../support/pace.mjs'

export default async ({ browser, address, report }) => {
  await measurePace(browser, address) // the sandbox draws its pictures on first use
  const visits = []
  for (let i = 0; i < rounds; i++) visits.push(await measurePace(browser, address))
  for (const [figure, label] of Object.entries(paceLabels))
    report(label, `${median(visits.map(visit => visit[figure])).toFixed(0)} ms`)
}
