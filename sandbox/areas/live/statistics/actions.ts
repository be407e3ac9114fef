/*
 * Answers the statistics pages of anchors and viewers from the records of visits, donations,
 * packets and sales. An anchor's detail lists go through ownLive and a viewer's through ownVisit,
 * so an id that belongs to somebody else is refused before any figures are read. The selections
 * for a whole live come from figures.ts, and the helpers here narrow them to one visitor. Amounts
 * stay in cents until they are formatted for the answer, and the lists are cut into pages last.
 */
import { pageOf, type Handlers } from '../../../core/handlers'
import { yuan } from '../../../core/money'
import { claimedCents } from '../../../core/packets'
import { people, picture, type Person } from '../../../core/people'
import { refuse } from '../../../core/refuse'
import { dateOf, dateTime } from '../../../core/time'
import { visits, type Visit } from '../audience'
import { giftViews, type Donation } from '../money/gifts'
import { newestFirst } from '../replays/replays'
import { anchorOf, lives, ownLive } from '../rooms'
import { userView } from '../views'
import { donationsOf, newFansOf, packetsOf, salesOf, total, visitsOf } from './figures'

/**
 * Compares the person objects themselves, not their ids, so `user` must be the very object that
 * the people table holds.
 */
const heldBy = (user: Person) => lives.filter(live => anchorOf(live) === user).sort(newestFirst)
const watchedBy = (user: Person) => visits.filter(({ userId }) => userId === user.id).sort((a, b) => b.at - a.at)
/**
 * Searches only the user's own visits, so another person's visit gets the same refusal as an
 * unknown id.
 */
const ownVisit = (id: string, user: Person) =>
  watchedBy(user).find(visit => String(visit.id) === id) ?? refuse('观看记录不存在')

/**
 * Relies on the live of each visit still being in the table; a missing one would break every list
 * that is built on it.
 */
const liveOf = ({ historyId }: Visit) => lives.get(historyId)!
/**
 * Matches by live and sharer: the visits to the same live that came through this visitor. givenIn
 * and claimedIn narrow by live and user in the same way.
 */
const invitedIn = (visit: Visit) => visitsOf(liveOf(visit)).filter(({ sharerId }) => sharerId === visit.userId)
const givenIn = (visit: Visit) => donationsOf(liveOf(visit)).filter(({ userId }) => userId === visit.userId)
const claimedIn = (visit: Visit) =>
  packetsOf(liveOf(visit)).flatMap(({ claims }) => claims.filter(({ userId }) => userId === visit.userId))

/** The sandbox pays no points for an invitation. */
const visitorView = (visit: Visit, origin: string) => ({
  user: userView(visit.userId, origin),
  created_at: dateTime(visit.at),
  enter_at: dateTime(visit.at),
  share_count: invitedIn(visit).length,
  integral_amount: 0,
})

/**
 * A donation whose giftId matches no gift is shown as a red packet, with the general picture and
 * title. The anchor's list passes the giver's name with a space after it, while a viewer's own
 * list leaves it out.
 */
function donationView({ giftId, count, cents, at }: Donation, origin: string, giver = '') {
  const gift = giftViews(origin).find(({ id }) => id === giftId)
  return {
    image: gift?.image ?? picture('pic/red-envelope.png?bare', origin),
    title: giver + (gift ? `送出${gift.name}×${count}` : '打赏红包'),
    created_at: dateTime(at),
    value: yuan(cents),
  }
}

/**
 * The home page's income adds up cents from three sources and formats the sum once: donations to
 * the user's lives, awards of orders that were received, and packets that the user claimed while
 * watching. An award counts as 0 until its order is received, whereas daihuo_amount in the history
 * counts it at once.
 */
export const statisticsActions = {
  'live_stat/home': (_, { user }) => ({
    income_amount: total([
      ...heldBy(user)
        .flatMap(donationsOf)
        .map(({ cents }) => cents),
      ...heldBy(user)
        .flatMap(salesOf)
        .map(({ award, isReceived }) => (isReceived ? award : 0)),
      ...watchedBy(user)
        .flatMap(claimedIn)
        .map(({ amount }) => amount),
    ]),
  }),

  'live_stat/historyIndex': ({ page }, { user }) => {
    // Slicing 11 to 16 keeps hours and minutes, so a live reads like "20:00-21:30". While it runs
    // there is no endedAt, the second slice has to come out empty, and 直播中 takes its place.
    const rows = heldBy(user).map(live => ({
      id: live.id,
      start_date: dateOf(live.startedAt),
      interval_time: `${dateTime(live.startedAt).slice(11, 16)}-${dateTime(live.endedAt).slice(11, 16) || '直播中'}`,
      like_count: live.likes,
      watch_count: live.views,
      bind_temp_count: newFansOf(live).length,
      gain_amount: total(donationsOf(live).map(({ cents }) => cents)),
      redbag_send: total(packetsOf(live).map(packet => packet.total)),
      daihuo_amount: total(salesOf(live).map(({ award }) => award)),
    }))
    return pageOf(rows, page)
  },
  'live_stat/watchIndex': ({ history_id, page }, { user, origin }) =>
    pageOf(
      visitsOf(ownLive(history_id, user)).map(visit => visitorView(visit, origin)),
      page,
    ),
  'live_stat/bindTempIndex': ({ history_id, page }, { user, origin }) =>
    pageOf(
      newFansOf(ownLive(history_id, user)).map(({ userId, at }) => ({
        user: userView(userId, origin),
        bind_at: dateTime(at),
      })),
      page,
    ),
  /** Whoever buys in a live becomes its anchor's agent, from the first order on. */
  'live_stat/bindFixedIndex': ({ history_id, page }, { user, origin }) => {
    // Keeps the first line of each buyer. For lines of users 7, 9 and 7 the first matches are at
    // 0, 1 and 0, so the third line is dropped. This also merges an order with several lines into
    // one row.
    const rows = salesOf(ownLive(history_id, user))
      .filter((sale, at, all) => at === all.findIndex(({ order }) => order.user === sale.order.user))
      .map(({ order }) => ({ user: userView(order.user, origin), bind_at: dateTime(order.madeAt) }))
    return pageOf(rows, page)
  },
  'live_stat/giveIndex': ({ history_id, page }, { user, origin }) =>
    pageOf(
      donationsOf(ownLive(history_id, user)).map(one =>
        donationView(one, origin, `${people.get(one.userId)!.nickname} `),
      ),
      page,
    ),
  'live_stat/sendRedbagIndex': ({ history_id, page }, { user, origin }) => {
    // What remains is worked out from the claims: of 1000 cents with 350 claimed, 650 are left.
    const rows = packetsOf(ownLive(history_id, user)).map(packet => ({
      amount: yuan(packet.total),
      remain_amount: yuan(packet.total - claimedCents(packet)),
      created_at: dateTime(packet.sentAt),
      logs: packet.claims.map(({ userId, amount, at }) => ({
        user: userView(userId, origin),
        created_time: dateTime(at),
        amount: yuan(amount),
      })),
    }))
    return pageOf(rows, page)
  },
  'live_stat/goodsIndex': ({ history_id, page, status }, { user, origin }) => {
    // Only '1' asks for received orders; any other status, or none, lists those not received yet.
    // The price shown is the full price of the chosen sku, but the award comes from the goods'
    // cheapest price: 5000 cents and a count of 2 give 2 × 500 = 1000.
    const rows = salesOf(ownLive(history_id, user))
      .filter(({ isReceived }) => isReceived === (status === '1'))
      .map(({ order, line, award }) => ({
        goods: {
          goods_image: picture(line.sku.picture, origin),
          goods_name: line.goods.title,
          goods_price: yuan(line.sku.fullPrice),
        },
        goods_count: line.count,
        buyer_user: userView(order.user, origin),
        settle_amount: yuan(award),
      }))
    return pageOf(rows, page)
  },

  'live_stat/viewerHistoryIndex': ({ page }, { user, origin }) => {
    // Here gain_amount is what the viewer gave in that live, and income_amount is what the viewer
    // claimed from its packets.
    const rows = watchedBy(user).map(visit => ({
      id: visit.id,
      watch_at: dateTime(visit.at),
      history: { start_at: dateTime(liveOf(visit).startedAt), user: userView(anchorOf(liveOf(visit)).id, origin) },
      share_count: invitedIn(visit).length,
      gain_amount: total(givenIn(visit).map(({ cents }) => cents)),
      income_amount: total(claimedIn(visit).map(({ amount }) => amount)),
    }))
    return pageOf(rows, page)
  },
  'live_stat/viewerShareIndex': ({ watch_history_id, page }, { user, origin }) =>
    pageOf(
      invitedIn(ownVisit(watch_history_id, user)).map(visit => visitorView(visit, origin)),
      page,
    ),
  'live_stat/viewerGiveIndex': ({ watch_history_id, page }, { user, origin }) =>
    pageOf(
      givenIn(ownVisit(watch_history_id, user)).map(one => donationView(one, origin)),
      page,
    ),
  'live_stat/viewerIncomeIndex': ({ watch_history_id, page }, { user }) => {
    const claims = claimedIn(ownVisit(watch_history_id, user))
    return pageOf(
      claims.map(({ amount, at }) => ({ title: '直播间红包', created_at: dateTime(at), value: yuan(amount) })),
      page,
    )
  },
} satisfies Partial<Handlers>
