import { Unanswered } from '@/config/request'

/** JSON without a code isn't the host's refusal: the host may have acted, so the reply counts as lost. */
export function requireCode<R extends { code: number }>(reply: R) {
  if (typeof reply.code !== 'number') throw new Unanswered('failed')
  return reply
}
