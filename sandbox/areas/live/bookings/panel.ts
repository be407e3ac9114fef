/*
 * Shows the waiting bookings on the sandbox's panel, where a chosen person can be added to a
 * booking's subscribers.
 */
import { action, type PanelCard } from '../../../core/panel/card'
import { isCommonPerson, people } from '../../../core/people'
import { dateTime } from '../../../core/time'
import { waitingBookings } from './bookings'

export const bookingsCard: PanelCard = {
  title: 'Live bookings',
  // A function, so that each call reads the bookings and their subscriber counts afresh.
  rows: () =>
    waitingBookings().map(({ id, anchorId, title, at, subscribers }) => ({
      id,
      title: `${people.get(anchorId)!.nickname} · ${title}`,
      text: `${dateTime(at)}, booked by ${subscribers.length}`,
      actions: [
        action(
          'Book in the mini program',
          ({ user }) => {
            // The panel passes back a nickname, and the first person bearing it is taken, so
            // nicknames have to be unique. This id is the person's and hides the booking's.
            const { id } = people.find(({ nickname }) => nickname === user)!
            if (!subscribers.includes(id)) subscribers.push(id)
          },
          { user: people.filter(isCommonPerson).map(({ nickname }) => nickname) },
        ),
      ],
    })),
}
