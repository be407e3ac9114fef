/*
 * Lists the red packets that are still open, last added first, with a button that ages one by a
 * day.
 */
import { yuan } from '../../../core/money'
import { isEmpty, refundExpired } from '../../../core/packets'
import { action, type PanelCard } from '../../../core/panel/card'
import { people } from '../../../core/people'
import { day } from '../../../core/time'
import { packets, progressText } from './packets'

/** Lets a tester make an open packet expire. */
export const chatPacketsCard: PanelCard = {
  title: 'Red packets in chats',
  rows: () =>
    packets
      .filter(packet => !packet.isExpired && !isEmpty(packet))
      .toReversed()
      .map(packet => ({
        id: packet.id,
        title: `${people.get(packet.senderId)!.nickname} · ${packet.greeting} · ${yuan(packet.total)}`,
        picture: 'pic/red-envelope.png',
        text: progressText(packet),
        actions: [
          action('Let 24 hours pass', () => {
            // Makes the packet at least 24 hours old. This has to happen before refundExpired
            // runs, which then settles it at once.
            packet.sentAt -= day
            refundExpired(packets)
          }),
        ],
      })),
}
