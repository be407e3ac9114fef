/*
 * Handles the requests that move money in a live room: gifts, top-ups, rewards and red packets.
 * Amounts arrive as text in yuan, are checked and turned into cents before any balance changes,
 * and go back out through `yuan`. Handlers that take a payment password check it first. Input that
 * fails a check ends in `refuse`, and the lines after it rely on it not returning.
 */
import { toCents } from '../../../core/fields'
import { pageOf, type Handlers } from '../../../core/handlers'
import { changeBalance, yuan } from '../../../core/money'
import { claimOf, claimPacket, claimRefusal, isEmpty, statusOf } from '../../../core/packets'
import { checkPayPassword } from '../../../core/people'
import { refuse } from '../../../core/refuse'
import { unixTime } from '../../../core/time'
import { anchorOf, requireLive } from '../rooms'
import { flag, userView } from '../views'
import { giftViews, giveGift, giveReward, topDonors } from './gifts'
import { livePackets, requirePacket, sendLivePacket } from './packets'

/**
 * Takes up to ten digits with at most two decimals: "12.5" and "12." pass, while "1.234", "-1" and
 * the empty string fail the pattern and "0.00" fails the test for more than zero.
 */
const centsOf = (amount: string) =>
  /^\d{1,10}(\.\d{0,2})?$/.test(amount) && Number(amount) > 0 ? toCents(amount) : refuse('金额有误')
/**
 * Accepts digits only, from 1 up to and including `most`, so "0" and "1.5" are refused.
 */
const countOf = (count: string, most: number) =>
  /^\d+$/.test(count) && Number(count) >= 1 && Number(count) <= most ? Number(count) : refuse('数量有误')

export const moneyActions = {
  'live/getTopList': ({ live_id }, { origin }) => topDonors(requireLive(live_id)).map(id => userView(id, origin)),
  'live/sendGift': ({ live_id, gift_id, gift_count }, { user, origin }) => {
    // Ids are numbers in the catalogue and text in the request, hence the conversion. The price
    // comes from the catalogue, not from the caller.
    const gift = giftViews(origin).find(({ id }) => String(id) === gift_id) ?? refuse('礼物不存在')
    giveGift(requireLive(live_id), user, gift, countOf(gift_count, 999_999))
    return null
  },
  'live/chengCoinRecharge': ({ amount, pay_password }, { user }) => {
    checkPayPassword(user, pay_password)
    const cents = centsOf(amount)
    // The debit comes first, so if it throws no coins are credited. Coins are kept in hundredths
    // like cents: "12.5" takes 1250 from 'balance' and adds 1250 to 'coin'.
    changeBalance(user, 'balance', -cents, '充值澄币')
    changeBalance(user, 'coin', cents, '充值澄币')
    return null
  },
  'live/giveRedbag': ({ live_id, amount, pay_password }, { user }) => {
    checkPayPassword(user, pay_password)
    giveReward(requireLive(live_id), user, centsOf(amount))
    return null
  },

  'live/sendRedbag': ({ live_id, amount, count, pay_password }, { user }) => {
    checkPayPassword(user, pay_password)
    const live = requireLive(live_id)
    if (anchorOf(live) !== user) refuse('只有主播可以发红包')
    sendLivePacket(live, centsOf(amount), countOf(count, 1000))
    return null
  },
  'live/getLastRedbag': ({ live_id, type }) => {
    const live = requireLive(live_id)
    // Matches this run of the room by its history id and takes the packet added last. Type
    // 'live_pk' looks for PK packets; any other value looks for the ordinary ones.
    const last = livePackets.all.findLast(one => one.historyId === live.id && one.isPk === (type === 'live_pk'))
    return last ? { id: last.id } : null
  },
  'live/getRedbagInfo': ({ redbag_id }, { user, origin }) => {
    const packet = requirePacket(redbag_id)
    const claim = claimOf(packet, user)
    return {
      amount: yuan(packet.total),
      count: packet.count,
      receive_count: packet.claims.length,
      status: statusOf(packet),
      user: userView(packet.senderId, origin),
      current_receive: claim ? { amount: yuan(claim.amount) } : null,
    }
  },
  'live/getRedbagList': ({ redbag_id, page }, { origin }) => {
    const packet = requirePacket(redbag_id)
    // Stays false until the packet is empty, so no claim is marked while shares remain. It is
    // picked from all claims before paging, and on a tie the earlier claim wins because the sort
    // is stable. With claims of 187 and 313, the 313 is marked.
    const highest = isEmpty(packet) && packet.claims.toSorted((a, b) => b.amount - a.amount)[0]
    const claims = packet.claims.map(claim => ({
      user: userView(claim.userId, origin),
      amount: yuan(claim.amount),
      createtime: unixTime(claim.at),
      is_highest: flag(claim === highest),
    }))
    return { data: pageOf(claims, page).data }
  },
  'live/receiveRedbag': ({ redbag_id }, { user }) => {
    const packet = requirePacket(redbag_id)
    // A refused claim is a normal answer here, with status 0 and the reason as content; `refuse`
    // is only used when the packet does not exist.
    const content = claimRefusal(packet, user)
    if (content) return { action_status: 0, content }
    claimPacket(packet, user)
    return { action_status: 1, content: '' }
  },
} satisfies Partial<Handlers>
