import { weightedLength } from '@/common/format/textLength'
import type { Id } from '@/config/request'
import { openPage } from '@/kit/pages'
import { isText, isTextOrNumber, recordWith } from '@/kit/shape'
import { storage } from '@/kit/storage'
import type { Comment } from '../comments/api'

declare module '@/kit/storage' {
  interface Stored {
    /** The review that was opened last. The host has no call for a single one. */
    bookComment: Comment
  }
}

/** Whether the list folds this review to three lines. */
export const isLong = ({ content }: Comment) => weightedLength(content, 2) > 150

export function openReview(bid: Id, review: Comment) {
  storage.set('bookComment', review)
  return openPage('pages/book/commentDetail', { bid, cid: review.id })
}

/** Undefined if another review has been stored since the page's address was made. */
export function storedReview(cid: string | undefined) {
  const review = storage.get('bookComment', recordWith({ id: isTextOrNumber, content: isText, user: recordWith() }))
  return String(review?.id) === cid ? review : undefined
}
