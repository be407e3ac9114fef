/*
 * Lists the memberships with a refund begun and offers a button that moves the refund one step
 * further.
 */
import { yuan } from '../../../core/money'
import { action, type PanelCard } from '../../../core/panel/card'
import { people } from '../../../core/people'
import { advanceRefund, isRefunded, memberships, refundSteps } from './members'

export const membershipRefundsCard: PanelCard = {
  title: 'Membership refunds',
  rows: () =>
    memberships
      .filter(({ refundTimes }) => refundTimes.length)
      .map(membership => {
        const { nickname, avatar } = people.get(membership.user)!
        // One step reached offers Approve and two offer Pay back. After all three there is no
        // button, because advanceRefund would refuse.
        const reached = membership.refundTimes.length
        return {
          id: membership.id,
          title: `${nickname}: ¥${yuan(membership.cents)}`,
          picture: avatar,
          text: refundSteps.slice(0, reached).join(' → '),
          actions: isRefunded(membership)
            ? []
            : [action(reached === 1 ? 'Approve' : 'Pay back', () => advanceRefund(membership))],
        }
      }),
}
