import { Unanswered } from '@/config/request'
import { toast } from '@/kit/dialogs'

/**
 * Sends a moment or a comment; true when the host has it. After a lost reply `hasArrived` looks for it at the host, at
 * once and again before every later try, so that it never appears twice. Rejects like `send` while that is unknown.
 */
export function sendOnce<Draft>(
  send: (draft: Draft) => Promise<{ code: number; msg: string }>,
  hasArrived: (draft: Draft) => Promise<boolean>,
) {
  let isInDoubt = false
  async function deliver(draft: Draft) {
    if (isInDoubt && (await hasArrived(draft))) return true
    try {
      const { code, msg } = await send(draft)
      if (code !== 200) toast(msg)
      return code === 200
    } catch (error) {
      if (!(error instanceof Unanswered) || error.why !== 'failed') throw error
      isInDoubt = true
      if (await hasArrived(draft)) return true
      throw error
    }
  }
  return async (draft: Draft) => {
    const isDelivered = await deliver(draft)
    if (isDelivered) isInDoubt = false
    return isDelivered
  }
}
