import { imgUrl } from '@/common/pictures/address'
import { bookingPicture } from '@/common/live/bookings'
import type { HallRow } from './api'

const replayCard = {
  route: 'pages/Live/history',
  video_intro: '澄岫直播间',
  video_image: imgUrl('zozive_daz/static/live/jcbg.png'),
} as const
const bookingCard = {
  route: 'pages/Live/liveBooking',
  video_intro: '澄岫直播预约',
  video_image: bookingPicture,
} as const

export type HallEntry = HallRow | typeof replayCard | typeof bookingCard

export const isRunning = ({ status }: HallRow) => status === 1

/** The rows, with the cards before the first live that has ended. Without such a live there are no cards. */
export function withCards(rows: HallRow[], hasBookings: boolean): HallEntry[] {
  const at = rows.findIndex(({ status }) => status === 0)
  if (at < 0) return rows
  return [...rows.slice(0, at), replayCard, ...(hasBookings ? [bookingCard] : []), ...rows.slice(at)]
}
