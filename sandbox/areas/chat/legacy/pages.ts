/*
 * Sample openings of the address book, points and chatroom pages. The user info page appears three
 * times because its `type` differs; samples that set no `as` are the nearby-mail page and the
 * chatrooms.
 */
import type { PageSample } from '../../../core/pages'

const as = '13800000001'

/**
 * The usernames follow the form `users_` plus a user id, so they depend on those people being
 * seeded.
 */
export const pages: PageSample[] = [
  { route: 'pages/chat/addressBook/userInfo', as, query: { type: 1, flag: 1, username: 'users_3004' } },
  { route: 'pages/chat/addressBook/userInfo', as, query: { type: 3, username: 'users_3002' } },
  { route: 'pages/chat/addressBook/userInfo', as, query: { type: 4, username: 'users_3002' } },
  { route: 'pages/chat/addressBook/addApplication', as, query: { type: 1, username: 'users_3004' } },
  { route: 'pages/chat/addressBook/notice', as },
  { route: 'pages/chat/addressBook/MailAround' },
  { route: 'pages/chat/integral/integral', as, query: { chatUsername: 'users_2' } },
  { route: 'pages/chat/chatroom/chatroom/chatroom' },
  { route: 'pages/chat/chatroom/centerchatroom/centerchatroom' },
  { route: 'pages/chat/chatroom/createchatroom/createchatroom' },
]
