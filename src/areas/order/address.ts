import { session } from '@/config/session'
import { listen } from '@/kit/events'
import { openForResult } from '@/kit/pages'
import type { Address } from './address/api'

type Id = string | number

declare module '@/kit/events' {
  interface Events {
    /** The address picked in the address book, or an empty `id` when the book is empty. */
    update_address: Address | { id: '' }
    /** An address was saved or deleted, or the cart was checked out. */
    update_list: undefined
    /** The user has chosen their region: "province - city - district". */
    finalAddress: string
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

/** The user who has set a region since launch. Records loaded earlier still say that there is none. */
let userWithRegion: Id | undefined
listen('finalAddress', () => (userWithRegion = session.user?.id))

/** `known` is the host's flag. If it is 0, this opens the region page and returns false: the user must tap again. */
export async function requireRegion(known: unknown): Promise<boolean> {
  if (Number(known) !== 0 || (session.user && userWithRegion === session.user.id)) return true
  await openForResult('pages/template/set_region/set_region')
  return false
}
