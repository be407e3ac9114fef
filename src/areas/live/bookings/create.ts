import { sendOnce } from '@/common/data/sendOnce'
import { request, Unanswered, type Api } from '@/config/request'
import { session } from '@/config/session'

type NewBooking = Api['live_subscribe/createSubscribe']['send']

/** Year to minute as numbers: the host writes with leading zeros what it was sent without. */
const minuteOf = (time: string) => time.match(/\d+/g)?.slice(0, 5).map(Number).join()
const isSame = (one: NewBooking, other: NewBooking) =>
  one.title.trim() === other.title.trim() && minuteOf(one.sub_at) === minuteOf(other.sub_at)

async function find(booking: NewBooking) {
  const keyword = session.user?.nickname ?? ''
  for (let page = 1; ; page++) {
    const { code, data } = await request('live_subscribe/index', { keyword, page }, { isReturn: 1 })
    if (code !== 200) throw new Unanswered('failed')
    const found = data?.data?.find(row => row.is_self === 1 && isSame(row, booking))
    if (found || !(page < data?.last_page)) return found
  }
}

/** Returns what creates a booking. The hall doesn't show bookings, so after a lost reply it is looked for at the host. */
export const bookingCreator = () =>
  sendOnce<NewBooking>({ send: booking => request('live_subscribe/createSubscribe', booking), find, isSame })
