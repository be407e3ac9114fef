import { useEventListener } from '@vueuse/core'
import type { Ref } from 'vue'
import { useOnTop } from '@/common/navigation/onTop'
import { session } from '@/config/session'
import { toast } from '@/kit/dialogs'
import type { LivePusher } from '@/kit/live/usePusher'
import { onHide } from '@/kit/pages'

/** After so long in another app, an anchor may think that her live has ended. */
const longAbsenceMs = 15_000

/** Tells an anchor who is seen without knowing it, since another page hides her live. */
export function useReminder(isStart: Readonly<Ref<boolean>>, pusher: LivePusher) {
  const isOnTop = useOnTop()
  const tellThatItRuns = () => toast('您的直播仍在进行', { ms: 4000 })

  let hiddenAt = 0
  useEventListener(document, 'visibilitychange', () => {
    if (document.hidden) hiddenAt = performance.now()
    else if (isStart.value && !isOnTop() && !pusher.state.isScreen && performance.now() - hiddenAt > longAbsenceMs)
      tellThatItRuns()
  })
  // Her login has run out, or has moved to another phone: the login page looks as if the live had ended too.
  onHide(() => isStart.value && !session.user && tellThatItRuns())
}
