import { useTimeoutFn } from '@vueuse/core'
import { watch } from 'vue'
import { session } from '@/config/session'
import { settings } from '@/config/settings'
import { onAir } from '@/kit/live/onAir'
import { usePusher } from '@/kit/live/usePusher'

/** Long enough to log in again with a code. */
const loginPatienceMs = 120_000

/** The pusher of an anchor or of a viewer on the air. */
export function useRoomPusher(listeners: { onLost(): void; onResumed?(): void; onScreenEnded?(): void }) {
  const pusher = usePusher({ relay: settings.liveRelay, pauseImage: '/static/live/live_leave.jpg', ...listeners })
  // Without a login, this phone doesn't hear that the live or the link-mic has been ended elsewhere.
  const giveUp = useTimeoutFn(() => onAir.has(pusher.state) && listeners.onLost(), loginPatienceMs, {
    immediate: false,
  })
  watch(
    () => session.user,
    user => (user ? giveUp.stop() : giveUp.start()),
  )
  return pusher
}
