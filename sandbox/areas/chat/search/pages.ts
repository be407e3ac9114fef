/*
 * Gives sample visits, all as user 1, to the pages that search chats by message, date, member and
 * kind of content.
 */
import type { PageSample } from '../../../core/pages'
import { neighboursId as cid } from '../groups/seed'

const as = '13800000001'
/**
 * Shared by the four pages for images, videos, files and links. The date page names a single chat
 * instead.
 */
const query = { cid, source: 'group' }

export const pages: PageSample[] = [
  { route: 'pages/chat/mail/searchChatMsg', as, query: { id: 'users_1401' } },
  { route: 'pages/chat/mail/searchGroupMsg', as, query: { id: cid } },
  { route: 'pages/chat/mail/searchChatDate', as, query: { cid: 'users_1401', source: 'single' } },
  { route: 'pages/chat/mail/searchChatMember', as, query: { cid } },
  { route: 'pages/chat/mail/searchChatMemberMsg', as, query: { cid, uid: 'users_2' } },
  { route: 'pages/chat/mail/searchChatImg', as, query },
  { route: 'pages/chat/mail/searchChatVideo', as, query },
  { route: 'pages/chat/mail/searchChatFile', as, query },
  { route: 'pages/chat/mail/searchChatLink', as, query },
]
