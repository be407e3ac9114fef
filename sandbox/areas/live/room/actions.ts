/*
 * Serves the live room's page: opening it, counting views and likes, sharing, signing in and
 * following. A room outlasts its lives, so handlers first resolve the room id to the running live,
 * or take a history id to reach a replay instead. Visits are the shared record: `show`,
 * `shareVisit` and `shareShow` add them, and the invitation count is read from them. Checks come
 * before changes, so a refused request leaves no visit, like or signature behind.
 */
import { pageOf, type Handlers } from '../../../core/handlers'
import { findPerson, picture, profileOf } from '../../../core/people'
import { refuse } from '../../../core/refuse'
import { streamUrls } from '../../../services/streams'
import { blackListed, muted, onlineCount, recordVisit, signIns, userFollows, visits } from '../audience'
import { startCounting } from '../lines'
import { giftViews } from '../money/gifts'
import { anchorOf, groupOf, lives, requireLive, rooms, runningLive } from '../rooms'
import { requireReplay, viewCountOf } from '../replays/replays'
import { flag, shelfView, userView } from '../views'

const amounts = (...values: number[]) => values.map(value => ({ value }))

export const roomActions = {
  'live_new/show': ({ live_id }, { user, origin, test }) => {
    const room = rooms.get(live_id) ?? refuse('直播间不存在')
    const live = runningLive(live_id) ?? refuse('直播已结束')
    // Must precede the visit below, or a black-listed viewer would be recorded as having come in.
    if (blackListed.has(room.anchorId, user.id)) refuse('您已被主播加入黑名单')
    // The hall reads a locked room's record before it checks who may watch: there only "shareShow" proves a visit.
    if (user.id !== room.anchorId && !live.scope) recordVisit(live, user.id)
    startCounting(live, test)
    // Takes the sign-in added last for this live; with none, `last_signin` becomes null.
    const signIn = signIns.filter(({ historyId }) => historyId === live.id).at(-1)
    // Intro, cover and notice belong to the room, while stream, scope and counts belong to this
    // live. Goods to give, link and sign-in are null when there are none.
    return {
      live_id: room.id,
      history_id: live.id,
      chatroom_id: Number(groupOf(live, test)),
      scope: live.scope,
      user: userView(room.anchorId, origin),
      play_url: streamUrls(live.stream, origin),
      video_image: picture(room.cover, origin),
      live_intro: room.intro,
      qrcode: `${origin}/web/outside?qrcode=${encodeURIComponent(`live?live_id=${room.id}`)}`,
      notice_switch: flag(room.notice.isOn),
      notice_image: room.notice.picture && picture(room.notice.picture, origin),
      like_count: live.likes,
      view_count: live.views,
      is_banmsg: flag(muted.has(room.anchorId, user.id)),
      is_follow: flag(userFollows.has(user.id, room.anchorId)),
      lianmai: live.link
        ? {
            partner_user: profileOf(findPerson(live.link.partnerId), origin),
            partner_history: { play_url: streamUrls(live.link.stream, origin) },
          }
        : null,
      last_signin: signIn
        ? { sid: signIn.id, is_signin: flag(signIn.signed.some(one => one.userId === user.id)) }
        : null,
      giref_goods: shelfView(room, origin).find(({ is_giref }) => is_giref)?.goods ?? null,
      gift_conf: giftViews(origin),
      recharge_conf: amounts(6, 30, 68, 128, 328),
      redbag_give_conf: amounts(1, 5.2, 6.66, 18.8, 66),
    }
  },
  'live_new/view': ({ live_id, history_id }, { test, visitor }) => {
    // A history id means a replay: its view is counted here and nobody is online. The branch for a
    // running live only reads its counts.
    if (history_id) {
      const ended = requireReplay(history_id, visitor)
      // Raised before the total is taken, so the answer includes this view: 40 live views and 2
      // replay views give 43.
      ended.replay.views++
      return { view_count: viewCountOf(ended), online_count: 0 }
    }
    const live = requireLive(live_id)
    return { view_count: live.views, online_count: onlineCount(live, test) }
  },
  'live_new/like': ({ live_id, count = '', history_id }, { visitor }) => {
    // A replay gains one like per request whatever `count` says. A running live adds the number
    // sent, so "12" adds 12, while a missing count or one of five digits is refused.
    if (history_id) requireReplay(history_id, visitor).replay.likes++
    else requireLive(live_id).likes += /^\d{1,4}$/.test(count) ? Number(count) : refuse('点赞数有误')
    return null
  },
  'live_new/goodsIndex': ({ live_id, page }, { origin }) =>
    pageOf(shelfView(rooms.get(live_id) ?? refuse('直播间不存在'), origin), page),

  'live_new/share': ({ live_id }) => {
    // Falls back to the room's most recently added live, so a room can still be shared after its
    // live has ended.
    const latest = runningLive(live_id) ?? lives.all.findLast(({ roomId }) => String(roomId) === live_id)
    if (!latest) return refuse('直播间还未开播')
    latest.shares++
    return null
  },
  'live_new/shareVisit': ({ live_id, share_user_id }, { user }) => {
    const live = requireLive(live_id)
    const sharer = findPerson(share_user_id)
    // `??=` keeps the first sharer, so opening a second person's link does not move the
    // invitation. Opening one's own link records nothing.
    if (sharer !== user) recordVisit(live, user.id).sharerId ??= sharer.id
    return null
  },
  'live_new/shareShow': ({ live_id }, { user }) => {
    const live = runningLive(live_id)
    // Covers the locked rooms for which `show` records no visit. The anchor and black-listed
    // people are left out.
    if (live && anchorOf(live) !== user && !blackListed.has(anchorOf(live).id, user.id)) recordVisit(live, user.id)
    // Undefined when nothing is running; it then matches no visit and the count is 0.
    const historyId = live?.id
    return { invite_total_count: visits.filter(one => one.historyId === historyId && one.sharerId === user.id).length }
  },

  'live_signin/submit': ({ sid }, { user }) => {
    const signIn = signIns.get(sid) ?? refuse('签到不存在')
    // A sign-in has no end of its own: it closes with its live, which must therefore still be in
    // the table.
    if (lives.get(signIn.historyId)!.endedAt) refuse('签到已结束')
    if (signIn.signed.some(({ userId }) => userId === user.id)) refuse('您已签到')
    signIn.signed.push({ userId: user.id, at: Date.now() })
    return null
  },

  'video/addFocus': ({ id }, { user }) => {
    const other = findPerson(id)
    if (other === user) refuse('不能关注自己')
    userFollows.add(user.id, other.id)
    return null
  },
  'video/cancelFocus': ({ id }, { user }) => {
    userFollows.remove(user.id, Number(id))
    return null
  },
} satisfies Partial<Handlers>
