/*
 * Runs a broadcast from the anchor's side. Settings made beforehand are kept on the room;
 * `live_new/start` turns them into a live, resets the ones meant for a single broadcast and
 * returns the address to push to. While it runs, its scope, the goods on the shelf and the sign-in
 * rounds can be changed, and `live_new/end` closes it and returns the settlement. Sign-ins can be
 * exported as a spreadsheet.
 */
import type { Scope } from '@/common/live/api'
import type { Handlers } from '../../../core/handlers'
import { people, picture } from '../../../core/people'
import { refuse } from '../../../core/refuse'
import { dateTime } from '../../../core/time'
import { keepSpreadsheet } from '../../../services/cdn/spreadsheets'
import { pushUrl } from '../../../services/streams'
import { signIns } from '../audience'
import { beginBooking } from '../bookings/bookings'
import { closeLinkOf, liveOf } from '../link/links'
import { groupOf, lives, ownLive, replayOf, requireLive, roomOf } from '../rooms'
import { settlementOf } from './settlement'

export const anchorActions = {
  'live_new/startShow': (_, { user }) => {
    if (liveOf(user)) refuse('您当前正在直播', 1100)
    const room = roomOf(user)
    return {
      live_id: room.id,
      is_credentials: room.isVerified ? 1 : 0,
      is_start_auth: room.mayStart ? 1 : 0,
      start_auth_intro: '成为澄岫会员或入驻商家后即可开播，如有疑问请联系客服。',
      live_image: room.cover,
      live_intro: room.intro,
    }
  },
  'live_new/startUpdate': ({ intro, image, notice_switch, notice_image }, { user }) => {
    const room = roomOf(user)
    if (!room.isVerified) refuse('请先完成实名认证')
    // Blanks alone are refused, but blanks around the text count towards the 20.
    if (!intro.trim() || intro.length > 20) refuse('直播简介须为1至20字')
    Object.assign(room, { intro, cover: image, notice: { isOn: notice_switch === '1', picture: notice_image } })
    return null
  },
  'live_new/start': (_, { user, test }) => {
    // All three checks come before `lives.add`, so a refused start leaves no row behind.
    const room = roomOf(user)
    if (!room.mayStart) refuse('您还未获得开播权限')
    if (!room.isVerified) refuse('请先完成实名认证')
    if (liveOf(user)) refuse('您当前正在直播', 1100)
    // The stream name contains the id, which exists once the row is added, so it starts empty.
    // `nextScope` brings in the scope and password chosen beforehand.
    const live = lives.add({
      roomId: room.id,
      stream: '',
      startedAt: Date.now(),
      ...room.nextScope,
      views: 0,
      likes: 0,
      shares: 0,
    })
    // Must come before pushUrl, which needs the name. A live with id 7 gets `live_7`.
    live.stream = `live_${live.id}`
    beginBooking(user.id, live.id)
    // The notice and the chosen scope hold for one broadcast. Without this reset the next one
    // would start with the same password.
    room.notice.isOn = false
    room.nextScope = { scope: 0, password: '' }
    return { push_url: pushUrl(live.stream), chatroom_id: Number(groupOf(live, test)), history_id: live.id }
  },
  'live_new/end': (_, { user }) => {
    const live = requireLive(roomOf(user).id)
    closeLinkOf(user)
    // The end time and the replay are set before settlementOf receives the live. The end time is
    // also what `live_signin/publish` tests.
    live.endedAt = Date.now()
    live.replay = replayOf(roomOf(user))
    return { settle_info: settlementOf(live) }
  },

  'live_new/setScope': ({ history_id, scope, passwd }, { user }) => {
    if (!/^[0-3]$/.test(scope)) refuse('观看范围有误')
    if (scope === '3' && !/^\d{6}$/.test(passwd)) refuse('密码须为六位数字')
    // A password is kept for scope 3 alone, so changing to another scope clears the old one.
    const chosen = { scope: Number(scope) as Scope, password: scope === '3' ? passwd : '' }
    // `'0'` means that no broadcast is running yet: the choice waits on the room until
    // `live_new/start`. Any other id changes that live at once.
    if (history_id === '0') roomOf(user).nextScope = chosen
    else Object.assign(ownLive(history_id, user), chosen)
    return null
  },
  'live_new/goodsUpdate': ({ goods_id, is_top, is_giref }, { user }) => {
    const { shelf } = roomOf(user)
    const entry = shelf.find(({ goodsId }) => String(goodsId) === goods_id) ?? refuse('商品已下架')
    // One piece is pinned and one explained at a time.
    for (const other of shelf) {
      // Clears the whole shelf, the chosen entry included, which gets its own flags just below.
      // With A pinned and explained, pinning B without explaining it unpins A but leaves A
      // explained.
      if (is_top === '1') other.isTop = false
      if (is_giref === '1') other.isExplained = false
    }
    Object.assign(entry, { isTop: is_top === '1', isExplained: is_giref === '1' })
    return null
  },

  'live_signin/publish': ({ history_id }, { user }) => {
    const live = ownLive(history_id, user)
    if (live.endedAt) refuse('直播已结束')
    // Each call opens a new, empty round, so one live can have several.
    return { sid: signIns.add({ historyId: live.id, signed: [] }).id }
  },
  'live_signin/export': ({ history_id }, { user, origin }) => {
    const live = ownLive(history_id, user)
    const rounds = signIns.filter(({ historyId }) => historyId === live.id)
    if (!rounds.length) refuse('还没有发起过签到')
    // Rounds are numbered from 1 in table order. One that nobody signed adds no rows but keeps its
    // number, so the sheet can go from 1 to 3.
    const rows = rounds.flatMap(({ signed }, round) =>
      signed.map(({ userId, at }) => [round + 1, userId, people.get(userId)!.nickname, dateTime(at)]),
    )
    return { file_url: picture(keepSpreadsheet('签到记录', ['轮次', '用户号', '昵称', '签到时间'], rows), origin) }
  },
} satisfies Partial<Handlers>
