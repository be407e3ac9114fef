import { modal } from '@/kit/dialogs'
import { imgUrl } from '../pictures/address'
import { cardPicture } from '../share/outside'
import type { Booking } from './api'

export const bookingPicture = imgUrl('zozive_daz/static/live/booking.png')

/** The booking's page in the mini program. */
export const bookingPath = (id: Booking['id']) => `/pagesLive/live/liveBookingDetail?id=${id}`

/** Only the mini program can set a reminder. */
export const pointToMiniProgram = () => modal({ content: '请前往小程序设置提醒', cancel: false })

/** What `<ContentShare>` sends of a booking. */
export const bookingShare = ({ id, title, qrcode }: Booking) => ({
  card: {
    image: cardPicture(bookingPicture),
    title,
    source: 'booking',
    intro: '美好事物，都分享给您',
    id,
  },
  wechat: { title, image: cardPicture(bookingPicture), path: bookingPath(id) },
  qrcode,
  drawsCode: true,
})
