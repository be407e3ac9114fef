import { table } from '../../../core/tables'
import { day, minute } from '../../../core/time'
import { regulars } from '../audience'
import { timeIn } from '../earlier'

export interface Booking {
  id: number
  anchorId: number
  title: string
  at: number
  subscribers: number[]
  /** The live that began it. */
  historyId?: number
}

/** 1 to 3 wait: user 1 has booked 2 and holds 3. 4 has begun, and 5 is over. */
export const bookings = table<Booking>('live bookings', () => {
  const evening = (days: number) => timeIn(101, 0) + (days + 1) * day
  return [
    { id: 1, anchorId: 1701, title: '古树春茶新品首发', at: evening(1), subscribers: [...regulars] },
    { id: 2, anchorId: 1702, title: '沃柑最后一批，果园清树', at: evening(2), subscribers: [1, 1712, 1714] },
    { id: 3, anchorId: 1, title: '一起画洱海的日落', at: evening(3), subscribers: [2, 1711] },
    { id: 4, anchorId: 1701, title: '春茶头采', at: Date.now() - 95 * minute, subscribers: [1711], historyId: 1 },
    { id: 5, anchorId: 1701, title: '跟我上山采明前茶', at: timeIn(102, 0), subscribers: [1], historyId: 102 },
  ]
})

/** The soonest first. */
export const waitingBookings = () => bookings.filter(({ historyId }) => !historyId).sort((a, b) => a.at - b.at)

/** An anchor's next start begins their soonest booking. */
export function beginBooking(anchorId: number, historyId: number) {
  const booking = waitingBookings().find(one => one.anchorId === anchorId)
  if (booking) booking.historyId = historyId
}
