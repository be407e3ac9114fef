/*
 * Handles link-mics between two anchors or an anchor and a viewer: inviting, agreeing, ending, and
 * listing the anchors who can be invited. The rules and the state live in ./links, while these
 * handlers check the input and shape the answers. An invitation has to exist before agreeLM can
 * turn it into a link.
 */
import { pageOf, type Handlers } from '../../../core/handlers'
import { findPerson, people } from '../../../core/people'
import { refuse } from '../../../core/refuse'
import { pushUrl, streamUrls } from '../../../services/streams'
import { rooms } from '../rooms'
import { listedUserView } from '../views'
import { agree, closeLinkOf, invite, isLinked, linkOf, liveOf, type Side } from './links'
import { announceLink } from './simulated'

// An anchor keeps her own address, whose key her partner must not learn.
const viewerPushUrl = ({ live, stream }: Side) => (live ? '' : pushUrl(stream))

export const linkActions = {
  'live_lianmai/inviteLM': ({ partner_user_id }, { user }) => {
    invite(user, findPerson(partner_user_id))
    return null
  },
  'live_lianmai/agreeLM': ({ partner_user_id, type }, { user, origin }) => {
    // Checked as text because Number('') is 0 and would pass for a valid type.
    if (!/^[012]$/.test(type)) refuse('连麦类型有误')
    // A repeated agreement returns the link that is already running, so the answer below carries
    // the same id and streams.
    const link = agree(user, findPerson(partner_user_id), Number(type))
    announceLink(link, origin)
    return {
      id: link.id,
      attach: {
        invite_play_url: streamUrls(link.agreer.stream, origin),
        receive_play_url: streamUrls(link.asker.stream, origin),
        invite_cdn_play_url: streamUrls(link.asker.stream, origin),
        invite_push_url: viewerPushUrl(link.asker),
        receive_push_url: viewerPushUrl(link.agreer),
      },
    }
  },
  'live_lianmai/endLM': ({ lianmai_id }, { user }) => {
    // Without a link the left side is the text "undefined", which is no link's id. Comparing ids
    // also keeps a late request for an old link from closing a newer one.
    if (String(linkOf(user)?.id) !== lianmai_id) refuse('连麦已结束')
    closeLinkOf(user)
    return null
  },
  'live_lianmai/anchorIndex': ({ page, keyword = '' }, { user, origin }) => {
    const rows = rooms
      .filter(room => room.isVerified && room.mayStart && room.anchorId !== user.id)
      .map(room => people.get(room.anchorId)!)
      .filter(anchor => anchor.nickname.includes(keyword.trim()))
      .map(anchor => {
        // fans_count is taken out of the view because the row carries it beside the user.
        const { fans_count, ...view } = listedUserView(anchor.id, origin)
        // 0 is not live, 1 is live and free, 2 is live and linked. An anchor without a running
        // live gets 0 even when linked as a viewer.
        const live_status = !liveOf(anchor) ? (0 as const) : isLinked(anchor) ? (2 as const) : (1 as const)
        return { user_id: anchor.id, user: view, fans_count, live_status }
      })
    // Indexed by live_status: free anchors sort first with 0, linked ones next with 1, and those
    // not live last with 2.
    const rank = [2, 0, 1]
    return pageOf(
      rows.toSorted((a, b) => rank[a.live_status]! - rank[b.live_status]!),
      page,
    )
  },
} satisfies Partial<Handlers>
