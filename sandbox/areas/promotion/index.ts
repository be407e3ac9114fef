/*
 * Joins the handlers of the promotion programmes into one table. The art modules are imported for
 * the pictures they register on loading.
 */
import { adActions } from './ads'
import { luckyBagActions } from './luckyBags/actions'
import { luckyWheelActions } from './luckyWheel/actions'
import { membershipActions } from './membership'
import { pointsActions } from './points'
import { signInActions } from './signIn/actions'
import { cardActions } from './card/actions'
import './card/art'
import { groupBuyActions } from './groupBuy/actions'
import './invitationArt'
import './redPacket/art'
import { redPacketActions } from './redPacket/actions'
import { groupStatistics } from './statistics/groups'
import { redPacketStatistics } from './statistics/redPackets'

/**
 * Where two tables share an action name, the later spread silently replaces the earlier handler,
 * so names must differ across the programmes.
 */
export const promotion = {
  ...membershipActions,
  ...luckyWheelActions,
  ...signInActions,
  ...pointsActions,
  ...luckyBagActions,
  ...adActions,
  ...cardActions,
  ...groupBuyActions,
  ...groupStatistics,
  ...redPacketActions,
  ...redPacketStatistics,
}
