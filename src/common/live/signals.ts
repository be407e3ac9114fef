import { Unanswered, type Id } from '@/config/request'
import { im } from '../im'
import { TXIM } from '../tim'

export type SignalKind = 'siliao' | 'outroom' | 'inviteLm' | 'closeLive'
/** The flags of "outroom". */
export const moderation = { kicked: 1, blackListed: 2, muted: 3, unmuted: 4 } as const

/**
 * Sends a one-to-one signal, which raises no badge and leaves no trace in the conversation list. `content` is the text
 * of "siliao" or the fields of the other kinds. True if it was sent; the caller reports a failure.
 */
export async function sendSingleMsg(kind: SignalKind, content: string | object | undefined, account: string) {
  const message = im.create('custom', {
    to: account,
    payload: {
      data: kind,
      description: typeof content === 'string' ? content : '',
      extension: typeof content === 'object' ? JSON.stringify(content) : '',
    },
  })
  try {
    await im.sendMessage(message, { noUnread: true, notLast: true })
  } catch {
    return false
  }
  // "closeLive" goes to the sender's own account. A phone that is offline must still find it there, or it stays on the air.
  // A copy that stays behind is harmless: conversations drop the kinds that they don't know.
  if (kind !== 'siliao' && kind !== 'closeLive') im.deleteMessage([message]).catch(() => {})
  return true
}

/** Tells a viewer of the room `rid` what the anchor has done to them. True if it was sent. */
export const blackSend = async (userId: Id, flag: (typeof moderation)[keyof typeof moderation], rid: Id) =>
  sendSingleMsg('outroom', { flag, rid }, await TXIM.genAccount(userId))

/**
 * Awaits what the host does to a viewer, and tells him. He hears of it after a lost answer too, since then nothing may be
 * left for a second try.
 */
export async function moderate<Reply extends { code: number }>(
  action: Promise<Reply>,
  ...signal: Parameters<typeof blackSend>
) {
  try {
    const reply = await action
    if (reply.code === 200) void blackSend(...signal)
    return reply
  } catch (error) {
    if (error instanceof Unanswered && error.why === 'failed') void blackSend(...signal)
    throw error
  }
}
