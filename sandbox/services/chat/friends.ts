/*
 * Keeps friendships, friend requests and block lists, and answers the client's calls about them. A
 * friendship is two records, one in each account's state, so one side can exist without the other.
 * `setFriend` writes or removes one side, drops the request from that peer and notifies the
 * account; `befriend` and `unfriend` run it for both. The handlers in `friendCalls` get the
 * request's data and the calling account, and stop through `refuse` when a rule is broken.
 */
import type { Relation } from '@/common/im/types'
import type { Person } from '../../core/people'
import { refuse } from '../../core/refuse'
import { nowInSeconds } from '../../core/time'
import { memory } from '../../core/tables'
import { accountOf, exists, profileOf } from './accounts'
import type { Handlers } from './service'
import { accountStateOf } from './store'
import { push } from './push'
import { friendFor } from './views'

const friendsPerPage = 70

/** A conversation bears the friend's name and remark, so it changes with the friend. */
const friendChange = (peer: string) => ({ friend: peer, conversationID: `C2C${peer}` })
const pushFriend = (account: string, peer: string) => push(account, { about: 'friends', ...friendChange(peer) })

/**
 * One counter for the friends of all accounts. It only grows, so within a list a later friend has
 * a higher number, which `getFriendList` uses as its page mark.
 */
const lastFriend = memory('im: last friend', () => ({ number: 0 }))

/** Sets or, without a record, removes one direction of a friendship. The request behind it is settled either way. */
export function setFriend(account: string, peer: string, record?: { remark: string }) {
  const { friends, requests } = accountStateOf(account)
  // Somebody who is a friend already keeps his number, and the Map keeps his place too, so the
  // list stays in order of number. The counter moves only for a new friend.
  if (record) friends.set(peer, { number: friends.get(peer)?.number ?? ++lastFriend().number, ...record })
  else friends.delete(peer)
  requests.delete(peer)
  pushFriend(account, peer)
}

/** The user has a new name or picture, which others see in their lists. */
export function pushProfile(user: Pick<Person, 'id'>) {
  for (const account of [accountOf(user), accountOf(user, true)]) {
    const { friends, participants } = accountStateOf(account)
    // Takes the peers out of one-to-one conversations: `C2Cusers_7` gives `users_7`, and a group's
    // ID gives nothing.
    const talkedWith = [...participants.keys()].flatMap(id => (id.startsWith('C2C') ? id.slice('C2C'.length) : []))
    // The Set spares a second push to a peer who is both a friend and somebody talked with.
    for (const peer of new Set([...friends.keys(), ...talkedWith])) push(peer, friendChange(account))
  }
}

/**
 * `of` is what `one` calls `other`, and `by` is the reverse. A remark left out is stored as empty,
 * even over an earlier one, so a caller who wants to keep the old remark must pass it.
 */
export function befriend(one: string, other: string, remarks: { of?: string; by?: string } = {}) {
  setFriend(one, other, { remark: remarks.of ?? '' })
  setFriend(other, one, { remark: remarks.by ?? '' })
}

function unfriend(one: string, other: string) {
  setFriend(one, other)
  setFriend(other, one)
}

/** Adds a pending friend request. */
export function askToBeFriends(from: string, to: string, wording = '', remark = '') {
  // Requests are keyed by sender, so asking again replaces the earlier request and makes it
  // unread. `remark` is the sender's name for `to`, kept here until the request is accepted.
  accountStateOf(to).requests.set(from, { wording, remark, time: nowInSeconds(), isRead: false })
  push(to, { about: 'friends' })
}

const limit = (text: string, length: number) => text.length > length && refuse(`不能超过${length}个字符`, 413)

export const friendCalls = {
  getMyProfile: (_, account) => profileOf(account),
  updateMyProfile({ allowType }, account) {
    accountStateOf(account).allowType = allowType
    return profileOf(account)
  },
  // Unknown accounts have to be dropped first, because `profileOf` would give them the name and
  // picture of system notices.
  getUserProfile: ({ userIDList }) => userIDList.filter(exists).map(profileOf),
  getUserStatus: ({ userIDList }) =>
    userIDList
      .filter(exists)
      .map(userID => ({ userID, statusType: accountStateOf(userID).connections.size ? 'online' : 'offline' }) as const),

  getFriendList({ next = '0' }, account) {
    // `next` is the number of the last friend sent, not an offset, so a friend removed between two
    // pages makes nobody get skipped. With friends 1 to 100, the first page ends at 70 and answers
    // "70"; the second has 71 to 100 and no `next`.
    const all = [...accountStateOf(account).friends].filter(([, { number }]) => number > Number(next))
    const page = all.slice(0, friendsPerPage)
    return {
      friends: page.map(([userID]) => friendFor(account, userID)),
      next: page.length < all.length ? String(page.at(-1)![1].number) : undefined,
    }
  },
  getFriendProfile: ({ userIDList }, account) =>
    userIDList.filter(userID => accountStateOf(account).friends.has(userID)).map(userID => friendFor(account, userID)),
  checkFriend: ({ userIDList }, account) =>
    userIDList.filter(exists).map(userID => {
      const isInOwnList = accountStateOf(account).friends.has(userID)
      const isInPeerList = accountStateOf(userID).friends.has(account)
      const relation: Relation =
        isInOwnList && isInPeerList
          ? 'SNS_TYPE_BOTH_WAY'
          : isInOwnList
            ? 'SNS_TYPE_A_WITH_B'
            : isInPeerList
              ? 'SNS_TYPE_B_WITH_A'
              : 'SNS_TYPE_NO_RELATION'
      return { userID, relation }
    }),
  addFriend({ to, wording = '', remark = '' }, account) {
    if (to === account) refuse('不能添加自己为好友', 400)
    if (!exists(to)) refuse('用户不存在', 404)
    limit(wording, 128)
    limit(remark, 48)
    if (accountStateOf(to).blocked.has(account)) refuse('对方已拒绝接收您的申请', 403)
    if (accountStateOf(account).blocked.has(to)) refuse('请先将对方移出黑名单', 403)
    const { allowType, friends } = accountStateOf(to)
    // The other side has already sent this account a request, so adding him amounts to accepting
    // it.
    const asked = accountStateOf(account).requests.has(to)
    if (friends.has(account) || asked || allowType === 'ALLOW_TYPE_ALLOW_ANY') {
      // `befriend` overwrites both remarks. The other side's is therefore taken from his own
      // request, or else from the record he already has.
      befriend(account, to, {
        of: remark,
        by: accountStateOf(account).requests.get(to)?.remark ?? friends.get(account)?.remark,
      })
      return { code: 0, message: '已添加' }
    }
    askToBeFriends(account, to, wording, remark)
    return { code: 30539, message: '申请已发送，等待对方验证' }
  },
  updateFriend({ userID, remark }, account) {
    limit(remark, 96)
    const row = accountStateOf(account).friends.get(userID) ?? refuse('对方不是您的好友', 404)
    // Changed in place, so the friend keeps his number and his place in the list.
    row.remark = remark
    pushFriend(account, userID)
    return null
  },
  deleteFriend({ userIDList }, account) {
    for (const userID of userIDList) unfriend(account, userID)
    return null
  },

  getFriendApplicationList(_, account) {
    // A copy, so `reverse` below puts the latest entry first without touching the stored order.
    const requests = [...accountStateOf(account).requests]
    return {
      friendApplicationList: requests.reverse().map(([userID, { wording, time }]) => {
        const { nick, avatar } = profileOf(userID)
        return { userID, nick, avatar, wording, time, type: 'Pendency_Type_ComeIn' }
      }),
      unreadCount: requests.filter(([, { isRead }]) => !isRead).length,
    }
  },
  setFriendApplicationRead(_, account) {
    for (const request of accountStateOf(account).requests.values()) request.isRead = true
    push(account, { about: 'friends' })
    return null
  },
  acceptFriendApplication({ userID, remark }, account) {
    // Read before `befriend`, which deletes the request. Its remark is the asker's name for this
    // account, hence `by`.
    const request = accountStateOf(account).requests.get(userID) ?? refuse('申请不存在', 404)
    befriend(account, userID, { of: remark, by: request.remark })
    return null
  },
  deleteFriendApplication({ userID }, account) {
    // Turns the request down without telling the asker: the push goes to this account alone.
    accountStateOf(account).requests.delete(userID)
    push(account, { about: 'friends' })
    return null
  },

  getBlacklist: (_, account) => [...accountStateOf(account).blocked],
  addToBlacklist({ userIDList }, account) {
    if (userIDList.includes(account)) refuse('不能拉黑自己', 400)
    for (const userID of userIDList.filter(exists)) {
      accountStateOf(account).blocked.add(userID)
      // Blocking ends the friendship on both sides and drops requests in either direction.
      // `setFriend` notifies both accounts, so no further push is needed here.
      unfriend(account, userID)
    }
    return null
  },
  removeFromBlacklist({ userIDList }, account) {
    // Unblocking doesn't bring the friendship back, since blocking deleted both records.
    for (const userID of userIDList) accountStateOf(account).blocked.delete(userID)
    push(account, { about: 'friends' })
    return null
  },
} satisfies Partial<Handlers>
