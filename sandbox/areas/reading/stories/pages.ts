/*
 * Lists sample story pages, with ids that rely on the seeded stories, comments and submissions.
 */
import type { PageSample } from '../../../core/pages'
import { commentsOn } from '../comments/tables'

const as = '13800000001'

/**
 * A function, so the comment id is looked up when the samples are needed. Story 1 must keep an
 * opening comment by user 2. The two edit samples show a refused and a waiting submission.
 */
export const pages = (): PageSample[] => [
  { route: 'pages/story/list' },
  { route: 'pages/story/search' },
  { route: 'pages/story/detailNvue', as, query: { id: 1 } },
  { route: 'pages/story/detail', query: { id: 3 } },
  {
    route: 'pages/story/commentDetail',
    as,
    query: { id: 1, cid: commentsOn('story', 1).find(({ user }) => user === 2)!.id },
  },
  { route: 'pages/story/story', as },
  { route: 'pages/story/storyEdit', as, query: { id: 2 } },
  { route: 'pages/story/storyEdit', as, query: { id: 3 } },
]
