import { loading, toast } from '@/kit/dialogs'

/** Awaits a call behind the loading mask. A refusal is toasted and gives undefined. Wrap a chat call in `asReply`. */
export async function attempt<R extends { code: number; msg: string }>(call: Promise<R>): Promise<R | undefined> {
  const reply = await call.finally(loading())
  if (reply.code === 200) return reply
  toast(reply.msg)
  return undefined
}
