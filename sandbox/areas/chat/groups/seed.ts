/*
 * Registers a seed that builds two group chats and fills them with backdated talk, applications
 * and an announcement. `seedGroup` makes a group and hands back a `say` bound to it; the two
 * seeders then post through `say` from the oldest message to the newest. Chat times are in
 * seconds.
 */
import type { Element } from '@/common/im/types'
import { nowInSeconds } from '../../../core/time'
import { accountOf, makeGroup } from '../../../services/chat'
import { custom, onCdn, text, video } from '../../../services/chat/elements'
import type { GroupChat } from '../../../services/chat/groups'
import { post } from '../../../services/chat/post'
import { areaSeeds, daysAgo, dialogues, elementOf } from '../../../services/chat/seed'
import { groups } from '../../../services/chat/store'
import { shareCards } from '../history/shareCards'
import { neighbourAccounts } from '../neighbours'
import { relayCard, runRelayId } from '../relays/relays'
import { voteCard } from '../votes/votes'
import { announcements } from './announcements'
import { applications } from './applications'

/** 30 members, with approval. User 1 owns it, user 2 is an admin, user 3 a member, and user 4 is muted. */
export const clubId = '20011'
/** Fourteen months of talk. User 1 is a member. */
export const neighboursId = '20012'

/**
 * The test flag can be left out because the seed returns early when `test` is set.
 */
const account = (id: number) => accountOf({ id })

/**
 * The first account in the list becomes the owner and is not repeated in `memberList`.
 */
function seedGroup(groupID: string, name: string, face: string, [owner, ...memberList]: string[], age: number) {
  makeGroup(owner!, { groupID, name, avatar: onCdn(`pic/${face}.png`), memberList })
  const chat = groups().get(groupID) as GroupChat
  // Messages that the new group already holds move back to its founding. This must come before the
  // first `say`, or the talk would lose its own times.
  for (const message of chat.messages) message.time = daysAgo(age, 0)
  const say = (from: number, element: Element, time: number) =>
    post(account(from), groupID, chat, { element, time, noUnread: true })
  return { group: chat.group, say }
}

function seedClub() {
  const known = [1, 3, 4, 2, 1401, 1402].map(account)
  // 24 more, which with the six known accounts makes 30.
  const crowd = neighbourAccounts(30 - known.length)
  const { group, say } = seedGroup(clubId, '洱海晨跑俱乐部', 'running-shoe', [...known, ...crowd], 120)
  group.joinOption = 'approval'
  Object.assign(group.members.get(account(2))!, { role: 'admin', nameCard: '领跑员小鹿' })
  group.members.get(account(4))!.muteUntil = nowInSeconds() + 7 * 86_400
  applications.add({ gid: clubId, invitees: [account(5)], message: '住在才村，每天六点跑五公里' })
  applications.add({
    gid: clubId,
    invitees: [8, 9].map(account),
    inviter: account(3),
    message: '我的两位同事，都跑过半马',
  })

  const notice = '每周二、四、六早上六点半，才村码头集合。\n雨天取消，当天五点半前在群里通知。'
  const began = daysAgo(6, 0)
  // `began` is in seconds, but `at` takes milliseconds.
  announcements.add({ gid: clubId, by: account(1), text: notice, at: began * 1000 })
  const talk: [number, Element][] = [
    [1, custom('notice', notice)],
    [1, voteCard(4)],
    [2, text('队服就定橙色啦，下面选一下常跑的路线')],
    [2, voteCard(3)],
    [1, voteCard(2)],
    [1, relayCard(runRelayId)],
    [3, relayCard(runRelayId + 1)],
    [1401, text('周六见，记得带水')],
  ]
  // Half an hour apart: the eighth message lands 7 * 1800 = 12,600 seconds after `began`.
  for (const [turn, [from, element]] of talk.entries()) say(from, element, began + turn * 1800)
}

function seedNeighbours() {
  const speakers = [1401, 1, 2, 8, 1402]
  const { say } = seedGroup(neighboursId, '人民路老邻居', 'house-with-garden', speakers.map(account), 440)
  const cards = shareCards().map(card => custom('share', card.source, card))
  const extras = [
    text('新家地址：大理镇玉洱路 88 号 3 栋，周六来暖房'),
    video('teapot'),
    ...cards,
    video('cherry-blossom'),
  ]
  // Counts down so that older talk is posted first. Visit 95 lies round(427.5) = 428 days back,
  // still after the founding at 440.
  for (let visit = 95; visit > 0; visit--) {
    const began = daysAgo(Math.round(visit * 4.5), visit)
    const talk = dialogues[(visit * 7) % dialogues.length]!.map(elementOf)
    // Even visits from 60 down each take one extra off the front. The 21 extras run out at visit
    // 20, after which `splice` yields an empty array.
    const extra = visit <= 60 && visit % 2 === 0 ? extras.splice(0, 1) : []
    // Two adjacent speakers take turns: visit 95 gives indexes 0 and 1, so 1401 and user 1 talk.
    for (const [turn, element] of [...talk, ...extra].entries())
      say(speakers[(visit + (turn % 2)) % speakers.length]!, element, began + turn * 95)
  }
}

areaSeeds.set('groups', test => {
  // Their votes and relay lists belong to the accounts of the production environment.
  if (test) return
  seedClub()
  seedNeighbours()
})
