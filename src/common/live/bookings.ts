import type { Booking } from '@/areas/live/bookings/api'
import { modal } from '@/kit/dialogs'
import { imgUrl, shareImg } from '../app'

export const bookingPicture = imgUrl('zozive_daz/static/live/booking.png')

/** The booking's page in the mini program. */
export const bookingPath = (id: Booking['id']) => `/pagesLive/live/liveBookingDetail?id=${id}`

/** Only the mini program can set a reminder. */
export const pointToMiniProgram = () => modal({ content: '请前往小程序设置提醒', cancel: false })

/** What `<ProgramShare>` sends of a booking. */
export const bookingShare = ({ id, title, qrcode }: Booking, wechatTitle = title) => ({
  card: {
    image: shareImg(bookingPicture, 500, 400, 'fill'),
    title,
    source: 'booking',
    intro: '美好事物，都分享给您',
    id,
    codeNew: '',
  },
  wechat: { title: wechatTitle, image: bookingPicture, path: bookingPath(id) },
  qrcode,
  drawsCode: true,
})
