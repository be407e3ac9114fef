import type { NewMoment } from '@/areas/chat/moments/api'

export interface StoredMoment {
  id: number
  userId: number
  content: string
  source: NewMoment['source']
  /** `source_val` as it was published. */
  value: string
  address: string
  latitude: string
  longitude: string
  at: number
}

/** A like or a comment. */
export interface Reaction {
  id: number
  momentId: number
  userId: number
  type: 'like' | 'comment'
  content: string
  /** The comment that this one answers. */
  parentId?: number
  at: number
  /** The moment's author has seen it among his messages. */
  isRead: boolean
}
