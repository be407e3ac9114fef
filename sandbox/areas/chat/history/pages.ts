/*
 * Sample openings of the chat and search pages. Their ids have to match the seeded data: 1401 is
 * the long talk, 1402 the chat of many kinds, and 20001 the large group outside the test
 * environment.
 */
import type { PageSample } from '../../../core/pages'
import { nowInSeconds } from '../../../core/time'

const as = '13800000001'
const aYearAgo = nowInSeconds() - 365 * 86_400

export const pages: PageSample[] = [
  { route: 'pages/chat/chat/chat', as, query: { username: 'users_1402' } },
  { route: 'pages/chat/chat/chatSearch', as, query: { username: 'users_1401', time: aYearAgo } },
  { route: 'pages/chat/groupChat/chat', as, query: { id: '20001' } },
  { route: 'pages/chat/groupChat/chatSearch', as, query: { id: '20001', sequence: 3 } },
]
