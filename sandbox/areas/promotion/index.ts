import { adActions } from './ads'
import { groupBuyActions } from './groupBuy/groups'
import { luckyBagActions } from './luckyBags/actions'
import { luckyWheelActions } from './luckyWheel/actions'
import { membershipActions } from './membership'
import { pointsActions } from './points'
import { signInActions } from './signIn/actions'
import './redPacket/art'
import { redPacketActions } from './redPacket/packets'

export const promotion = {
  ...membershipActions,
  ...luckyWheelActions,
  ...signInActions,
  ...pointsActions,
  ...luckyBagActions,
  ...adActions,
  ...groupBuyActions,
  ...redPacketActions,
}
