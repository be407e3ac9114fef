import { im, ImError } from '@/common/im'
import { readContact } from '../contacts/relation'

/** In seconds. The older pages mute until they unmute, while the chat service wants a duration. */
export const muteForGood = 10 * 365 * 86_400

export async function readMember(groupID: string, username: string) {
  const [[member], { isFriend }] = await Promise.all([
    im.getGroupMemberProfile({ groupID, userIDList: [username] }),
    readContact(username),
  ])
  if (!member) throw new ImError(404, '对方不在该群聊中')
  return { ...member, isFriend, isMuted: member.muteUntil > Date.now() / 1000 }
}
