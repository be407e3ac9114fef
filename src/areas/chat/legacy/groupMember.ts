import { im, ImError, type Member } from '@/common/im'
import { asReply } from '@/common/im/replies'
import { request } from '@/config/request'
import { readContact } from '../contacts/relation'

/** The older pages mute until they unmute; the chat service wants a duration, in seconds. */
const muteForGood = 10 * 365 * 86_400

async function readMember(
  groupID: string,
  username: string,
): Promise<Member & { isFriend: boolean; isMuted: boolean }> {
  const [[member], { isFriend }] = await Promise.all([
    im.getGroupMemberProfile({ groupID, userIDList: [username] }),
    readContact(username),
  ])
  if (!member) throw new ImError(404, '对方不在该群聊中')
  return { ...member, isFriend, isMuted: member.muteUntil > Date.now() / 1000 }
}

/** The group calls of `legacyClient`. There is none for a change of owner: `chat_group/modifyHolder` does all of that. */
export const legacyGroups = {
  getMember: (groupId: string, username: string) => asReply(readMember(groupId, username)),
  /** Only the host can put people into a group. */
  addMembers: (gid: string, usernames: string[]) =>
    request('chat_group/userAdd', { gid, user_ids: usernames.join(','), message: '' }),
  removeMembers: (groupId: string, usernames: string[]) =>
    asReply(im.deleteGroupMember({ groupID: groupId, userIDList: usernames })),
  /** Rejects when it is refused, as `useSavedSwitch` expects. */
  setMuted: (groupId: string, username: string, isMuted: boolean) =>
    im.setGroupMemberMuteTime({ groupID: groupId, userID: username, muteTime: isMuted ? muteForGood : 0 }),
}
