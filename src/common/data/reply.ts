import { Unanswered } from '@/config/request'
import { toast } from '@/kit/dialogs'

type Reply = { code: number; msg: string }

/** JSON without a code isn't the host's refusal: the host may have acted, so the reply counts as lost. */
export function requireCode<R extends Reply>(reply: R) {
  if (typeof reply.code !== 'number') throw new Unanswered('failed')
  return reply
}

/** The data of a call that others depend on. A refusal is told and ends the action. */
export function requireSuccess<Data>({ code, msg, data }: Reply & { data?: Data }) {
  if (code === 200) return data
  toast(msg)
  throw new Unanswered('refused')
}
