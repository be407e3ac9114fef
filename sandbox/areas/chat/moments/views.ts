/*
 * Turns stored moments and reactions into the records that the app receives. `momentView` and
 * `messageView` share `sourceView` for the attached content and `userView` for people, so a
 * moment's attachment takes the same form in the feed and in the message list. Names, pictures and
 * goods are looked up on each call, and relative paths are completed with the request's origin.
 */
import type { MomentMessage, MomentRecord, MomentsHead, MomentSource } from '@/areas/chat/moments/api'
import type { Context } from '../../../core/handlers'
import { people, picture, type Person } from '../../../core/people'
import { dateOf, dateTime, day, hour, minute } from '../../../core/time'
import { goods } from '../../mall/goods'
import { landscapePath } from './covers'
import type { Reaction, StoredMoment } from './rows'
import { covers, moments, reactions } from './store'

/**
 * The id must belong to an existing person; a missing one would throw here.
 */
function userView(id: number, origin: string) {
  const { nickname, avatar } = people.get(id)!
  return { id, nickname, avatar: picture(avatar, origin) }
}

/**
 * Rounds down, and each limit ensures a count of at least 1: 90 minutes reads as one hour. From 30
 * days on the date is shown instead.
 */
function timeAgo(at: number) {
  const age = Date.now() - at
  if (age < minute) return '刚刚'
  if (age < hour) return `${Math.floor(age / minute)}分钟前`
  if (age < day) return `${Math.floor(age / hour)}小时前`
  return age < 30 * day ? `${Math.floor(age / day)}天前` : dateOf(at)
}

/** "id,share code"; the code may hold further commas. */
export function splitGoodsValue(value: string) {
  // `5,a,b` gives id 5 and code `a,b`. `shared` is empty when the goods are unknown, which
  // publishing uses as its check.
  const [id, ...code] = value.split(',')
  return { shared: goods.get(id), share_code: code.join(',') }
}

function sourceView({ source, value }: StoredMoment, origin: string): MomentSource {
  switch (source) {
    case 'text':
      return { source, source_val: null }
    case 'image':
      return { source, source_val: (JSON.parse(value) as string[]).map(path => picture(path, origin)) }
    case 'video':
      return { source, source_val: picture(value, origin) }
    case 'page':
      return { source, source_val: value }
    case 'goods': {
      const { shared, share_code } = splitGoodsValue(value)
      // Goods that can no longer be found leave a plain text moment, so the rest of it still
      // shows.
      if (!shared) return { source: 'text' }
      const { id, title, pictures } = shared
      return { source, source_val: { id, name: title, thumb: picture(pictures[0]!, origin), share_code } }
    }
  }
}

export function momentView(moment: StoredMoment, { user, origin }: Context): MomentRecord {
  const { id, content, address, latitude, longitude } = moment
  // Searches the reactions anew at each use, so the like flag and the lists reflect the table as
  // it is now.
  const ofType = (type: Reaction['type']) => reactions.filter(row => row.momentId === id && row.type === type)
  const author = ({ userId }: { userId: number }) => ({ user: userView(userId, origin) })
  return {
    ...sourceView(moment, origin),
    ...author(moment),
    id,
    content,
    address,
    latitude,
    longitude,
    created_at: dateTime(moment.at),
    created_at_ago: timeAgo(moment.at),
    is_like: ofType('like').some(like => like.userId === user.id) ? 1 : 0,
    like_list: ofType('like').map(author),
    comment_list: ofType('comment').map(comment => {
      // Undefined for a comment that answers none, and also when the parent has since been
      // deleted; either way the comment stays and `parent_comment` is null.
      const parent = reactions.get(comment.parentId)
      return {
        id: comment.id,
        content: comment.content,
        ...author(comment),
        parent_comment: parent ? author(parent) : null,
      }
    }),
  }
}

/**
 * Users who have set no cover get the dusk landscape.
 */
export const headView = ({ id }: Person, origin: string): MomentsHead => ({
  user: userView(id, origin),
  bg_img: picture(covers.get(id)?.path ?? landscapePath('dusk'), origin),
})

export function messageView({ type, content, at, userId, momentId }: Reaction, origin: string): MomentMessage {
  // The moment is there because deleting one also removes its reactions, and the message list
  // skips reactions whose moment is missing.
  const moment = moments.get(momentId)!
  const friend_circle = { id: moment.id, content: moment.content, ...sourceView(moment, origin) }
  return { type, content, created_at: dateTime(at), user: userView(userId, origin), friend_circle }
}
