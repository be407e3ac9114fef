/*
 * Offers an operator the community actions that no member request performs: admitting, adding a
 * crowd, choosing reward tiers, judging applications and paying out exchanges. The actions change
 * the same tables and settings that the request handlers read, so a result shows in the next
 * answer. An application or exchange leaves the card once it is judged or paid.
 */
import { action, type PanelCard } from '../../core/panel/card'
import { people } from '../../core/people'
import { refuse } from '../../core/refuse'
import { admit, members } from './members'
import { applications, approve, reject } from './points/applications'
import { exchanges, exchangeSettings, rewardName, tierSets } from './points/exchanges'
import { addCrowd } from './rankings/movements'

function admitByNumber({ mobile }: { mobile: string }) {
  // The `mobile &&` test keeps an empty input from matching a person whose number is empty. The
  // next line reads `user.id`, so this relies on `refuse` not returning.
  const user = people.find(person => mobile && person.mobile === mobile) ?? refuse('Nobody has this number.')
  if (members.get(user.id)) refuse('This user is a member already.')
  admit(user)
}

export const communityCard: PanelCard = {
  title: 'Community',
  // A function, so that titles and waiting rows are worked out from the tables at the time of the
  // call.
  rows: () => [
    {
      id: 'members',
      title: `${members.all.length} members`,
      actions: [action('Admit', admitByNumber, { mobile: '13800000001' }), action('Add 2,000', () => addCrowd(2000))],
    },
    {
      id: 'tiers',
      title: `Reward tiers: ${exchangeSettings().offered}`,
      actions: [
        action('Offer', ({ tiers }) => Object.assign(exchangeSettings(), { offered: tiers }), {
          tiers: Object.keys(tierSets),
        }),
      ],
    },
    ...applications
      .filter(({ status }) => status === 'waiting')
      .map(application => ({
        id: `application ${application.id}`,
        title: `${people.get(application.user)!.nickname} applies for ${application.points} points`,
        text: application.reason,
        actions: [
          action('Approve', () => approve(application)),
          action('Reject', ({ reason }) => reject(application, reason), { reason: '请补充活动现场的照片' }),
        ],
      })),
    ...exchanges
      .filter(({ paidAt }) => !paidAt)
      .map(exchange => ({
        id: `exchange ${exchange.id}`,
        title: `${people.get(exchange.user)!.nickname} exchanged ${exchange.points} points`,
        text: rewardName(exchange),
        actions: [action('Pay out', () => (exchange.paidAt = Date.now()))],
      })),
  ],
}
