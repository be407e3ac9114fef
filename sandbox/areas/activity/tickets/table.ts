import { table } from '../../../core/tables'
import { scannableCodes } from '../../../services/phone/cards'
import { whenSignedUp } from '../signUps'

export const ticketStatus = { usable: 0, used: 1, givenAway: 2 } as const

export interface Ticket {
  id: number
  user: number
  /** Its staff may redeem the ticket. */
  activity: number
  status: (typeof ticketStatus)[keyof typeof ticketStatus]
}

export const tickets = table<Ticket>('tickets', () => {
  const { usable, used, givenAway } = ticketStatus
  const seeds = [
    { user: 1, status: usable },
    { user: 1, status: usable },
    { user: 2, status: usable },
    { user: 1, status: used },
    { user: 1, status: givenAway },
  ]
  return seeds.map((seed, index) => ({ id: index + 1, activity: 12, ...seed }))
})

export const ticketCode = ({ id }: Ticket, origin: string) =>
  `${origin}/web/outside?qrcode=${encodeURIComponent(`ticket?id=${id}`)}`

whenSignedUp.push(({ user }, { id, hasTicket }) => {
  if (hasTicket) tickets.add({ user, activity: id, status: ticketStatus.usable })
})

scannableCodes.set('tickets', () =>
  tickets
    .filter(({ status }) => status === ticketStatus.usable)
    .slice(-3)
    .toReversed()
    .map(ticket => ({
      label: `Ticket ${ticket.id} of user ${ticket.user}`,
      text: origin => ticketCode(ticket, origin),
    })),
)
