import { chatAccounts } from '../../services/chat'
import { noticeActions } from './notices'

export const chat = {
  ...chatAccounts,
  ...noticeActions,
}
