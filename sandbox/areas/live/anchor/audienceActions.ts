/*
 * Answers an anchor's requests to list, add and remove black-listed and muted users, and to list
 * the partners for private chats. Both lists are relations from ../audience, keyed by the calling
 * user's id and not by a live. Adding goes through otherId, which refuses the caller's own id.
 */
import { pageOf, type Handlers } from '../../../core/handlers'
import { findPerson, type Person } from '../../../core/people'
import { refuse } from '../../../core/refuse'
import { blackListed, muted, regulars } from '../audience'
import { roomOf } from '../rooms'
import { hasNameOrId, listedUserView, userView } from '../views'

/**
 * The check compares person objects, so it counts on findPerson giving the very object that the
 * request holds as user. The id returned is the record's own number, which the relations need
 * because they match with ===.
 */
function otherId(id: string, user: Person) {
  const other = findPerson(id)
  return other === user ? refuse('不能对自己操作') : other.id
}
/** Newest first. */
const usersIn = (list: typeof muted, user: Person, origin: string) =>
  list.rows
    .filter(row => row.userId === user.id)
    .toReversed()
    .map(row => listedUserView(row.otherId, origin))

export const audienceActions = {
  'user_blacklist/index': ({ page, keyword = '' }, { user, origin }) =>
    pageOf(
      usersIn(blackListed, user, origin)
        .filter(one => hasNameOrId(keyword, one))
        .map(partner_user => ({ partner_user_id: partner_user.id, partner_user })),
      page,
    ),
  'user_blacklist/store': ({ partner_user_id }, { user }) => {
    // A pair that is already listed keeps its row and its first time, so a repeated request makes
    // no duplicate.
    blackListed.add(user.id, otherId(partner_user_id, user))
    return null
  },
  'user_blacklist/destroy': ({ partner_user_id }, { user }) => {
    // Number() is needed because rows are matched by numeric id. A pair that isn't listed changes
    // nothing, and the request still succeeds.
    blackListed.remove(user.id, Number(partner_user_id))
    return null
  },

  'live_banmsg/index': ({ page }, { user, origin }) =>
    pageOf(
      usersIn(muted, user, origin).map(one => ({ user: one })),
      page,
    ),
  'live_banmsg/store': ({ user_id }, { user }) => {
    muted.add(user.id, otherId(user_id, user))
    return null
  },
  'live_banmsg/destroy': ({ user_id }, { user }) => {
    muted.remove(user.id, Number(user_id))
    return null
  },

  'chat_user/privateChatIndex': ({ page }, { user, origin }) => {
    // An anchor who isn't verified gets an empty page, not a refusal.
    const partners = roomOf(user).isVerified ? regulars.map(id => userView(id, origin)) : []
    return pageOf(
      partners.map(({ id, ...partner }) => ({ user_id: id, ...partner })),
      page,
    )
  },
} satisfies Partial<Handlers>
