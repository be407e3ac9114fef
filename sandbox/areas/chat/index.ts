import { chatAccounts } from '../../services/chat'
import { noticeActions } from './notices'
import { recordActions } from './records'

export const chat = {
  ...chatAccounts,
  ...noticeActions,
  ...recordActions,
}
