import { listen, publish } from '@/kit/events'
import type { Conversation, Message } from './types'

/** Chat events that pages can listen to. Bursts are batched, at most ten times a second. */
export interface ImEvents {
  /** From other users, or from the user's other phones. */
  received: Message[]
  /** Their content has changed. */
  modified: Message[]
  /** This phone has started sending a message; its `status` tracks the progress. */
  sent: Message
  /** They were delivered, failed, or were revoked or deleted. */
  changed: Message[]
  conversations: Conversation[]
  /** The ids of those that the user has deleted or left, perhaps on another phone. */
  gone: string[]
  unread: number
  /** Friends, friend requests or the blacklist have changed. */
  friends: undefined
  /** The user's groups, or their members or settings, have changed. */
  groups: undefined
  ready: undefined
  /** This phone may have missed messages: the service has begun anew, so it didn't send what came meanwhile. */
  gap: undefined
  /** The connection was lost. */
  notReady: undefined
}

type Named = { [E in keyof ImEvents as `im ${E}`]: ImEvents[E] }
declare module '@/kit/events' {
  interface Events extends Named {}
}

/** Listens until the page closes or the returned function is called. */
export const on = <E extends keyof ImEvents>(event: E, hear: (payload: ImEvents[E]) => unknown) =>
  listen(`im ${event}` as 'im received', hear as (payload: Message[]) => unknown)

export const emitImEvent = <E extends keyof ImEvents>(
  event: E,
  ...[payload]: undefined extends ImEvents[E] ? [] : [payload: ImEvents[E]]
) => publish(`im ${event}` as 'im received', payload as Message[])
