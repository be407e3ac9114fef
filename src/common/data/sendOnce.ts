import { Unanswered } from '@/config/request'
import { toast } from '@/kit/dialogs'
import { isSame as isEqual } from './current'
import { requireCode } from './reply'
import { confirmResend } from './resend'

/** For a `find` that meets a record like the draft and can't tell whether it is an older one: the user decides. */
export class Unclear extends Unanswered {
  constructor() {
    super('failed')
  }
}

interface Reply<Found> {
  code: number
  msg: string
  data?: Found | null
}

interface Delivery<Draft, Found> {
  send: (draft: Draft) => Promise<Reply<Found>>
  /**
   * Looks for what the draft has made at the host. Rejects if that can't be found out. Left out: the host can't be
   * asked, so the user is.
   */
  find?: (draft: Draft) => Promise<Found | undefined>
  /**
   * Changes what was found, where the form has changed since. Undefined: that is gone, and the draft goes out as a new
   * one. Left out: the user decides whether to send the changed draft too.
   */
  update?: (found: Found, draft: Draft) => Promise<Omit<Reply<Found>, 'data'> | undefined>
  /** True if the second draft is only another try of the first. Left out: all their fields are equal. */
  isSame?: (earlier: Draft, draft: Draft) => boolean
  /** False: it looks only before a later try, since the caller shows the host's list after a lost reply. */
  looksAtOnce?: boolean
}

const ignoreUnanswered = (error: unknown) => {
  if (!(error instanceof Unanswered)) throw error
}

/**
 * Sends a new record, such as a post or an address, and resolves like `request`. After a lost reply it looks for what
 * was sent, at once and again before every later try, so that nothing appears twice. It rejects while that is unknown,
 * and when the user doesn't want to send again.
 */
export function sendOnce<Draft, Found = unknown>(delivery: Delivery<Draft, Found>) {
  const { send, find, update, isSame = isEqual, looksAtOnce = true } = delivery
  /** The drafts whose reply was lost. */
  let lost: Draft[] = []
  /** What one of them has made. It is kept, since `find` may not know it after a change. No `draft`: it may differ. */
  let made: { found: Found; draft?: Draft } | undefined
  const arrived = (draft: Draft): Reply<Found> | undefined =>
    made?.draft && (made.draft === draft || isSame(made.draft, draft))
      ? { code: 200, msg: '操作成功', data: made.found }
      : undefined

  async function look() {
    for (const draft of lost) {
      const found = await find?.(draft)
      if (!found) continue
      made = { found, draft }
      lost = []
      return
    }
  }

  /** Asks the user where the host can't tell whether an earlier try has arrived. */
  async function resolveLost() {
    try {
      await look()
      if (find || !lost.length) return
    } catch (error) {
      if (!(error instanceof Unclear)) throw error
    }
    if (!(await confirmResend())) throw new Unanswered('dropped')
    lost = []
  }

  async function change(draft: Draft) {
    if (!made || !update) return undefined
    delete made.draft
    const reply = await update(made.found, draft)
    if (!reply) made = undefined
    return reply && requireCode(reply)
  }

  async function add(draft: Draft) {
    try {
      return requireCode(await send(draft))
    } catch (error) {
      if (!(error instanceof Unanswered) || !error.mayHaveActed) throw error
      lost.push(draft)
      if (looksAtOnce) await look().catch(ignoreUnanswered) // the next try looks again
      const reply = arrived(draft)
      if (reply) return reply
      throw error
    }
  }

  return async (draft: Draft) => {
    await resolveLost()
    if (made && !update && !arrived(draft)) {
      made = undefined
      toast('上一次的内容已经发出，再点一次会另发一条', { ms: 3500 })
      throw new Unanswered('dropped')
    }
    const reply: Reply<Found> = arrived(draft) ?? (await change(draft)) ?? (await add(draft))
    if (reply.code === 200) {
      lost = []
      made = undefined
    }
    return reply
  }
}
