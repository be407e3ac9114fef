import type { Id } from '@/config/request'
import { session } from '@/config/session'
import { toast } from '@/kit/dialogs'
import { listen, publish, type Events } from '@/kit/events'
import { onReturn } from '@/kit/pages'
import { useSubmit } from './submit'

type Reply = { code: number; msg: string }

/** The host has agreed that the user now keeps these goods or this shop, or no longer does. */
export interface Toggled {
  id: Id
  isKept: boolean
}
export type ToggleEvent = { [E in keyof Events]: Events[E] extends Toggled ? E : never }[keyof Events]

interface ToggleOptions {
  /** Carries each change to all pages that show the same id. */
  event: ToggleEvent
  id: () => Id | undefined
  /** Undefined while the page doesn't know. */
  isKept: () => boolean | undefined
  /** The host's state; undefined if it refuses to tell. */
  read: () => Promise<boolean | undefined>
  /** `read` may take many requests, so only a lost answer calls for it. */
  isCostlyToRead?: boolean
  /** `isKept` is the new state, for a host that names it. */
  send: () => Promise<Reply & { isKept?: boolean }>
  /** Also runs for a change made on another page. */
  onChange: (isKept: boolean) => unknown
  /** A refusal isn't toasted. */
  silent?: boolean
}

/** A state that the host can only flip, such as a favourite: a flip from an outdated state would do the opposite. */
export function useHostToggle({ event, id, isKept, read, isCostlyToRead, send, onChange, silent }: ToggleOptions) {
  /**
   * The token for which `isKept` is known to be the host's state. A lost answer makes it unknown, and so does the time in
   * which the page was hidden or the phone asleep.
   */
  let knownFor: string | undefined = session.token
  if (!isCostlyToRead) onReturn(() => (knownFor = undefined))

  listen(event, change => {
    if (String(change.id) !== String(id())) return
    knownFor = session.token
    if (change.isKept !== isKept()) onChange(change.isKept)
  })

  /** Takes the wanted state, as `isKept` may change while the user logs in. Gives the new one, unless it failed. */
  const { submit } = useSubmit(async (wanted: boolean) => {
    let atHost = knownFor === session.token && isKept() !== undefined ? !wanted : await read()
    if (atHost === undefined) return
    if (atHost !== wanted) {
      knownFor = undefined
      const reply = await send()
      if (reply.code !== 200) return void (silent || toast(reply.msg))
      atHost = reply.isKept ?? wanted
    }
    publish(event, { id: id()!, isKept: atHost })
    return atHost
  })
  return submit
}
