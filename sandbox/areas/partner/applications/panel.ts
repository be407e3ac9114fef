/*
 * Shows the transfers in review on a card, where passing one marks the application as paid and
 * refusing it stores the reason. Either way the application leaves the status that the card
 * filters by.
 */
import { yuan } from '../../../core/money'
import { action, type PanelCard } from '../../../core/panel/card'
import { people } from '../../../core/people'
import { items } from './items'
import { markPaid } from './payment'
import { applications, statuses } from './table'

export const transfersCard: PanelCard = {
  title: 'Partner transfers',
  // The applications come in reverse table order, so the last one added is on top.
  rows: () =>
    applications
      .filter(({ status }) => status === statuses.transferInReview)
      .toReversed()
      .map(application => {
        // The card shows the partner, who may be someone other than the filer.
        const { nickname, avatar } = people.get(application.partner)!
        const { name, fee } = items[application.item]
        return {
          id: application.id,
          title: `${name} ¥${yuan(fee)}`,
          picture: avatar,
          text: `${nickname} · application ${application.id}`,
          actions: [
            action('Pass', () => markPaid(application)),
            action(
              'Refuse',
              ({ reason }) => void Object.assign(application, { status: statuses.transferRefused, remark: reason }),
              { reason: '未查到该笔转账' },
            ),
          ],
        }
      }),
}
