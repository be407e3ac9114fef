/*
 * Handles the feed of moments: reading, publishing, deleting, likes, comments and the message
 * list. Moments and reactions live in two tables joined by `momentId`, and views turn their rows
 * into answers. A handler looks up and checks first and changes a table only afterwards, so a
 * refused request leaves no half-made change. Unread counts come from `isRead` on reactions that
 * others left on the user's moments.
 */
import { pageOf, type Context, type Handlers } from '../../../core/handlers'
import { findPerson, people, picture, type Person } from '../../../core/people'
import { refuse } from '../../../core/refuse'
import { byNewest } from '../../../core/rows'
import { accountOf } from '../../../services/chat/accounts'
import { seedChats } from '../../../services/chat/seed'
import { accountStateOf } from '../../../services/chat/store'
import { completeTask } from '../../promotion/points/tasks'
import type { Reaction, StoredMoment } from './rows'
import { covers, moments, reactions } from './store'
import { headView, messageView, momentView, splitGoodsValue } from './views'

const momentOf = (id: string) => moments.get(id) ?? refuse('该动态已被删除')

/**
 * Sorts before cutting the page, and builds views only for the rows on that page, since each view
 * searches the reactions.
 */
function pageOfMoments(fits: (moment: StoredMoment) => boolean, page: string, context: Context) {
  const found = pageOf(moments.filter(fits).toSorted(byNewest), page)
  return { ...found, data: found.data.map(moment => momentView(moment, context)) }
}

/** What others have left on the user's moments. */
const messagesFor = ({ id }: Person) =>
  reactions.filter(({ userId, momentId }) => userId !== id && moments.get(momentId)?.userId === id).toSorted(byNewest)

/**
 * New reactions start unread. `messagesFor` leaves out the user's own, so liking one's own moment
 * raises no message.
 */
const react = (reaction: Omit<Reaction, 'id' | 'at' | 'isRead'>) =>
  reactions.add({ ...reaction, at: Date.now(), isRead: false })

/**
 * One check per kind of `source_val`, run on publishing. Seeded moments go straight into the table
 * and do not pass through here.
 */
const isValidSource: Record<StoredMoment['source'], (value: string) => unknown> = {
  text: () => true,
  // A JSON array of one to nine non-empty strings, without spaces between them: one, then up to
  // eight more.
  image: value => /^\["[^"]+"(,"[^"]+"){0,8}\]$/.test(value),
  // The size must close the address, as in `?w=800&h=600`.
  video: value => /^https?:.+\?w=\d+&h=\d+$/.test(value),
  goods: value => splitGoodsValue(value).shared,
  page: value => value.startsWith('{'),
}

export const momentActions = {
  'chat_moments/home': (_, { user, origin }) => {
    const unread = messagesFor(user).filter(({ isRead }) => !isRead)
    // Up to three different senders, latest first: unread messages from 3, 3, 2, 4 and 8 show 3, 2
    // and 4.
    const senders = [...new Set(unread.map(({ userId }) => people.get(userId)!))].slice(0, 3)
    const message_user_list = senders.map(({ avatar }) => ({ avatar: picture(avatar, origin) }))
    return { ...headView(user, origin), message_count: unread.length, message_user_list }
  },
  'chat_moments/userHome': ({ user_id }, { origin }) => headView(findPerson(user_id), origin),
  'chat_moments/setting': ({ bg_img }, { user }) => {
    if (!bg_img) refuse('请上传图片')
    // A user without a cover gets a row keyed by his own id, which is then filled in below.
    const cover = covers.get(user.id) ?? covers.add({ id: user.id, path: '' })
    cover.path = bg_img
    return null
  },

  'chat_moments/index': ({ page }, context) => {
    const { user, test } = context
    // Friendships are made by the chat seeds, so these have to run before the friends are read.
    seedChats(test)
    const { friends } = accountStateOf(accountOf(user, test))
    return pageOfMoments(({ userId: id }) => id === user.id || friends.has(accountOf({ id }, test)), page, context)
  },
  'chat_moments/userIndex': ({ page, user_id }, context) => {
    const { id } = findPerson(user_id)
    return pageOfMoments(({ userId }) => userId === id, page, context)
  },
  'chat_moments/show': ({ id }, context) => momentView(momentOf(id), context),

  'chat_moments/add': ({ content, source, source_val: value = '', address, latitude, longitude }, { user }) => {
    if (!content) refuse('请填写内容')
    // The optional call makes an unknown `source` fail the check too, instead of throwing.
    if (!isValidSource[source]?.(value)) refuse('动态内容有误')
    moments.add({ userId: user.id, content, source, value, address, latitude, longitude, at: Date.now() })
    completeTask(user, 'moment')
    return null
  },
  'chat_moments/delete': ({ id }, { user }) => {
    const moment = momentOf(id)
    if (moment.userId !== user.id) refuse('只能删除自己的动态')
    // Likes and comments go with their moment, so none are left pointing at an id that no longer
    // exists.
    for (const reaction of reactions.filter(({ momentId }) => momentId === moment.id)) reactions.remove(reaction)
    moments.remove(moment)
    return null
  },

  'chat_moments/likeUpdate': ({ id }, { user }) => {
    const momentId = momentOf(id).id
    // A toggle: the user's existing like is removed, otherwise one is added, which keeps him at
    // one like per moment.
    const like = reactions.find(row => row.momentId === momentId && row.type === 'like' && row.userId === user.id)
    if (like) reactions.remove(like)
    else react({ type: 'like', momentId, userId: user.id, content: '' })
    return null
  },
  'chat_moments/commentSubmit': ({ id, content, parent_id }, { user }) => {
    const momentId = momentOf(id).id
    if (!content) refuse('请填写评论内容')
    const parent = reactions.get(parent_id)
    // A parent that is gone gives undefined here and is refused, as is a comment under another
    // moment. With no `parent_id` the comment stands on its own.
    if (parent_id && parent?.momentId !== momentId) refuse('该评论已被删除')
    react({ type: 'comment', momentId, userId: user.id, content, parentId: parent?.id })
    return null
  },
  'chat_moments/commentDelete': ({ id }, { user }) => {
    const comment = reactions.get(id)
    // The id may belong to a like or to someone else's comment; both are refused before `remove`
    // is called.
    reactions.remove(comment?.type === 'comment' && comment.userId === user.id ? comment : refuse('评论不存在'))
    return null
  },

  'chat_moments/messageIndex': (_, { user, origin }) => {
    const messages = messagesFor(user)
    // Marks all of them, also those beyond the 50 returned, so the count on the home page drops to
    // zero.
    for (const message of messages) message.isRead = true
    return { data: messages.slice(0, 50).map(message => messageView(message, origin)) }
  },
} satisfies Partial<Handlers>
