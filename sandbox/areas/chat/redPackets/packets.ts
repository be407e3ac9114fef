/*
 * Holds the red packets sent in chats, adds new ones within the amount limit and words their
 * progress. The seed covers open, claimed and expired packets for both single chats and the family
 * group. Its row order fixes the ids, which sample pages use, so new rows belong at the end.
 */
import { yuan } from '../../../core/money'
import { claimedCents, fundPacket, type RedPacket } from '../../../core/packets'
import type { Person } from '../../../core/people'
import { refuse } from '../../../core/refuse'
import { table } from '../../../core/tables'
import { hour, minute } from '../../../core/time'

/**
 * The key present in the receiver, userId or groupId, tells a single packet from a group one.
 */
export interface Packet extends RedPacket {
  to: { userId: number } | { groupId: string }
  greeting: string
}

export const familyGroupId = '20003'

/** Packets in every state. They were paid before the opening balances. */
function seedPackets(): Packet[] {
  const family = { groupId: familyGroupId }
  /** sender, receiver, cents, count, greeting, hours ago, claims by user */
  const rows: [number, Packet['to'], number, number, string, number, Record<number, number>][] = [
    [1451, { userId: 1 }, 660, 1, '早餐我请', 50, {}],
    [1, { userId: 1451 }, 2000, 1, '打车费', 47, {}],
    [1, { userId: 1451 }, 5200, 1, '生日快乐', 20, { 1451: 5200 }],
    [1451, { userId: 1 }, 1880, 1, '谢谢你的茶', 6, { 1: 1880 }],
    [1, { userId: 1451 }, 888, 1, '澄岫红包，大吉大利', 2, {}],
    [1451, { userId: 1 }, 1666, 1, '周末愉快', 1, {}],
    [3, family, 1000, 4, '丰收啦', 40, { 2: 312 }],
    [2, family, 600, 2, '手慢无', 8, { 3: 417, 1451: 183 }],
    [1451, family, 5000, 4, '乔迁之喜', 5, { 1: 1873, 2: 642, 3: 1509, 1451: 976 }],
    [3, family, 2000, 4, '澄岫红包，大吉大利', 1, { 2: 436 }],
  ]
  return rows.map(([senderId, to, total, count, greeting, hoursAgo, shares], index) => {
    const sentAt = Date.now() - hoursAgo * hour
    // Integer keys are walked in ascending order, so claims follow the user ids, one minute apart.
    // The first comes a minute after sending.
    const claims = Object.entries(shares).map(([userId, amount], turn) => ({
      userId: Number(userId),
      amount,
      at: sentAt + (turn + 1) * minute,
    }))
    // The packets of 50, 47 and 40 hours ago start as expired, the one of 20 hours ago does not.
    const isExpired = hoursAgo >= 24
    return { id: index + 1, senderId, to, total, count, currency: 'balance', greeting, sentAt, claims, isExpired }
  })
}

export const packets = table<Packet>('chat red packets', seedPackets)

export function sendPacket(sender: Person, packet: Pick<Packet, 'to' | 'total' | 'count' | 'currency' | 'greeting'>) {
  // Limits the average share to 20,000 cents: four shares may hold 80,000 cents in total, however
  // they are split later.
  if (packet.total > packet.count * 20_000) refuse('单个红包金额不可超过200元')
  return packets.add(fundPacket(packets, sender, packet))
}

/** "已领取1/4个，共4.36/20.00元" */
export const progressText = (packet: Packet) =>
  `已领取${packet.claims.length}/${packet.count}个，共${yuan(claimedCents(packet))}/${yuan(packet.total)}元`
