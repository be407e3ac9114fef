import { getCurrentScope, onScopeDispose } from 'vue'

/** What pages tell each other, by name. Each area adds its own. */
export interface Events {
  /** Somebody has logged in. */
  update: undefined
  /** The login has ended; whoever knows the user forgets him. */
  loggedOut: undefined
}

type Listener = (payload: never) => unknown
const listeners = new Map<keyof Events, Set<Listener>>()

/** Hears an event until the component that called this goes, or until the returned function is called. */
export function listen<E extends keyof Events>(event: E, hear: (payload: Events[E]) => unknown) {
  const heard = listeners.get(event) ?? new Set<Listener>()
  // An own function, so that the same one may listen twice and each stops alone.
  const listener: Listener = payload => hear(payload)
  listeners.set(event, heard.add(listener))
  const stop = () => void heard.delete(listener)
  if (getCurrentScope()) onScopeDispose(stop)
  return stop
}

export function listenOnce<E extends keyof Events>(event: E, hear: (payload: Events[E]) => unknown) {
  const stop = listen(event, payload => {
    stop()
    return hear(payload)
  })
  return stop
}

export function publish<E extends keyof Events>(
  event: E,
  ...[payload]: undefined extends Events[E] ? [payload?: Events[E]] : [payload: Events[E]]
) {
  for (const hear of [...(listeners.get(event) ?? [])]) {
    try {
      hear(payload as never)
    } catch (error) {
      reportError(error) // one listener's fault is not the others'
    }
  }
}
