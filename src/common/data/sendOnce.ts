import { Unanswered } from '@/config/request'
import { toast } from '@/kit/dialogs'

type Reply = { code: number; msg: string }

/** JSON without a code isn't the host's refusal: the host may have acted, so the reply counts as lost. */
export function requireCode<R extends Reply>(reply: R) {
  if (typeof reply.code !== 'number') throw new Unanswered('failed')
  return reply
}

interface Delivery<Draft> {
  send: (draft: Draft) => Promise<Reply>
  /** Looks for the draft at the host. Rejects if that can't be found out. */
  hasArrived: (draft: Draft) => Promise<boolean>
  /** True if the second draft is only another try of the first. Left out: all their fields are equal. */
  isSame?: (earlier: Draft, draft: Draft) => boolean
  /** False: it looks only before a later try, since the caller shows the host's list after a lost reply. */
  looksAtOnce?: boolean
  /** Tells the host's refusal. Left out: a toast. */
  onRefused?: (msg: string) => unknown
}

const isEqual = (earlier: unknown, draft: unknown) => JSON.stringify(earlier) === JSON.stringify(draft)

/**
 * Sends a post or a comment; true when the host has it. After a lost reply it looks for what was sent, at once and
 * again before every later try, so that nothing appears twice. Rejects like `send` while that is unknown.
 */
export function sendOnce<Draft>(delivery: Delivery<Draft>) {
  const { send, hasArrived, isSame = isEqual, looksAtOnce = true, onRefused = toast } = delivery
  /** The draft whose reply was lost. */
  let unconfirmed: Draft | undefined

  async function findUnconfirmed() {
    const draft = unconfirmed
    if (!draft || !(await hasArrived(draft))) return undefined
    unconfirmed = undefined
    return draft
  }

  return async (draft: Draft) => {
    const arrived = await findUnconfirmed()
    if (arrived && isSame(arrived, draft)) return true
    if (arrived) {
      toast('上一次的内容已经发出，再点一次会另发一条', { ms: 3500 })
      return false
    }
    try {
      const { code, msg } = requireCode(await send(draft))
      if (code === 200) unconfirmed = undefined
      else await onRefused(msg)
      return code === 200
    } catch (error) {
      if (!(error instanceof Unanswered) || error.why !== 'failed') throw error
      unconfirmed = draft
      if (looksAtOnce && (await findUnconfirmed())) return true
      throw error
    }
  }
}
