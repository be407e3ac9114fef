/*
 * Holds the state and the actions of one user's card: it loads the profile, sends a friend
 * request, deletes the friend, and changes the remark or the no-disturb setting. Deleting and
 * renaming go to the host first and then to the chat service. A new remark or setting is also
 * written into the loaded profile by `patch`, so the card shows it without another read.
 */
import { reactive } from 'vue'
import { useRecord } from '@/common/data/record'
import { useSubmit } from '@/common/data/submit'
import { userIdOf } from '@/common/im/accounts'
import { useFinish } from '@/common/navigation/leave'
import { accepted, request } from '@/config/request'
import { session } from '@/config/session'
import { loading, modal, prompt, toast } from '@/kit/dialogs'
import { usePage } from '@/kit/pages'
import { legacyClient, type LegacyProfile } from './client'
import { sendFriendRequest } from './requests'

/** The profile on the older user card, and what can be done with it. */
export function useLegacyCard(username: string) {
  const page = usePage()
  const userId = userIdOf(username)
  // The people nearby are samples without an account.
  const profile = useRecord(() => legacyClient.getUserInfo(username), { immediate: !!username })
  // Puts a new object in place of the old one, and does nothing while no profile is loaded.
  function patch(changes: Partial<LegacyProfile>) {
    if (profile.data) profile.data = { ...profile.data, ...changes }
  }

  const finish = useFinish()
  const { submit: addFromLiveRoom } = useSubmit(
    async () => (await sendFriendRequest(username, '来源于直播')) && finish(500),
    { once: true },
  )

  async function removeFriend() {
    const removed = await request('chat_user/delfriends', { friend_id: userId })
    // The host gives this message when it has no such friend. Going on in that case lets a
    // deletion that failed at the chat service be tried again.
    if (removed.code !== 200 && removed.msg !== '该用户暂无好友') return removed
    const reply = await legacyClient.removeFromFriendList(username)
    // There may be no conversation to delete.
    if (reply.code === 200) await legacyClient.deleteConversation(username)
    return reply
  }
  const { submit: deleteFriend } = useSubmit(async () => {
    if (!(await modal('确认删除该好友吗'))) return
    await accepted(removeFriend().finally(loading()))
    await page.close(3) // these settings, the card and the conversation
  })

  async function saveRemark(remarks: string) {
    const fields = { user_id: session.user?.id ?? '', to_user_id: userId, remarks }
    await accepted(request('chat_group/editNickName', fields))
    await accepted(legacyClient.updateFriendNoteName(username, remarks))
  }
  /** A remark that couldn't be saved, for the next try. */
  let draft: string | undefined
  const { submit: editRemark } = useSubmit(
    async () => {
      // `??` keeps an empty draft, so a failed attempt to clear the remark is offered again as
      // empty.
      draft = await prompt({ title: '备注修改', value: draft ?? profile.data?.noteName ?? '', closesOutside: true })
      // An undefined answer has also wiped the draft of a failed save: the next prompt starts from
      // the profile's remark.
      if (draft === undefined) return
      await saveRemark(draft).finally(loading())
      patch({ noteName: draft })
      draft = undefined
      toast('修改成功')
    },
    { lost: '修改失败', quick: true },
  )

  function flipNoDisturb() {
    const isNoDisturb = !profile.data?.isNoDisturb
    legacyClient.setNoDisturb(username, isNoDisturb)
    patch({ isNoDisturb })
  }

  return reactive({ userId, profile, addFromLiveRoom, deleteFriend, editRemark, flipNoDisturb })
}
