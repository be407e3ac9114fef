import { reactive, ref, shallowRef } from 'vue'
import { request, type Id } from '@/config/request'
import { useSubmit } from '../data/submit'
import type { CreatorProfile } from './api'
import { addFocus, cancelFocus } from './follow'

export type UserCardState = ReturnType<typeof useUserCard>

/** The state of a `<UserCard>`. `onProfile` hears every profile that is read, for a page that shows one elsewhere too. */
export function useUserCard(onProfile?: (profile: CreatorProfile) => void) {
  const user_info = shallowRef<CreatorProfile>()
  const show = ref(false)
  let wantedId: Id | undefined

  /** Reads a profile without opening the card. Undefined if the host refuses. */
  async function userMsg(user_id: Id) {
    const { code, data } = await request('live_new/home', { user_id }, { isReturn: 1 })
    if (code !== 200) return undefined
    if (String(user_info.value?.user.id) === String(user_id)) user_info.value = data
    onProfile?.(data)
    return data
  }

  async function open(userId: Id) {
    wantedId = userId
    const profile = await userMsg(userId)
    if (!profile || wantedId !== userId) return
    user_info.value = profile
    show.value = true
  }

  const { submit: toggleFocus } = useSubmit(async (userId: Id, isFollowed: boolean) => {
    if (await (isFollowed ? cancelFocus(userId) : addFocus(userId))) await userMsg(userId)
  })

  return reactive({ user_info, show, open, userMsg, toggleFocus })
}
