import type { Booking } from '@/common/live/api'
import type { Id, PageOf } from '@/config/request'
import type { RoomUser } from '../api'

interface OfBooking {
  subscribe_id: Id
}

declare module '@/config/request' {
  interface Api {
    'live_subscribe/home': { reply: { is_exist_subscribe: 0 | 1 } }
    'live_subscribe/index': { send: { keyword: string; page: number }; reply: PageOf<Booking> }
    /** `sub_at`: "2026-3-5 09:05:00". */
    'live_subscribe/createSubscribe': { send: { sub_at: string; title: string } }
    /** The anchor revokes the booking. */
    'live_subscribe/cancelSubscribe': { send: OfBooking }
    /** A viewer withdraws from it. */
    'live_subscribe/userCancelSubscribe': { send: OfBooking }
    'live_subscribe/visitShare': { send: OfBooking; reply: BookingLanding }
  }
}

declare module '@/kit/pages' {
  interface PageInputs {
    'pages/Live/liveBookingDetail': { query: { id: Id | undefined } }
  }
}

export interface BookingLanding {
  user: RoomUser
  subscribe: {
    title: string
    sub_at: string
    sub_intro: string
    can_subscribe: 0 | 1
    /** 1: the live has begun. */
    status: 0 | 1
    status_text: string
  }
  /** `live_status` 0: it has ended. */
  live: { live_id?: Id; live_status?: number } | null
}
