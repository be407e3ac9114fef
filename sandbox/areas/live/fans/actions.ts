/*
 * Lists whom a user follows, who follows them, and the people an anchor may look up for the black
 * list. Both follow lists come from one function that reads the same rows from opposite ends.
 */
import { pageOf, type Context, type Handlers } from '../../../core/handlers'
import { findPerson, people } from '../../../core/people'
import { blackListed, userFollows } from '../audience'
import { flag, hasNameOrId, userView } from '../views'

type Side = 'userId' | 'otherId'

/** Lists the `listed` side of the follows in which the asked-for user stands on the `own` side. Newest first. */
const followList =
  (own: Side, listed: Side) =>
  ({ user_id, page, keyword }: Record<'user_id' | 'page' | 'keyword', string>, { user, origin }: Context) => {
    // Without a user_id the caller's own list is meant.
    const { id } = user_id ? findPerson(user_id) : user
    // is_focus_user tells whether the caller follows the listed person, even when the list is
    // somebody else's.
    const rows = userFollows.rows
      .filter(follow => follow[own] === id)
      .sort((a, b) => b.at - a.at)
      .map(({ [listed]: id }) => ({ ...userView(id, origin), is_focus_user: flag(userFollows.has(user.id, id)) }))
    return pageOf(
      rows.filter(one => hasNameOrId(keyword, one)),
      page,
    )
  }

/**
 * A follow runs from userId to otherId, so fixing userId gives the people followed and fixing
 * otherId gives the fans. In the seeded rows user 1 follows 1702 and 1703.
 */
export const fanActions = {
  'video/getFocusUserList': followList('userId', 'otherId'),
  'video/getFansUserList': followList('otherId', 'userId'),
  'user_blacklist/search': ({ page, keyword }, { user, origin }) => {
    const found = pageOf(
      people.filter(one => one !== user && hasNameOrId(keyword, one)),
      page,
    )
    // Views are built after paging, for the rows of this page alone, and replace data while the
    // other paging fields stay as they are.
    const data = found.data.map(({ id }) => ({
      ...userView(id, origin),
      is_blacklist: flag(blackListed.has(user.id, id)),
    }))
    return { ...found, data }
  },
} satisfies Partial<Handlers>
