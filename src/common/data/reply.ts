import { Unanswered, type Id } from '@/config/request'

/** JSON without a code isn't the host's refusal: the host may have acted, so the reply counts as lost. */
export function requireCode<R extends { code: number }>(reply: R) {
  if (typeof reply.code !== 'number') throw new Unanswered('failed')
  return reply
}

/** For a record that the app goes on with: a success without its id is as good as no answer. */
export function requireId<Reply extends { code: number; data: { id: Id } | null }>(reply: Reply) {
  if (reply.code === 200 && !reply.data?.id) throw new Unanswered('failed')
  return reply
}
