/*
 * Gives sample visits, all as user 1, to the pages for sending red packets, the chats that hold
 * them and their details.
 */
import type { PageSample } from '../../../core/pages'
import { familyGroupId } from './packets'

const as = '13800000001'

/**
 * The redId values are seed positions: 4 is a claimed single packet, 9 a fully claimed group
 * packet.
 */
export const pages: PageSample[] = [
  { route: 'pages/chat/redbag/redbag', as, query: { chatUsername: 'users_1451', type: 'single' } },
  { route: 'pages/chat/redbag/redbag', as, query: { chatUsername: familyGroupId, type: 'group', c: 4 } },
  { route: 'pages/chat/chat/chat', as, query: { username: 'users_1451' } },
  { route: 'pages/chat/groupChat/chat', as, query: { id: familyGroupId } },
  { route: 'pages/chat/HB-details/HB-details', as, query: { redId: 4, msgTypes: 2 } },
  { route: 'pages/chat/HB-details/HB-details-group', as, query: { redId: 9, msgTypes: 2 } },
]
