import { useRowSubmit } from '@/common/data/rowSubmit'
import { accepted, request } from '@/config/request'
import type { Liked } from './api'

/** Returns the function that likes a thing. It gives true once the host has counted the like. */
export const useLike = () =>
  useRowSubmit(async (liked: Liked) => {
    const action = liked.type_key.startsWith('story') ? 'story/likeSubmit' : 'book/likeUpdate'
    await accepted(request(action, liked, { isReturn: 1 }))
    return true
  })
