/*
 * Turns the seeded packets into chat history: one card for each packet and one notice for each
 * claim, at the times stored in the packets. It also creates the family group and makes users 1
 * and 1451 friends. The group has to exist before the packets are posted, because a receiver that
 * is not found among the groups is treated as the other side of a single chat.
 */
import type { Element } from '@/common/im/types'
import { people } from '../../../core/people'
import { unixTime } from '../../../core/time'
import { accountOf, makeGroup } from '../../../services/chat'
import { custom, onCdn } from '../../../services/chat/elements'
import { befriend } from '../../../services/chat/friends'
import { chatOf, post } from '../../../services/chat/post'
import { areaSeeds, daysAgo } from '../../../services/chat/seed'
import { groups } from '../../../services/chat/store'
import { familyGroupId, packets, type Packet } from './packets'

const account = (id: number) => accountOf({ id })

/** Posts a seeded packet's card and the notices of its claims. */
function postPacket({ id, senderId, to, greeting, count, claims, sentAt }: Packet) {
  const send = account(senderId)
  const receiver = 'groupId' in to ? to.groupId : account(to.userId)
  const chat = groups().get(receiver) ?? chatOf(send, receiver)
  // In a single chat the receiver's own messages go back to the sender. In a group nobody's
  // account equals the receiver, so everything goes to the group.
  const say = (from: string, element: Element, at: number, receiverList?: string[]) =>
    post(from, from === receiver ? send : receiver, chat, {
      element,
      receiverList,
      time: unixTime(at),
      noUnread: true,
    })

  const hasReceive = claims.map(({ userId }) => account(userId))
  say(send, custom('redBag', id, { explain: greeting, hasReceive, hasTimeout: [], hasFinish: [] }), sentAt)
  for (const [turn, receive] of hasReceive.entries()) {
    // True for the claim that takes the last share: with two shares, the one at turn 1. Single
    // packets leave it undefined.
    const isOver = 'groupId' in to ? turn === count - 1 : undefined
    const notice = { send, receive, sendNick: people.get(senderId)!.nickname, isOver }
    say(receive, custom('redTips', id, notice), claims[turn]!.at, [send])
  }
}

areaSeeds.set('red packets', test => {
  // The packets belong to the accounts of the production environment.
  if (test) return
  const memberList = [1, 2, 3].map(account)
  makeGroup(account(1451), {
    groupID: familyGroupId,
    name: '小院一家人',
    avatar: onCdn('pic/red-paper-lantern.png'),
    memberList,
  })
  // Moves the messages that came with the new group behind the oldest packet, which is 50 hours
  // old.
  for (const message of groups().get(familyGroupId)!.messages) message.time = daysAgo(30, 0)
  packets.all.forEach(postPacket)
  befriend(account(1), account(1451))
})
