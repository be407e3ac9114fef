/*
 * Gathers the handlers of all live features into one object keyed by route. The two picture
 * modules are imported for their effect alone: loading them registers their pictures.
 */
import { anchorActions } from './anchor/actions'
import { audienceActions } from './anchor/audienceActions'
import { linkActions } from './link/actions'
import { moneyActions } from './money/actions'
import { roomActions } from './room/actions'
import { bookingActions } from './bookings/actions'
import { hallActions } from './hall/actions'
import { fanActions } from './fans/actions'
import { replayActions } from './replays/actions'
import { shelfActions } from './shelf/actions'
import { statisticsActions } from './statistics/actions'
import { verificationActions } from './verification/actions'
import './hall/pictures'
import './room/pictures'

/**
 * Keys must differ between the groups, since a later spread silently replaces an earlier handler
 * of the same name.
 */
export const live = {
  ...anchorActions,
  ...audienceActions,
  ...linkActions,
  ...moneyActions,
  ...roomActions,
  ...bookingActions,
  ...hallActions,
  ...fanActions,
  ...replayActions,
  ...shelfActions,
  ...statisticsActions,
  ...verificationActions,
}
