import { session } from '@/config/session'
import type { ClaimNotice } from '../messages/content'

/** Anybody can send a claim notice: it counts only when it comes from the claimer and concerns the user. */
export const isGenuineClaim = ({ send, receive }: ClaimNotice, from: string) =>
  from === receive && [send, receive].includes(session.user?.im ?? '')

/** The text of a claim notice up to the word "红包". */
export function claimText({ send, receive, sendNick }: ClaimNotice, claimerNick: string) {
  if (send === receive) return '你领取了自己发的'
  return send === session.user?.im ? `${claimerNick}领取了你的` : `你领取了${sendNick}的`
}
