/*
 * Gathers the chat handlers into one object and loads the modules that work by side effect. The
 * bare imports matter even though they bind no name: `./groups/seed` and `./history`, for
 * instance, register their seeds on import, and without them those chats would not be made.
 */
import { chatAccounts } from '../../services/chat'
import { contactActions } from './contacts'
import { favouriteActions } from './favourites/actions'
import './favourites/seed'
import './files'
import { groupActions } from './groups/actions'
import { applicationActions } from './groups/applications'
import './groups/pictures'
import './groups/seed'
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
import { voteActions } from './votes/actions'

/**
 * Where two of these objects share a route, the later spread wins, so their order counts if routes
 * ever overlap.
 */
export const chat = {
  ...chatAccounts,
  ...contactActions,
  ...legacyActions,
  ...noticeActions,
  ...momentActions,
  ...favouriteActions,
  ...groupActions,
  ...applicationActions,
  ...packetActions,
  ...recordActions,
  ...stickerActions,
  ...voteActions,
}
