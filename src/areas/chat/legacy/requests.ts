import { userIdOf } from '@/common/im/accounts'
import { accepted, request } from '@/config/request'
import { loading, toast } from '@/kit/dialogs'
import { legacyClient } from './client'

/* Both functions tell the user what became of the request, and resolve to true if it was sent. */

/** The host logs a friend request with `remarks`; the chat service then delivers it with `reason`. */
export async function sendFriendRequest(username: string, remarks: string, reason?: string) {
  const endLoading = loading()
  try {
    const logged = await request('chat_user/applyfriends', { apply_friend_id: userIdOf(username), remarks })
    if (logged.msg === 'already_apply') return toast('对方已申请加您为好友，快去通知里面确认吧')
    if (logged.code !== 200) return toast(logged.msg)
    await accepted(legacyClient.sendInvitationRequest(username, reason))
  } finally {
    endLoading()
  }
  toast('好友申请已发送')
  return true
}

export async function sendJoinRequest(groupId: string, reason: string) {
  const { code } = await legacyClient.applyJoinGroup(groupId, reason).finally(loading())
  if (code !== 200) return toast('申请入群失败')
  toast('入群申请已发送')
  return true
}
