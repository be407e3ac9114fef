import { pageOf, type Handlers } from '../../../core/handlers'
import { people } from '../../../core/people'
import { refuse } from '../../../core/refuse'
import { findActivity } from '../activities'
import './art'
import { ticketCode, tickets, ticketStatus, type Ticket } from './table'

function checkUsable({ status }: Ticket) {
  if (status === ticketStatus.used) refuse('该票券已核销')
  if (status === ticketStatus.givenAway) refuse('该票券已转赠')
}

export const ticketActions = {
  'ticket/index': ({ page, source_key }, { user, origin }) => {
    const rows = tickets
      .filter(ticket => ticket.user === user.id && (!source_key || String(ticket.activity) === source_key))
      .toSorted((a, b) => a.status - b.status || b.id - a.id)
      .map(ticket => ({ id: ticket.id, status: ticket.status, qrcode: ticketCode(ticket, origin) }))
    return pageOf(rows, page)
  },
  /** The receiver gets a new ticket, so that a picture of the giver's code is worthless. */
  'ticket/give': ({ id, user_id }, { user }) => {
    const ticket = tickets.find(row => String(row.id) === id && row.user === user.id) ?? refuse('票券不存在')
    const receiver = people.get(user_id) ?? refuse('受赠人不存在')
    if (receiver.id === user.id) refuse('不能转赠给自己')
    checkUsable(ticket)
    ticket.status = ticketStatus.givenAway
    tickets.add({ user: receiver.id, activity: ticket.activity, status: ticketStatus.usable })
    return null
  },
  'ticket/use': ({ id }, { user }) => {
    const ticket = tickets.get(id) ?? refuse('票券不存在')
    if (!findActivity(ticket.activity).staff.includes(user.id)) refuse('您没有核销权限')
    checkUsable(ticket)
    ticket.status = ticketStatus.used
    return null
  },
} satisfies Partial<Handlers>
