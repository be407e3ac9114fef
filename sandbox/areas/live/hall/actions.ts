/*
 * Fills the hall with running lives and replays, and decides whether a user may enter a given
 * live.
 */
import { pageOf, type Handlers } from '../../../core/handlers'
import { refuse } from '../../../core/refuse'
import { userFollows } from '../audience'
import { newestFirst, replays, summaryView } from '../replays/replays'
import { anchorOf, lives } from '../rooms'
import { flag, isFoundBy } from '../views'

export const hallActions = {
  'live_new/index': ({ keyword, page }, { origin }) => {
    // The most viewed come first and newestFirst settles ties. Replays follow after all running
    // lives, in the order replays() gives them.
    const running = lives.filter(({ endedAt }) => !endedAt).sort((a, b) => b.views - a.views || newestFirst(a, b))
    const rows = [...running, ...replays()]
      .filter(live => isFoundBy(keyword, anchorOf(live)))
      .map(live => ({
        ...summaryView(live, origin),
        status: flag(!live.endedAt),
        is_pk: flag(!live.endedAt && live.link && lives.find(other => other.stream === live.link!.stream)),
      }))
    return pageOf(rows, page)
  },
  'live_new/checkScope': ({ history_id, passwd }, { user }) => {
    const live = lives.get(history_id) ?? refuse('直播不存在')
    const anchor = anchorOf(live)
    // Anchors pass before any check, so they need neither a follow nor the password for their own
    // live.
    if (anchor === user) return null
    const isFan = userFollows.has(user.id, anchor.id)
    if (live.scope === 1 && !isFan) refuse('仅主播的粉丝可以观看')
    // Both directions must exist: user 1 and 1703 follow each other, but 1702 doesn't follow user
    // 1 back in the seeded rows.
    if (live.scope === 2 && !(isFan && userFollows.has(anchor.id, user.id))) refuse('仅与主播相互关注的朋友可以观看')
    if (live.scope === 3 && passwd !== live.password) refuse('密码错误')
    return null
  },
} satisfies Partial<Handlers>
