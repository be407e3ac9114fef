import { chatAccounts } from '../../services/chat'
import './files'
import { groupActions } from './groups'
import './history'
import { noticeActions } from './notices'
import { recordActions } from './records'
import './shopAccounts'
import { stickerActions } from './stickers'

export const chat = {
  ...chatAccounts,
  ...noticeActions,
  ...groupActions,
  ...recordActions,
  ...stickerActions,
}
