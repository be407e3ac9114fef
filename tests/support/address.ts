import { expect, vi } from 'vitest'

/** Waits until the app is at an address, encoded or not: "#/pages/order/order_list?type=1". "#/pages/" may be left out. */
export function isAt(address: string) {
  const hash = address.startsWith('#') ? address : `#/pages/${address}`
  return vi.waitFor(() => expect([location.hash, decodeURIComponent(location.hash)]).toContain(hash))
}
