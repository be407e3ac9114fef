import { chatAccounts } from '../../services/chat'
import { contactActions } from './contacts'
import { favouriteActions } from './favourites/actions'
import './favourites/seed'
import './files'
import { groupActions } from './groups'
import './history'
import { legacyActions } from './legacy'
import { momentActions } from './moments/actions'
import { noticeActions } from './notices'
import { recordActions } from './records'
import { packetActions } from './redPackets/actions'
import './redPackets/history'
import './redPackets/pictures'
import './shopAccounts'
import { stickerActions } from './stickers'

export const chat = {
  ...chatAccounts,
  ...contactActions,
  ...legacyActions,
  ...noticeActions,
  ...momentActions,
  ...favouriteActions,
  ...groupActions,
  ...packetActions,
  ...recordActions,
  ...stickerActions,
}
