/*
 * Runs group chats: their members, roles, profile, applications and end. The handlers in
 * `groupCalls` check the caller's rights, mostly with `requireRole` and `mustOutrank`, and then
 * change the group. `addMembers`, `removeMembers`, `transferOwnership` and `dissolve` check no
 * role themselves, so whoever calls them must have done so. Changes usually end with a tip posted
 * in the chat and a push to the members, sent after the state has changed.
 */
import type { Group, Member, Payloads, Role } from '@/common/im/types'
import { memory } from '../../core/tables'
import { picture } from '../../core/people'
import { refuse } from '../../core/refuse'
import { nowInSeconds } from '../../core/time'
import { administrator, cdn, exists, profileOf } from './accounts'
import { post } from './post'
import type { Handlers } from './service'
import { accountStateOf, groups, addParticipant, type Chat, type GroupRow } from './store'
import { push } from './push'

/**
 * `find` casts to this type without a check, so a chat put into `groups()` must have its `group`.
 */
export type GroupChat = Chat & { group: GroupRow }

/**
 * Raised before use, so the first group without an ID of its own becomes "10001".
 */
const lastId = memory('im: last group', () => ({ id: 10000 }))

/* ---- permissions ---- */

const ranks: Record<Role, number> = { member: 0, admin: 1, owner: 2 }
const find = (groupID: string) => (groups().get(groupID) ?? refuse('群聊不存在', 404)) as GroupChat
const memberOf = ({ group }: GroupChat, userID: string) => group.members.get(userID) ?? refuse('对方不在该群聊中', 404)
/** Returns the group, or refuses unless the account has at least this role in it. */
function requireRole(account: string, groupID: string, role: Role) {
  // The caller's own absence gives 403; `memberOf` answers 404 when somebody else is missing.
  const chat = find(groupID)
  const member = chat.group.members.get(account) ?? refuse('您不在该群聊中', 403)
  return ranks[member.role] < ranks[role] ? refuse('您没有权限进行该操作', 403) : chat
}
/**
 * The rank must be strictly higher: an owner (2) may act on an admin (1), but an admin can't act
 * on another admin, and nobody on himself. It also refuses if either of them isn't in the group.
 */
const mustOutrank = (chat: GroupChat, account: string, userID: string) =>
  ranks[memberOf(chat, account).role] > ranks[memberOf(chat, userID).role] || refuse('您没有权限进行该操作', 403)

/* ---- views and notifications ---- */

const memberView = ({ group }: GroupChat, userID: string): Member => {
  const { nick, avatar } = profileOf(userID)
  // Name and picture are looked up each time rather than stored with the member. Callers must make
  // sure that `userID` is a member, since the `!` only silences the compiler.
  return { ...group.members.get(userID)!, nick, avatar }
}
function view(chat: GroupChat, account: string): Group {
  // Takes the Maps out, as JSON would turn them into empty objects. Members become a count and
  // fields a list, while applications are left out and have their own call for admins.
  const { members, fields, applications: _, ...group } = chat.group
  return {
    ...group,
    memberCount: members.size,
    groupCustomField: [...fields].map(([key, value]) => ({ key, value })),
    selfInfo: members.has(account) ? memberView(chat, account) : undefined,
  }
}

type Tip = Payloads['GroupTip']
function tip(chat: GroupChat, by: string, operationType: Tip['operationType'], userIDList: string[], more = {}) {
  // `more` carries the changed fields of a profile tip and stays empty for the other kinds.
  const payload: Tip = { operationType, userIDList, newGroupProfile: more }
  post(by, chat.group.groupID, chat, { element: { type: 'GroupTip', payload }, noUnread: true, notLast: true })
}
/**
 * `others` is for people who have just left: they are no longer among the members, but their group
 * list changes too.
 */
export function pushGroupChanged({ group }: GroupChat, ...others: string[]) {
  for (const account of new Set([...group.members.keys(), ...others])) push(account, { about: 'groups' })
}

/* ---- membership; the API host's handlers call these too ---- */

export function addMembers(groupID: string, accounts: string[], by = accounts[0]!) {
  const chat = find(groupID)
  // Unknown accounts and present members are skipped without an error.
  const added = accounts.filter(account => exists(account) && !chat.group.members.has(account))
  // Checked before anybody is added, so the accounts get in together or not at all. With 1999
  // members and a limit of 2000, one more fits and two are refused.
  if (chat.group.members.size + added.length > chat.group.maxMemberCount) refuse('群成员已满', 403)
  for (const userID of added) {
    chat.group.members.set(userID, { userID, nameCard: '', role: 'member', joinTime: nowInSeconds(), muteUntil: 0 })
    chat.group.applications.delete(userID)
    addParticipant(userID, `GROUP${groupID}`, chat)
  }
  // Without a new member there is no tip and no push. This also covers an empty `accounts`, for
  // which `by` would be undefined.
  if (!added.length) return
  tip(chat, by, 'joined', added)
  pushGroupChanged(chat)
}

/** Pass `groupID` for a group that belongs to a live broadcast. */
export function makeGroup(
  owner: string,
  { groupID = String(++lastId().id), memberList = [], ...more }: Partial<Group> & { memberList?: string[] },
): Group {
  // `avatar` falls back with `||` where the other fields use `??`, so an empty address gets the
  // default picture too.
  const chat: GroupChat = {
    messages: [],
    participants: new Map(),
    group: {
      groupID,
      type: more.type ?? 'Public',
      name: more.name ?? '群聊',
      avatar: more.avatar || picture('pic/busts-in-silhouette.png', cdn().origin),
      introduction: more.introduction ?? '',
      notification: '',
      joinOption: more.joinOption ?? 'free',
      maxMemberCount: more.maxMemberCount ?? 2000,
      members: new Map(),
      fields: new Map(),
      applications: new Map(),
    },
  }
  // Must come before `addMembers`, which looks the group up by its ID and would refuse.
  groups().set(groupID, chat)
  // The Set keeps an owner who is also in `memberList` from being added twice.
  addMembers(groupID, [...new Set([owner, ...memberList])], owner)
  // `addMembers` lets everybody in as a plain member, so the owner is raised afterwards. He must
  // be an account that `exists` accepts, or he isn't there to be raised.
  chat.group.members.get(owner)!.role = 'owner'
  if (chat.group.type === 'Public')
    post(owner, groupID, chat, {
      element: { type: 'TIMCustomElem', payload: { data: 'group_create', description: '', extension: '' } },
      noUnread: true,
    })
  return view(chat, owner)
}

/** A member who leaves keeps the history up to now. */
function leave(chat: GroupChat, userID: string) {
  chat.group.members.delete(userID)
  // The count of messages is the index just past the last one: with 12 messages `until` is 12,
  // which covers indexes 0 to 11.
  chat.participants.get(userID)!.until = chat.messages.length
}

export function removeMembers(groupID: string, userIDList: string[], by: string) {
  const chat = find(groupID)
  const removed = userIDList.filter(userID => chat.group.members.has(userID))
  for (const userID of removed) {
    const element = { type: 'GroupNotice', payload: { operationType: 4 } } as const
    // A sender sees his own messages, and this one is only for who was removed.
    post(administrator, groupID, chat, { element, receiverList: [userID] })
    // Comes after the notice, which is thus posted while he is still a member and his history is
    // still open.
    leave(chat, userID)
  }
  tip(chat, by, 'removed', removed)
  pushGroupChanged(chat, ...removed)
}

/** The former owner stays as a member. */
export function transferOwnership(groupID: string, owner: string, heir: string) {
  const chat = find(groupID)
  // The heir goes first: if he isn't a member, `memberOf` refuses before the owner has lost his
  // role. Any mute on him is lifted as well.
  Object.assign(memberOf(chat, heir), { role: 'owner', muteUntil: 0 })
  memberOf(chat, owner).role = 'member'
  tip(chat, owner, 'role', [owner, heir])
  pushGroupChanged(chat)
}

export function dissolve(groupID: string, by: string) {
  const chat = find(groupID)
  post(by, groupID, chat, { element: { type: 'GroupNotice', payload: { operationType: 5 } } })
  // Copied because `leave` empties the member list, and the push at the end still needs the names.
  const members = [...chat.group.members.keys()]
  for (const userID of members) leave(chat, userID)
  // From here on `find` refuses this ID. The push below works with the chat object and doesn't
  // look it up.
  groups().delete(groupID)
  pushGroupChanged(chat, ...members)
}

export const groupCalls = {
  getGroupList: (_, account) =>
    ([...groups().values()] as GroupChat[])
      .filter(({ group }) => group.type === 'Public' && group.members.has(account))
      .map(chat => view(chat, account)),
  getGroupProfile: ({ groupID }, account) => view(find(groupID), account),
  createGroup({ name, avatar, introduction, joinOption, maxMemberCount = 2000, memberList }, account) {
    if (!name.trim()) refuse('请输入群名称', 400)
    // People who have blocked the creator are left out of the new group, without an error.
    const willing = memberList.filter(userID => !accountStateOf(userID).blocked.has(account))
    return makeGroup(account, {
      name,
      avatar,
      introduction,
      joinOption,
      maxMemberCount: Math.min(maxMemberCount, 2000),
      memberList: willing,
    })
  },
  updateGroupProfile({ groupID, groupCustomField, ...sent }, account) {
    const chat = requireRole(account, groupID, 'admin')
    // Names the fields that may be changed. Anything else in the request, such as a member limit,
    // is not copied to the group.
    const { name, avatar, introduction, notification, joinOption } = sent
    const given = Object.entries({ name, avatar, introduction, notification, joinOption })
    // A field that wasn't sent has to go, or `Object.assign` would overwrite the present value
    // with undefined.
    const changes = Object.fromEntries(given.filter(([, value]) => value !== undefined))
    if (name?.trim() === '') refuse('请输入群名称', 400)
    Object.assign(chat.group, changes)
    // Custom fields are merged by key, so those not mentioned keep their values.
    for (const { key, value } of groupCustomField ?? []) chat.group.fields.set(key, value)
    tip(chat, account, 'profile', [], { ...changes, groupCustomField })
    for (const userID of chat.group.members.keys()) push(userID, { conversationID: `GROUP${groupID}` })
    pushGroupChanged(chat)
    return view(chat, account)
  },

  joinGroup({ groupID, applyMessage = '' }, account) {
    const { group } = find(groupID)
    if (group.members.has(account)) return { status: 'already' }
    if (group.type === 'Public' && group.joinOption === 'approval') {
      // Applying again replaces the earlier message and time. The account isn't a member until an
      // admin or the owner agrees.
      group.applications.set(account, { applyMessage, time: nowInSeconds() })
      for (const { userID, role } of group.members.values()) if (role !== 'member') push(userID, { about: 'groups' })
      return { status: 'waiting' }
    }
    addMembers(groupID, [account])
    return { status: 'joined' }
  },
  quitGroup({ groupID }, account) {
    const chat = requireRole(account, groupID, 'member')
    if (memberOf(chat, account).role === 'owner') refuse('群主不能退出群聊，只能解散', 403)
    leave(chat, account)
    // Unlike a removed member, one who quits loses the conversation as well. `leave` has to run
    // first, because it still needs the entry deleted here.
    chat.participants.delete(account)
    accountStateOf(account).participants.delete(`GROUP${groupID}`)
    push(account, { conversationID: `GROUP${groupID}` })
    tip(chat, account, 'left', [account])
    pushGroupChanged(chat, account)
    return null
  },
  dismissGroup({ groupID }, account) {
    requireRole(account, groupID, 'owner')
    dissolve(groupID, account)
    return null
  },
  getGroupApplicationList: ({ groupID }, account) =>
    [...requireRole(account, groupID, 'admin').group.applications].map(([userID, application]) => {
      const { nick, avatar } = profileOf(userID)
      return { groupID, userID, nick, avatar, ...application }
    }),
  answerGroupApplication({ groupID, userID, agree }, account) {
    const { applications } = requireRole(account, groupID, 'admin').group
    if (!applications.has(userID)) refuse('申请不存在', 404)
    // Refused if the group is full: then the application stays.
    if (agree) addMembers(groupID, [userID], account)
    // For a rejected application; on agreement `addMembers` has already deleted that of a new
    // member.
    applications.delete(userID)
    return null
  },

  getGroupMemberList({ groupID, offset = 0, count = 100 }, account) {
    const chat = requireRole(account, groupID, 'member')
    // A page has at most 100 members, and an `offset` of 0 in the answer means the end. With 250
    // members the answers are 100, 200 and then 0.
    const end = offset + Math.min(count, 100)
    const ids = [...chat.group.members.keys()]
    return { memberList: ids.slice(offset, end).map(id => memberView(chat, id)), offset: end < ids.length ? end : 0 }
  },
  getGroupMemberProfile({ groupID, userIDList }, account) {
    const chat = requireRole(account, groupID, 'member')
    return userIDList.filter(id => chat.group.members.has(id)).map(id => memberView(chat, id))
  },
  deleteGroupMember({ groupID, userIDList }, account) {
    const chat = requireRole(account, groupID, 'admin')
    // Everybody is checked before anybody is removed, so one name the caller doesn't outrank, or
    // one that isn't in the group, stops the whole call.
    for (const userID of userIDList) mustOutrank(chat, account, userID)
    removeMembers(groupID, userIDList, account)
    return null
  },
  setGroupMemberRole({ groupID, userID, role }, account) {
    const chat = requireRole(account, groupID, 'owner')
    mustOutrank(chat, account, userID)
    memberOf(chat, userID).role = role
    tip(chat, account, 'role', [userID])
    pushGroupChanged(chat)
    return null
  },
  setGroupMemberMuteTime({ groupID, userID, muteTime }, account) {
    const chat = requireRole(account, groupID, 'admin')
    mustOutrank(chat, account, userID)
    // Turns a duration in seconds into a point in time: 600 at 1,000,000 gives 1,000,600. A
    // `muteTime` of 0 stays 0 and lifts the mute.
    memberOf(chat, userID).muteUntil = muteTime && nowInSeconds() + muteTime
    tip(chat, account, 'muted', [userID])
    pushGroupChanged(chat)
    return null
  },
  setGroupMemberNameCard({ groupID, nameCard, userID }, account) {
    const chat = requireRole(account, groupID, 'member')
    // Any member may set his own name card, with or without `userID`; somebody else's takes a
    // higher rank.
    if (userID && userID !== account) mustOutrank(chat, account, userID)
    memberOf(chat, userID ?? account).nameCard = nameCard
    pushGroupChanged(chat)
    return null
  },
} satisfies Partial<Handlers>
