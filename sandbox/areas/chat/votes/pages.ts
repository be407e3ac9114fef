/*
 * Samples of the vote pages, all opened as the same user. The detail page appears twice, for a
 * single-choice and a multiple-choice vote.
 */
import type { PageSample } from '../../../core/pages'

const as = '13800000001'

export const pages: PageSample[] = [
  { route: 'pages/chat/groupChat/voteMain', as },
  { route: 'pages/chat/groupChat/vote', as },
  { route: 'pages/chat/groupChat/voteDetail', as, query: { id: 1 } },
  { route: 'pages/chat/groupChat/voteDetail', as, query: { id: 3 } },
  { route: 'pages/chat/groupChat/voteCreat', as },
  { route: 'pages/chat/groupChat/voteJoin', as },
]
