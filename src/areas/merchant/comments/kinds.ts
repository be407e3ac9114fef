import { request } from '@/config/request'
import { mapRows, type CountedReply } from '../paging'
import type { CommentFilter, OnlineComment, StoreComment } from './api'

/** A buyer's comment on the goods of either kind of shop. */
export interface BuyerComment {
  id: string | number
  nickname: string
  goods: string
  stars: number
  content: string
  pictures: string[]
  reply: string
}

export interface CommentKind {
  controller: 'comments' | 'store_comments'
  readPage: (filter: CommentFilter) => Promise<CountedReply<BuyerComment>>
  read: (id: string) => Promise<{ code: number; msg: string; data: BuyerComment | undefined }>
}

const fromOnline = (row: OnlineComment): BuyerComment => ({
  id: row.id,
  nickname: row.user?.nickname ?? '',
  goods: row.goods?.g_title ?? '',
  stars: Math.max(0, Math.floor(Number(row.goods_star)) || 0),
  content: row.content ?? '',
  pictures: row.evaluate_images?.split(',').filter(Boolean) ?? [],
  reply: row.reply ?? '',
})

const fromStore = (row: StoreComment) =>
  fromOnline({
    id: row.sge_id,
    user: row.user,
    goods: { g_title: row.sge_goods_name },
    goods_star: row.sge_goods_star,
    content: row.sge_content,
    evaluate_images: row.sge_evaluate_images,
    reply: row.sge_reply,
  })

const firstOf = <Row>(
  reply: { code: number; msg: string; data: Row[] | null },
  convert: (row: Row) => BuyerComment,
) => ({
  ...reply,
  data: reply.data?.[0] ? convert(reply.data[0]) : undefined,
})

const options = { isBusiness: 1, isReturn: 1 } as const

export const onlineComments: CommentKind = {
  controller: 'comments',
  readPage: async filter => mapRows(await request('comments/commentsList', filter, options), fromOnline),
  read: async id => firstOf(await request('comments/commentsDetails', { id }, options), fromOnline),
}

export const storeComments: CommentKind = {
  controller: 'store_comments',
  readPage: async filter => mapRows(await request('store_comments/commentsList', filter, options), fromStore),
  read: async id => firstOf(await request('store_comments/commentsDetails', { id }, options), fromStore),
}
