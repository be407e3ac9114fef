import { until } from '@vueuse/core'
import { reactive, ref, watch } from 'vue'
import { useDelay } from '@/common/app/timers'
import { useUserCard } from '@/common/people/userCard'
import { layers } from '@/kit/layers'
import { ownPage } from '@/kit/pages'
import type { Watching } from './watching'

const promptAfterMs = 60_000

/** Whether the viewer follows the anchor, the prompt to do so, and the room's user card. */
export function useAnchorFollow(watching: Watching) {
  const { room } = watching
  const isFollowed = ref(false)
  const intro = ref('')
  const isPromptOpen = ref(false)
  const delay = useDelay()
  const { id: pageId } = ownPage()!

  const card = useUserCard(({ user, is_follow }) => {
    if (String(user.id) !== String(room.liveInfo?.user.id)) return
    isFollowed.value = !!is_follow
    intro.value = user.intro
  })
  watch(
    () => room.liveInfo,
    record => (isFollowed.value = !!record?.is_follow),
  )

  watching.onEntered(({ user, is_follow }) => {
    void card.userMsg(user.id)
    if (is_follow) return
    delay(promptAfterMs, async () => {
      // It would cover the line that the viewer is typing, or the button that he is about to tap.
      await until(() => layers.some(({ page }) => page === pageId)).toBe(false)
      isPromptOpen.value = !isFollowed.value && room.toggleShow && !watching.isOver
    })
  })

  function toggle() {
    isPromptOpen.value = false
    return room.liveInfo && card.toggleFocus(room.liveInfo.user.id, isFollowed.value)
  }
  return reactive({ card, isFollowed, intro, isPromptOpen, toggle })
}
