/*
 * Answers the requests for watching, listing and managing replays. A replay is a part of its live,
 * not a record of its own, so the lookups go through lives and the views combine both. Hidden
 * replays are kept from everybody but their anchor, which works only as long as the handlers pass
 * the calling user on to `replays` and `requireReplay`.
 */
import { pageOf, type Handlers } from '../../../core/handlers'
import { yuan } from '../../../core/money'
import { findPerson, picture, type Person } from '../../../core/people'
import { refuse } from '../../../core/refuse'
import { recordingUrls } from '../../../services/streams'
import { cheapest, goods } from '../../mall/goods'
import { redPacketGoods } from '../../promotion/redPacket/packets'
import { userFollows } from '../audience'
import { anchorOf, ownLive } from '../rooms'
import { flag, goodsView, isFoundBy } from '../views'
import { replays, replayView, requireReplay, summaryView } from './replays'

const ownReplay = (historyId: string, user: Person) => ownLive(historyId, user).replay ?? refuse('回放不存在')

export const replayActions = {
  'live_new/recommendIndex': ({ keyword, page }, { origin }) => {
    // Called without an owner, so hidden replays are left out even when the caller is their
    // anchor.
    const found = replays().filter(live => isFoundBy(keyword, anchorOf(live)))
    return { data: pageOf(found, page).data.map(live => replayView(live, origin)) }
  },
  'live_new/historyIndex': ({ user_id, page }, { user, origin }) => {
    const anchor = user_id === undefined ? user : findPerson(user_id)
    // Passing the caller keeps her own hidden replays in; the filter then narrows the list to the
    // one anchor. On somebody else's page, hidden replays are therefore already gone.
    const rows = replays(user).filter(live => anchorOf(live) === anchor)
    return pageOf(
      rows.map(live => replayView(live, origin)),
      page,
    )
  },
  'live_new/historyUpdate': ({ history_id, open_type }, { user }) => {
    // Only '1' hides; any other value shows the replay again.
    ownReplay(history_id, user).isHidden = open_type === '1'
    return null
  },
  'live_new/historyDestroy': ({ history_id }, { user }) => {
    // Called just for its refusal, so destroying a replay a second time is answered with an error.
    ownReplay(history_id, user)
    // The live itself stays: its gifts and sales still count in the statistics.
    delete ownLive(history_id, user).replay
    return null
  },

  'live_new/historyShow': ({ history_id }, { user, origin }) => {
    const live = requireReplay(history_id, user)
    // Film paths on the replay take precedence over recordings of the live's stream. Likes given
    // during the live and afterwards are added up.
    return {
      ...summaryView(live, origin),
      video_url: live.replay.films?.map(path => picture(path, origin)) ?? recordingUrls(live.stream, origin),
      like_count: live.likes + live.replay.likes,
      is_follow: flag(userFollows.has(user.id, anchorOf(live).id)),
    }
  },
  'live_new/historyGoodsIndex': ({ history_id }, { user, origin }) => ({
    data: requireReplay(history_id, user).replay.goodsIds.map(id => {
      const one = goods.get(id)!
      // Goods with a red packet show its price as the discount price, others their cheapest price;
      // the full price comes from the cheapest in both cases.
      const withPacket = redPacketGoods.get(id)
      return {
        goods: {
          ...goodsView(one, origin),
          is_redbag_hl: flag(withPacket),
          g_member_discount: yuan((withPacket ?? cheapest(one)).price),
          g_price: yuan(cheapest(one).fullPrice),
        },
      }
    }),
  }),
} satisfies Partial<Handlers>
