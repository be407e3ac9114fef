import { vi } from 'vitest'

/** Call it after `openApp`. The host handles the next call of this action at once, but its reply waits for `release`. */
export function holdReply(action: string) {
  const { promise: released, resolve: release } = Promise.withResolvers<void>()
  const { promise: handled, resolve: onHandled } = Promise.withResolvers<void>()
  const send = fetch
  let isTaken = false
  vi.stubGlobal('fetch', async (input: string | URL, init?: RequestInit) => {
    if (isTaken || !new URL(input, location.origin).pathname.endsWith(`/${action}`)) return send(input, init)
    isTaken = true
    const reply = await send(input, init)
    onHandled()
    await released
    return reply
  })
  return { handled, release }
}
