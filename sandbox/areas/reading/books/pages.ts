/*
 * Lists the samples of the book pages, with the account, query and stored values each one opens
 * with. Chapter ids are the book's id × 1000 plus the chapter's number, so 2250 is chapter 250 of
 * book 2.
 */
import type { PageSample } from '../../../core/pages'

const as = '13800000001'
/**
 * Book 6 has no free chapters and book 5 has two online, so chapters 6001 and 5003 are meant to be
 * turned down.
 */
const refused = ['book/sectionDetail']
const bookComment = {
  id: 1,
  user: { nickname: '林间小鹿', avatar: '/files/pic/deer.png' },
  content: '年轻时读过一遍，只记住了情节。今年又翻开它，才发现好处全在那些不起眼的闲笔里。',
  created_at: '2026-03-08 21:40',
  like_count: 5,
}

export const pages: PageSample[] = [
  { route: 'pages/book/index', as },
  { route: 'pages/book/index', as, query: { type: 3 } },
  { route: 'pages/book/reading', as },
  { route: 'pages/book/collect', as },
  { route: 'pages/book/tiyan', as },
  { route: 'pages/book/cmt', as },
  { route: 'pages/book/read', as, query: { id: 1 } },
  { route: 'pages/book/read', as, query: { id: 1, cid: 1002 }, stored: { bookBgcTag: 'black' } },
  { route: 'pages/book/read', as, query: { id: 2, cid: 2250 } },
  { route: 'pages/book/read', as, query: { id: 6, cid: 6001 }, refused },
  { route: 'pages/book/read', as, query: { id: 5, cid: 5003 }, refused },
  { route: 'pages/book/vip', as },
  { route: 'pages/book/vip', as: '13800000003' },
  { route: 'pages/book/comment', as, query: { id: 1 } },
  { route: 'pages/book/commentDetail', as, query: { bid: 1, cid: 1 }, stored: { bookComment } },
]
