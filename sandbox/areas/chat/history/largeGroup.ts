/*
 * Builds a group of 2,000 members, sets roles, a mute and a pending application on it directly,
 * then posts a short run of messages. The order matters: the founding messages are backdated
 * before the talk is posted, and the talk reuses accounts picked for the member list.
 */
import type { Element } from '@/common/im/types'
import { nowInSeconds } from '../../../core/time'
import { makeGroup } from '../../../services/chat'
import { custom, onCdn, photo, sticker, text, video } from '../../../services/chat/elements'
import { post } from '../../../services/chat/post'
import { daysAgo } from '../../../services/chat/seed'
import { groups } from '../../../services/chat/store'
import { neighbourAccounts } from '../neighbours'
import { relayCard, walnutRelayId } from '../relays/relays'
import { voteCard } from '../votes/votes'

export const largeGroupId = '20001'

/** A group of 2,000 with the kinds that only groups have. User 1 is an admin, user 3 is muted, and user 6 applies. */
export function seedLargeGroup(account: (id: number) => string, test: boolean) {
  const known = [1, 2, 3, 5, 1401, 1402].map(account)
  // 1,992 accounts. With the six known ones, the extra one at the end of the list and the owner,
  // that makes 2,000.
  const crowd = neighbourAccounts(1998 - known.length)
  const owner = account(4)
  // The two environments use different group ids, so later code takes the id that `makeGroup`
  // returns, not `largeGroupId`.
  const { groupID } = makeGroup(owner, {
    groupID: test ? '20002' : largeGroupId,
    name: '大理古城生活互助群',
    avatar: onCdn('pic/houses.png'),
    joinOption: 'approval',
    maxMemberCount: 3000,
    memberList: [...known, ...crowd, 'neighbour_5000'],
  })
  const chat = groups().get(groupID)!
  const { members, applications } = chat.group!
  members.get(account(1))!.role = 'admin'
  members.get(account(2))!.nameCard = '小鹿 · 人民路'
  // In seconds, like the message times: 30 days from the moment of seeding.
  members.get(account(3))!.muteUntil = nowInSeconds() + 30 * 86_400
  applications.set(account(6), { applyMessage: '刚搬来古城，想加入', time: daysAgo(1, 1) })
  // Must run before `say`, or the new talk would be moved 90 days back as well.
  for (const kept of chat.messages) kept.time = daysAgo(90, 0)

  // Each post advances this by 110 seconds, so the calls below must stay in reading order.
  let time = daysAgo(1, 7)
  const say = (from: string, element: Element, atUserList: string[] = []) =>
    post(from, groupID, chat, { element, atUserList, time: (time += 110), noUnread: true })

  say(owner, custom('notice', '欢迎新邻居！群里只聊古城生活，请勿发广告。'))
  say(owner, custom(JSON.stringify({ source: 'chat_group.user.add', data: { intro: '阿岚的茶室邀请苏念加入了群聊' } })))
  say(crowd[6]!, text('请问复兴路今天停水到几点？'))
  say(crowd[41]!, text('物业说下午四点恢复'))
  say(crowd[6]!, sticker('kissing-cat'))
  say(account(2), photo('cherry-blossom'))
  say(account(2), video('cherry-blossom'))
  say(account(2), text('大学路的冬樱花开了'))
  say(owner, voteCard(1))
  say(account(5), relayCard(walnutRelayId))
  // The mention is carried by the account list; the name after the @ is part of the plain text.
  say(account(2), text('@山有木兮 你要不要也来两斤'), [account(1)])
}
