/*
 * Answers the calls about a creator: their home page, their introduction, the search for users,
 * and publishing and deleting videos. The home page is put together from the live area's tables of
 * follows, bookings, rooms and replays, while the works go into the shared `videos` table.
 * Introductions are kept apart by user id and fall back to the room's text.
 */
import { pageOf, type Handlers } from '../../core/handlers'
import { people } from '../../core/people'
import { refuse } from '../../core/refuse'
import { memory } from '../../core/tables'
import { dateTime } from '../../core/time'
import { blackListed, userFollows } from '../live/audience'
import { waitingBookings } from '../live/bookings/bookings'
import { replays, summaryView } from '../live/replays/replays'
import { anchorOf, roomOf, runningLive } from '../live/rooms'
import { flag, userView } from '../live/views'
import { goods } from '../mall/goods'
import { videos } from './videos'
import { askedUser } from './watching'

/** By user id. Who hasn't written one is introduced by their live room's text. */
const intros = memory('creator intros', () => new Map<number, string>())

/**
 * Three digits derived from the id, with leading zeros kept: 4 gives '516' and 1702 gives '058'.
 */
const offsetIdOf = (id: number) => String((id * 379) % 1000).padStart(3, '0')

export const creatorActions = {
  'live_new/home': ({ user_id }, { user, origin }) => {
    // Without a `user_id` this is the caller's own page.
    const creator = askedUser(user_id, user)
    const { id } = creator
    const room = roomOf(creator)
    const booking = waitingBookings().find(({ anchorId }) => anchorId === id)
    const live = runningLive(room.id)
    // Compares person objects, not ids, so both lookups must yield the same object.
    const replay = replays(user).find(one => anchorOf(one) === creator)
    // In a follow, `userId` is the one who follows and `otherId` the one followed. The booking,
    // the running live and the replay are left undefined if there is none. On the caller's own
    // page `is_subscribe` is set whoever has subscribed.
    return {
      user: { ...userView(id, origin), intro: intros().get(id) ?? room.intro },
      follow_count: userFollows.rows.filter(({ userId }) => userId === id).length,
      fans_count: userFollows.rows.filter(({ otherId }) => otherId === id).length,
      blacklist_count: blackListed.rows.filter(({ userId }) => userId === id).length,
      is_follow: flag(userFollows.has(user.id, id)),
      live_subscribe: booking && {
        id: booking.id,
        title: booking.title,
        sub_at: dateTime(booking.at),
        sub_count: booking.subscribers.length,
        is_subscribe: flag(!user_id || booking.subscribers.includes(user.id)),
      },
      activity_live: live && summaryView(live, origin),
      history_live: replay && summaryView(replay, origin),
    }
  },
  'video/postVideoUserInfo': ({ description }, { user }) => {
    // Trimming just serves to refuse a blank text: spaces count towards the 16 and are stored.
    if (!description.trim() || description.length > 16) refuse('个人简介须为1至16字')
    intros().set(user.id, description)
    return null
  },
  'video/searchUser': ({ keyword, page, page_size }, { user, origin }) => {
    const word = keyword.trim()
    // A nickname may match in part, a number only as a whole: '1702' and '1702058' both find user
    // 1702, '170' doesn't. A blank keyword matches every nickname.
    const rows = people
      .filter(({ id, nickname }) => nickname.includes(word) || [`${id}`, `${id}${offsetIdOf(id)}`].includes(word))
      .map(({ id }) => ({
        ...userView(id, origin),
        offset_id: offsetIdOf(id),
        is_focus_user: userFollows.has(user.id, id),
      }))
    return pageOf(rows, page, Number(page_size))
  },

  'video/signature': (_, { user }) => ({ signature: btoa(`${user.id}:${crypto.randomUUID()}`) }),
  'video/release': ({ video_url, video_cover_url, title, address, permissions, goods_id }, { user }) => {
    // The piece before the first comma is dropped: ',5,7' gives 5 and 7, but '5,7' just 7.
    const goodsIds = goods_id.split(',').slice(1).map(Number)
    // Only full URLs are accepted here, while seeded videos may hold CDN paths.
    if (![video_url, video_cover_url].every(url => /^https?:\/\//.test(url))) refuse('请先上传视频')
    if (title.length < 4 || title.length > 80) refuse('视频标题长度限制为4-80个字符')
    if (goodsIds.length > 5 || !goodsIds.every(id => goods.get(id))) refuse('展示商品有误')
    // Added with the current time and no likes or shares. A permission other than '2' makes the
    // video public.
    videos.add({
      authorId: user.id,
      title,
      address,
      path: video_url,
      cover: video_cover_url,
      goodsIds,
      isPrivate: permissions === '2',
      otherLikes: 0,
      shares: 0,
      at: Date.now(),
    })
    return null
  },
  'video/deleteVideoById': ({ id }, { user }) => {
    // Every id is looked up and its owner checked before the first removal, so one wrong id
    // refuses the whole call and nothing is deleted.
    const works = id.split(',').map(one => videos.get(one) ?? refuse('视频不存在或已删除'))
    if (works.some(({ authorId }) => authorId !== user.id)) refuse('只能删除自己的视频')
    works.forEach(videos.remove)
    return null
  },
} satisfies Partial<Handlers>
