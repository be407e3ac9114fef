import { settings } from '@/config/settings'
import { usePusher } from '@/kit/live/usePusher'

/** The pusher of an anchor or of a viewer on the air. */
export const useRoomPusher = (listeners: { onLost(): void; onScreenEnded?(): void }) =>
  usePusher({ relay: settings.liveRelay, pauseImage: '/static/live/live_leave.jpg', ...listeners })
