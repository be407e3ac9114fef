import { action, type PanelCard } from '../../core/panel/card'
import { dateTime } from '../../core/time'
import { activities } from './activities'
import { hasCheckInBegun } from './checkIn/actions'
import { confirmation } from './signUp/payments'
import { signUps } from './signUps'

const delays = { 'After a second': 1000, 'After twelve': 12_000, Never: undefined }

export const activitiesCard: PanelCard = {
  title: 'Activities and camps',
  rows: () => [
    {
      id: 'confirmation',
      title: "A payment's confirmation",
      text: Object.entries(delays).find(([, delay]) => delay === confirmation().delay)?.[0],
      actions: Object.entries(delays).map(([label, delay]) => action(label, () => (confirmation().delay = delay))),
    },
    ...activities
      .filter(activity => !hasCheckInBegun(activity) && signUps.find(row => row.activity === activity.id))
      .map(activity => ({
        id: activity.id,
        title: activity.name,
        picture: `pic/${activity.face}.png`,
        text: `starts ${dateTime(activity.startsAt)}: too early to check in`,
        actions: [action('Start now', () => (activity.startsAt = Date.now()))],
      })),
  ],
}
