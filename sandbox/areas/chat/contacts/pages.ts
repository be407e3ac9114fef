/*
 * Lists sample openings of the chat and contact pages, each a route with an `as` number and, where
 * the page takes one, a query. The queried accounts match the contacts seed: 3002 is a friend,
 * 3005 is blocked and 3006 lets anyone add him.
 */
import type { PageSample } from '../../../core/pages'

const as = '13800000001'
/**
 * The remark repeats the text in the contacts seed, so change both together.
 */
const friend = { imAccount: 'users_3002', remark: '房东王姐' }

export const pages: PageSample[] = [
  { route: 'pages/tabBar/chatNew', as },
  { route: 'pages/tabBar/chat', as },
  { route: 'pages/chat/mail/home', as },
  { route: 'pages/chat/mail/userinfo', as, query: { imAccount: friend.imAccount } },
  { route: 'pages/chat/mail/userinfo', as, query: { imAccount: 'users_3005' } },
  { route: 'pages/chat/mail/set', as, query: friend },
  { route: 'pages/chat/mail/remark', as, query: friend },
  { route: 'pages/chat/mail/blackList', as: '13800003001' },
  { route: 'pages/chat/mail/search', as, query: { keyword: '南风' } },
  { route: 'pages/chat/mail/addFriend', as, query: { imAccount: 'users_3006' } },
  { route: 'pages/chat/mail/notice', as },
  { route: 'pages/chat/mail/searchMerge', as },
  { route: 'pages/chat/mail/searchMore', as, query: { type: 'mail', keyword: '小' } },
  { route: 'pages/chat/mail/userCode', as },
  { route: 'pages/chat/mail/moreSet', as },
  { route: 'pages/chat/mail/kefu', as },
]
