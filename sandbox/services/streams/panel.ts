/*
 * Shows the running streams with their viewer counts, then the cut names. Cutting unpublishes a
 * stream, so its name moves from the first list to the second.
 */
import { action, type PanelCard } from '../../core/panel/card'
import { cutNames, cutStream, restoreStream, streams } from './store'

export const streamsCard: PanelCard = {
  title: 'Streams',
  rows: () => [
    ...[...streams().values()].map(({ name, viewers }) => ({
      id: name,
      title: name,
      text: `${viewers.size} watching`,
      actions: [action('Cut', () => cutStream(name))],
    })),
    ...cutNames().map(name => ({
      id: name,
      title: name,
      text: 'Cut: players and pusher give up after 15 s',
      actions: [action('Restore', () => restoreStream(name))],
    })),
  ],
}
