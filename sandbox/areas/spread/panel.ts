/*
 * Shows the eight newest activities on the panel, with actions that shift one in time so its
 * stages can be tried without waiting.
 */
import { action, type PanelCard } from '../../core/panel/card'
import { dateTime, minute } from '../../core/time'
import { outings, signUpsFor, statusOf, type Outing } from './outings'

/** Moves the whole activity, so that its start or its end is this many minutes away. */
function move(outing: Outing, edge: 'startsAt' | 'endsAt', minutes: number) {
  // Rounded down to whole seconds. A start at 12:00:00, moved at 12:30:00.5 to 10 minutes ahead,
  // shifts by 2400 seconds to 12:40:00. Both ends get the same shift, so the length stays.
  const shift = Math.floor((Date.now() + minutes * minute - outing[edge]) / 1000) * 1000
  outing.startsAt += shift
  outing.endsAt += shift
}

export const outingsCard: PanelCard = {
  title: 'Regional activities',
  rows: () =>
    outings.all
      .toSorted((a, b) => b.madeAt - a.madeAt)
      .slice(0, 8)
      .map(outing => ({
        id: outing.id,
        title: outing.name,
        text: `${['upcoming', 'under way', 'over'][statusOf(outing)]} · starts ${dateTime(outing.startsAt)} · sign-ups: ${signUpsFor(outing).length}`,
        actions: [
          action('Starts in 10 minutes', () => move(outing, 'startsAt', 10)),
          action('Began 10 minutes ago', () => move(outing, 'startsAt', -10)),
          action('Ended a minute ago', () => move(outing, 'endsAt', -1)),
        ],
      })),
}
