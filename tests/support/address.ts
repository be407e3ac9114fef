import { expect, vi } from 'vitest'
import { settle } from './wait'

/** Waits until `check` passes, and still does once the app has settled: a page that closes at once isn't reached. */
export async function staysTrue(check: () => void) {
  await vi.waitFor(check)
  await settle()
  check()
}

/** Waits until the app is at an address, encoded or not: "#/pages/order/order_list?type=1". "#/pages/" may be left out. */
export function isAt(address: string) {
  const hash = address.startsWith('#') ? address : `#/pages/${address}`
  return staysTrue(() => expect([location.hash, decodeURIComponent(location.hash)]).toContain(hash))
}
