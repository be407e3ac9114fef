import { adActions } from './ads'
import { groupBuyActions } from './groupBuy/groups'
import './redPacket/art'
import { redPacketActions } from './redPacket/packets'

export const promotion = {
  ...adActions,
  ...groupBuyActions,
  ...redPacketActions,
}
