import { moneyActions } from './money/actions'
import { roomActions } from './room/actions'
import './room/pictures'

export const live = {
  ...moneyActions,
  ...roomActions,
}
