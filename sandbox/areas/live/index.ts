import { anchorActions } from './anchor/actions'
import { audienceActions } from './anchor/audienceActions'
import { linkActions } from './link/actions'
import { moneyActions } from './money/actions'
import { roomActions } from './room/actions'
import './room/pictures'

export const live = {
  ...anchorActions,
  ...audienceActions,
  ...linkActions,
  ...moneyActions,
  ...roomActions,
}
