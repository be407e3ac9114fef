import { im } from '@/common/im'
import { asReply } from '@/common/im/replies'
import { session } from '@/config/session'
import { isText, listOf } from '@/kit/shape'
import { storage } from '@/kit/storage'
import { readContact } from '../contacts/relation'

declare module '@/kit/storage' {
  interface Stored {
    /** The muted chats of everybody who uses this phone, each as "<user id> <peer's account>". */
    noDisturb: string[]
  }
}

export interface LegacyProfile {
  /** The chat account. */
  username: string
  nickname: string
  avatar: string
  /** The user's remark for them. */
  noteName: string
  isFriend: boolean
  isNoDisturb: boolean
}

const mutedChats = () => storage.get('noDisturb', listOf(isText)) ?? []
const chatKey = (username: string) => `${session.user?.id} ${username}`

async function readLegacyProfile(username: string): Promise<LegacyProfile> {
  const { profile, remark, isFriend } = await readContact(username)
  const isNoDisturb = mutedChats().includes(chatKey(username))
  return { username, nickname: profile.nick, avatar: profile.avatar, noteName: remark, isFriend, isNoDisturb }
}

/**
 * What the older pages asked of the chat client that `im` has replaced. Calls answer as the host does, with code 200
 * or a `msg`. A request that waits for its answer counts as sent.
 */
export const legacyClient = {
  getUserInfo: (username: string) => asReply(readLegacyProfile(username)),
  sendInvitationRequest: (username: string, reason?: string) =>
    asReply(im.addFriend({ to: username, wording: reason })),
  applyJoinGroup: (groupId: string, reason: string) =>
    asReply(im.joinGroup({ groupID: groupId, applyMessage: reason })),
  removeFromFriendList: (username: string) => asReply(im.deleteFriend({ userIDList: [username] })),
  deleteConversation: (username: string) => asReply(im.deleteConversation({ conversationID: `C2C${username}` })),
  updateFriendNoteName: (username: string, noteName: string) =>
    asReply(im.updateFriend({ userID: username, remark: noteName })),
  /** The chat service has no such setting, so it stays on the phone. */
  setNoDisturb(username: string, isNoDisturb: boolean) {
    const others = mutedChats().filter(key => key !== chatKey(username))
    storage.set('noDisturb', isNoDisturb ? [...others, chatKey(username)] : others)
  },
}
