import { listen, publish } from '@/kit/events'
import type { Conversation, Message } from './types'

/** What pages can hear of the chat. Much at once comes in one go, at most ten times a second. */
export interface ImEvents {
  /** From others, or from another phone of the user. */
  received: Message[]
  /** Their content is another now. */
  modified: Message[]
  /** A message of this phone sets out; its `status` tells how it fares. */
  sent: Message
  /** They arrived, failed, were revoked or deleted. */
  changed: Message[]
  conversations: Conversation[]
  unread: number
  /** Friends, requests or the black list. */
  friends: undefined
  /** Groups of the user, their members or settings. */
  groups: undefined
  ready: undefined
  /** The line is lost. */
  notReady: undefined
}

type Named = { [E in keyof ImEvents as `im ${E}`]: ImEvents[E] }
declare module '@/kit/events' {
  interface Events extends Named {}
}

/** Ends with the page, or with the returned function. */
export const on = <E extends keyof ImEvents>(event: E, hear: (payload: ImEvents[E]) => unknown) =>
  listen(`im ${event}` as 'im received', hear as (payload: Message[]) => unknown)

export const emitImEvent = <E extends keyof ImEvents>(
  event: E,
  ...[payload]: undefined extends ImEvents[E] ? [] : [payload: ImEvents[E]]
) => publish(`im ${event}` as 'im received', payload as Message[])
