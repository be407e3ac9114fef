/*
 * Lists sample openings of the group pages, nearly all on the seeded club. The ids of the club and
 * of the relay are imported from where they are defined, so the samples follow a change there.
 * Some routes are opened under other numbers than `as`, to show the page to a different person.
 */
import type { PageSample } from '../../../core/pages'
import { runRelayId } from '../relays/relays'
import { clubId as id } from './seed'

const as = '13800000001'
/**
 * Opens `groupInfo` a second time, next to the entry for `as`, and also the page for joining a
 * relay.
 */
const member = '13800000003'

/**
 * The key that carries the group differs from page to page: `groupId`, `id`, or `gid` for the two
 * relay pages. A copied entry therefore needs the key that its own page uses.
 */
export const pages: PageSample[] = [
  { route: 'pages/chat/groupChat/groupChat', as },
  { route: 'pages/chat/groupChat/creatGroup', as },
  { route: 'pages/chat/groupChat/groupInfo', as, query: { groupId: id } },
  { route: 'pages/chat/groupChat/groupInfo', as: member, query: { groupId: id } },
  { route: 'pages/chat/groupChat/member', as, query: { id: '20001', role: 'admin' } },
  { route: 'pages/chat/groupChat/addMember', as, query: { id } },
  { route: 'pages/chat/groupChat/delMember', as, query: { id } },
  { route: 'pages/chat/groupChat/manager', as, query: { id } },
  { route: 'pages/chat/groupChat/addAdmin', as, query: { id } },
  { route: 'pages/chat/groupChat/delAdmin', as, query: { id } },
  { route: 'pages/chat/groupChat/groupEdit', as, query: { id } },
  { route: 'pages/chat/groupChat/nickname', as: '13800000002', query: { id } },
  { route: 'pages/chat/groupChat/groupMark', as, query: { id } },
  { route: 'pages/chat/groupChat/notice', as, query: { id } },
  { route: 'pages/chat/groupChat/code', as, query: { id } },
  { route: 'pages/chat/groupChat/joinGroup', as: '13800000006', query: { id, sid: 1 } },
  { route: 'pages/chat/groupChat/joinVerify', as, query: { id } },
  { route: 'pages/chat/groupChat/joinVerifyDetail', as, query: { id: 2 } },
  { route: 'pages/chat/groupChat/long', as, query: { gid: id } },
  { route: 'pages/chat/groupChat/longJoin', as: member, query: { gid: id, lid: runRelayId } },
  { route: 'pages/chat/groupChat/groupManagement', as, query: { groupId: id } },
  { route: 'pages/chat/groupChat/groupAssignment', as, query: { groupId: id } },
  { route: 'pages/chat/groupChat/groupUser', as, query: { groupId: id } },
  { route: 'pages/chat/groupChat/inviteUser', as, query: { groupId: id } },
  { route: 'pages/chat/groupChat/userInfo', as, query: { groupId: id, username: 'users_4' } },
]
