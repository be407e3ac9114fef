import { getCurrentScope, onScopeDispose } from 'vue'

/** The name "update" has more than one use. An area adds its own here, with the payload that tells it apart. */
export interface UpdatePayloads {
  login: undefined
}

/** App-wide events, by name. Each area declares its own. */
export interface Events {
  /** Without a payload: somebody has logged in. */
  update: UpdatePayloads[keyof UpdatePayloads]
  /** The login has ended: drop everything that belongs to the user. */
  loggedOut: undefined
}

type Listener = (payload: never) => unknown
const listeners = new Map<keyof Events, Set<Listener>>()

/** Listens until the calling component is unmounted or the returned function is called. */
export function listen<E extends keyof Events>(event: E, handler: (payload: Events[E]) => unknown) {
  const registered = listeners.get(event) ?? new Set<Listener>()
  // Wrapped, so that one function can be registered twice and removed separately.
  const listener: Listener = payload => handler(payload)
  listeners.set(event, registered.add(listener))
  const stop = () => void registered.delete(listener)
  if (getCurrentScope()) onScopeDispose(stop)
  return stop
}

export function listenOnce<E extends keyof Events>(event: E, handler: (payload: Events[E]) => unknown) {
  const stop = listen(event, payload => {
    stop()
    return handler(payload)
  })
  return stop
}

export function publish<E extends keyof Events>(
  event: E,
  ...[payload]: undefined extends Events[E] ? [payload?: Events[E]] : [payload: Events[E]]
) {
  for (const handler of [...(listeners.get(event) ?? [])]) {
    try {
      handler(payload as never)
    } catch (error) {
      reportError(error) // one failing listener must not stop the others
    }
  }
}
