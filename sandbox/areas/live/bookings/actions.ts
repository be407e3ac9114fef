/*
 * Lets an anchor announce a live ahead of time and withdraw it, and lets users list bookings, drop
 * out of one or open a shared one. Most requests see just the waiting bookings, those that no live
 * has begun. Once beginBooking has set a historyId, a booking can be reached here through
 * visitShare alone.
 */
import { pageOf, type Handlers } from '../../../core/handlers'
import { people } from '../../../core/people'
import { refuse } from '../../../core/refuse'
import { dateTime, hour } from '../../../core/time'
import { lives, roomOf } from '../rooms'
import { flag, isFoundBy, userView } from '../views'
import { bookings, waitingBookings } from './bookings'

/** "2026-3-5 09:05:00", in China's zone. */
function parseTime(text: string) {
  // The leading comma skips the whole match, which Number turns into NaN. What stays in rest is
  // day, hour and minute, in the order Date.UTC takes them.
  const [, year, month, ...rest] = (
    /^(\d{4})-(\d\d?)-(\d\d?) (\d\d):(\d\d):00$/.exec(text) ?? refuse('开播时间有误')
  ).map(Number)
  // Date.UTC counts months from 0, and China's clock is 8 hours ahead, so the example above
  // becomes 01:05 UTC on 5 March.
  return Date.UTC(year!, month! - 1, ...rest) - 8 * hour
}
/**
 * Ids are compared as text because the request sends text. A booking that has begun is refused
 * just like an unknown one.
 */
const requireWaiting = (id: string) =>
  waitingBookings().find(one => String(one.id) === id) ?? refuse('预约不存在或已开播')

export const bookingActions = {
  'live_subscribe/home': () => ({ is_exist_subscribe: flag(waitingBookings().length) }),
  'live_subscribe/index': ({ keyword, page }, { user, origin }) => {
    // Each booking's anchor must be in people, or the lookup in the filter fails.
    const rows = waitingBookings()
      .filter(({ anchorId }) => isFoundBy(keyword, people.get(anchorId)!))
      .map(({ id, anchorId, title, at, subscribers }) => ({
        id,
        title,
        sub_at: dateTime(at),
        sub_count: subscribers.length,
        is_self: flag(anchorId === user.id),
        is_subscribe: flag(subscribers.includes(user.id)),
        qrcode: `${origin}/web/outside?qrcode=${encodeURIComponent(`live_subs?id=${id}`)}`,
      }))
    return pageOf(rows, page)
  },
  'live_subscribe/createSubscribe': ({ sub_at, title }, { user }) => {
    if (!roomOf(user).isVerified) refuse('请先完成实名认证')
    if (!roomOf(user).mayStart) refuse('您还未获得开播权限')
    if (!title.trim() || title.length > 20) refuse('直播主题须为1至20字')
    const at = parseTime(sub_at)
    if (at <= Date.now()) refuse('开播时间须晚于当前时间')
    // parseTime gives whole minutes, so equal times mean the same minute. Other anchors may book
    // that minute too.
    if (waitingBookings().some(one => one.anchorId === user.id && one.at === at)) refuse('您已预约过这个时间')
    bookings.add({ anchorId: user.id, title, at, subscribers: [] })
    return null
  },
  'live_subscribe/cancelSubscribe': ({ subscribe_id }, { user }) => {
    // It must exist and wait before its owner is checked, so a begun booking can't be withdrawn,
    // even by its anchor.
    const booking = requireWaiting(subscribe_id)
    if (booking.anchorId !== user.id) refuse('只能撤销自己的预约')
    bookings.remove(booking)
    return null
  },
  'live_subscribe/userCancelSubscribe': ({ subscribe_id }, { user }) => {
    const booking = requireWaiting(subscribe_id)
    if (!booking.subscribers.includes(user.id)) refuse('您还没有预约')
    booking.subscribers = booking.subscribers.filter(id => id !== user.id)
    return null
  },
  'live_subscribe/visitShare': ({ subscribe_id }, { visitor, origin }) => {
    // This looks through all bookings, since a shared link may be opened after the start. Booking
    // 4, for example, leads to live 1 if that is still on record. The visitor may be unknown, and
    // then counts as somebody other than the anchor.
    const { anchorId, title, at, historyId } = bookings.get(subscribe_id) ?? refuse('预约不存在')
    const live = lives.get(historyId)
    return {
      user: userView(anchorId, origin),
      subscribe: {
        title,
        sub_at: dateTime(at),
        sub_intro: live ? '直播已开始' : '开播后将自动进入直播间',
        can_subscribe: flag(!live && anchorId !== visitor?.id),
        status: flag(live),
        status_text: live ? '已开播' : '未开播',
      },
      live: live ? { live_id: live.roomId, live_status: flag(!live.endedAt) } : null,
    }
  },
} satisfies Partial<Handlers>
