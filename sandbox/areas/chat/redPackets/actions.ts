/*
 * Answers the red packet requests of single chats and groups: sending, showing, claiming and, for
 * groups, the log of claims. Senders pass the password check before the amount and receiver are
 * looked at, and sendPacket then stores the packet. Each later request fetches its packet through
 * singlePacket or groupPacket, which first settle expired packets and then check that the user may
 * see it. Amounts are cents inside and yuan text in the answers.
 */
import { isCount, toCents } from '../../../core/fields'
import type { Context, Handlers } from '../../../core/handlers'
import { yuan } from '../../../core/money'
import { claimOf, claimPacket, isEmpty, refundExpired, statusOf } from '../../../core/packets'
import { checkPayPassword, findPerson, people, profileOf } from '../../../core/people'
import { refuse } from '../../../core/refuse'
import { dateTime } from '../../../core/time'
import { accountOf, prepareChats } from '../../../services/chat'
import { groups } from '../../../services/chat/store'
import { packets, progressText, sendPacket } from './packets'

/**
 * Takes up to eight digits and two decimals, so "12.5" passes and "1.234" does not. The pattern
 * also matches an empty text and a lone dot, which the test for more than zero turns away.
 */
const centsOf = (money: string) =>
  /^\d{0,8}(\.\d{0,2})?$/.test(money) && Number(money) > 0 ? toCents(money) : refuse('红包金额有误')
/**
 * The answer of getInfo maps the currencies back to the same codes, 1 and 3, so change both
 * together.
 */
const currencyOf = (moneyType: string) =>
  moneyType === '1' ? 'balance' : moneyType === '3' ? 'promotion' : refuse('不支持该支付方式')

/**
 * Doubles as the membership check: whoever is not in the group gets a refusal instead of a number.
 */
function memberCountOf(groupId: string, context: Context) {
  prepareChats(context)
  const { members } = groups().get(groupId)?.group ?? refuse('群聊不存在')
  return members.has(accountOf(context.user, context.test)) ? members.size : refuse('您不在该群聊中')
}

/** Only its sender and its receiver may see it. */
function singlePacket(id: string, { user }: Context) {
  // Comes before the lookup, so that the status read afterwards already reflects the expiry.
  refundExpired(packets)
  const packet = packets.get(id)
  // A group packet has no userId in its receiver, so it is refused here like an unknown id, even
  // for its sender.
  const isParty = packet && 'userId' in packet.to && [packet.senderId, packet.to.userId].includes(user.id)
  return isParty ? packet : refuse('红包不存在')
}

/** Only the members of its group may see it. */
function groupPacket(id: string, context: Context) {
  refundExpired(packets)
  const packet = packets.get(id)
  if (!packet || !('groupId' in packet.to)) return refuse('红包不存在')
  // Called for its refusal; the number is not needed.
  memberCountOf(packet.to.groupId, context)
  return packet
}

/**
 * The person must exist, as nothing here handles a missing one.
 */
const profile = (userId: number, { origin }: Context) => profileOf(people.get(userId)!, origin)

export const packetActions = {
  'chat_gift/sendredbag': ({ to_user_id, money, money_type, pay_password, intro }, { user }) => {
    checkPayPassword(user, pay_password)
    const receiver = findPerson(to_user_id)
    // Compares the records themselves, so it relies on findPerson returning the same object that
    // the context holds.
    if (receiver === user) refuse('不能给自己发红包')
    const packet = { total: centsOf(money), count: 1, currency: currencyOf(money_type), greeting: intro } as const
    return { redbag_id: sendPacket(user, { ...packet, to: { userId: receiver.id } }).id }
  },
  'chat_gift/getInfo': ({ id }, context) => {
    const packet = singlePacket(id, context)
    // The status is also the index into the texts below: 0 waits, 1 is received, 2 has expired.
    // Keep each list in that order.
    const status = statusOf(packet)
    const money = yuan(packet.total)
    const sender = profile(packet.senderId, context)
    return {
      redbag: {
        money,
        status,
        status_text: ['待领取', '已领取', '已过期'][status]!,
        money_type: packet.currency === 'balance' ? 1 : 3,
      },
      send: { avatar: sender.avatar, title: sender.nickname, intro: packet.greeting },
      receive: packet.claims.map(({ userId, amount, at }) => {
        const { avatar, nickname } = profile(userId, context)
        return { avatar, title: nickname, value: `${yuan(amount)}元`, time: dateTime(at) }
      }),
      receive_intro: [`红包金额${money}元，等待对方领取`, `1个红包共${money}元`, '该红包已超过24小时，已退回'][status]!,
    }
  },
  'chat_gift/getredbag': ({ redbag_id }, context) => {
    const packet = singlePacket(redbag_id, context)
    // The sender passes singlePacket as one of the two parties, so claiming has to be refused
    // separately.
    if (packet.senderId === context.user.id) refuse('不能领取自己的红包')
    claimPacket(packet, context.user)
    return null
  },

  'chat_group/redenvelopeSend': ({ gid, total_amount, total_count, pay_password, message, money_type }, context) => {
    checkPayPassword(context.user, pay_password)
    const count = isCount(total_count) ? Number(total_count) : refuse('红包个数有误')
    // A group of four allows four shares at most, the sender counted as a member.
    if (count > memberCountOf(gid, context)) refuse('红包个数不能超过群人数')
    const packet = { total: centsOf(total_amount), count, currency: currencyOf(money_type), greeting: message } as const
    return { id: sendPacket(context.user, { ...packet, to: { groupId: gid } }).id }
  },
  'chat_group/redenvelopeShow': ({ id }, context) => {
    const packet = groupPacket(id, context)
    // Picks the text to show: empty while shares are left, then the one for an emptied or an
    // expired packet.
    const status = statusOf(packet)
    return {
      redenvelope: { status, message: packet.greeting },
      is_receive: claimOf(packet, context.user) ? 1 : 0,
      user: profile(packet.senderId, context),
      show_text: ['', '手慢了，红包派完了', '该红包已超过24小时，不能再领取'][status]!,
      receive_text: (packet.isExpired ? '该红包已过期。' : '') + progressText(packet),
    }
  },
  'chat_group/redenvelopeReceive': ({ id }, context) => {
    const packet = groupPacket(id, context)
    claimPacket(packet, context.user)
    // Read after the claim, so whoever takes the last share already gets the new status.
    return { status: statusOf(packet) }
  },
  'chat_group/redenvelopeLog': ({ id }, context) => {
    const packet = groupPacket(id, context)
    // The top share is named once the packet is empty and had several shares. Until then this is
    // false, which equals no claim. Seeded packet 9 has shares of 1873, 642, 1509 and 976 cents,
    // so user 1 is on top. Sorting a copy keeps the log in claiming order, and of equal shares the
    // earlier wins.
    const best = isEmpty(packet) && packet.count > 1 && packet.claims.toSorted((a, b) => b.amount - a.amount)[0]
    return {
      data: packet.claims.map(claim => ({
        user: profile(claim.userId, context),
        receive_amount: `${yuan(claim.amount)}元`,
        receive_at: dateTime(claim.at),
        is_top: claim === best ? 1 : 0,
      })),
    }
  },
} satisfies Partial<Handlers>
