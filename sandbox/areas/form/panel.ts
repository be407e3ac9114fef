/*
 * Shows the work log in the panel, last entry first, pairing the title of each log field with the
 * answer stored under its key.
 */
import type { PanelCard } from '../../core/panel/card'
import { people } from '../../core/people'
import { dateTime } from '../../core/time'
import { logEntries, logFields } from './log'

export const workLogCard: PanelCard = {
  title: 'Work log',
  // Reverses a copy, so the table itself stays in order.
  rows: () =>
    logEntries.all.toReversed().map(({ id, user, at, answers }) => ({
      id,
      title: `${people.get(user)?.nickname} · ${dateTime(at)}`,
      text: logFields()
        .map(({ key, title }) => `${title}: ${answers[key]}`)
        .join(' · '),
    })),
}
