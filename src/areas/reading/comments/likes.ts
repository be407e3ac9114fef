import { toastIfLost } from '@/common/data/lost'
import { accepted, request } from '@/config/request'
import { isRepeatedTap } from '@/kit/doubleTap'
import type { Liked } from './api'

const underWay = new Set<string>()

/** True if the host has counted the like. Each thing takes one at a time; different things don't wait for each other. */
export async function sendLike(liked: Liked) {
  const key = `${liked.type_key} ${liked.type_val}`
  // A like can't be taken back: it isn't for a second tap on what lay there before, such as "发表".
  if (underWay.has(key) || isRepeatedTap()) return false
  underWay.add(key)
  try {
    const action = liked.type_key.startsWith('story') ? 'story/likeSubmit' : 'book/likeUpdate'
    await accepted(request(action, liked, { isReturn: 1 }))
    return true
  } catch (error) {
    toastIfLost(error)
    return false
  } finally {
    underWay.delete(key)
  }
}

export const withOneMoreLike = <T extends { like_count: number }>(liked: T): T => ({
  ...liked,
  like_count: liked.like_count + 1,
})
