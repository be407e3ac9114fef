import { request, type Id } from '@/config/request'
import type { ListKind } from './api'

export const page_size = 20

const userLists = ['video/getVideoListByUserId', 'video/getUserLikeVideoByUserId'] as const

/** A page of a user's works or likes. Without `user_id` they are the caller's own. */
export const fetchUserVideos = (kind: ListKind, page: number, user_id?: Id) =>
  request(userLists[kind], { user_id, page, page_size, simple_mode: 2 }, { isReturn: 1 })

export const fetchRecommended = (page: number) => request('video/getVideoList', { page, page_size })
