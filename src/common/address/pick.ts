import type { Address } from '@/areas/order/address/api'
import { listen } from '@/kit/events'
import { openForResult } from '@/kit/pages'

declare module '@/kit/events' {
  interface Events {
    /** The address picked in the address book, or an empty `id` when the book is empty. */
    update_address: Address | { id: '' }
    /** An address was saved or deleted, or the cart was checked out. */
    update_list: undefined
  }
}

/**
 * Opens the address book. Resolves when it closes: with the picked address, with an empty `id` if the book is empty, or
 * with undefined.
 */
export async function pickAddress(source = 'order'): Promise<Address | { id: '' } | undefined> {
  let picked: Address | { id: '' } | undefined
  const stops = [
    listen('update_address', address => (picked = address)),
    listen('update_list', () => (picked = undefined)), // an empty book may have just got its first address
  ]
  await openForResult('pages/template/address/address', { source })
  for (const stop of stops) stop()
  return picked
}
