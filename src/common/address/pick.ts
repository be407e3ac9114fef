import { request, type Id } from '@/config/request'
import { isRepeatedTap } from '@/kit/doubleTap'
import { listen } from '@/kit/events'
import { openForResult, usePage } from '@/kit/pages'
import { quietly } from '@/kit/quiet'
import { meansSame } from '../data/edits'
import type { Address } from './api'

declare module '@/kit/events' {
  interface Events {
    /** The address picked in the address book, or an empty `id` when the book is empty. */
    update_address: Address | { id: '' }
    /** An address was saved or deleted, or the cart was checked out. */
    update_list: undefined
  }
}

type Picked = Address | { id: '' }

let latePick: Address | undefined

/**
 * For the address book. Phones end the app while its user copies a new address elsewhere; the book then comes back alone,
 * and the page that wants the address opens again only when it closes.
 */
export function useLatePick() {
  const page = usePage()
  return (address: Address) => void (latePick = page.below ? undefined : address)
}

/** For the setup of a page that calls `pickAddress`: what was picked before the page came back. */
export function takeLatePick() {
  const picked = usePage().below ? undefined : latePick
  latePick = undefined
  return picked
}

/** The address as the book has it now, unless it is still the same. Its `id` is empty if it was deleted. */
async function changeOf(shown: { id: Id }): Promise<Picked | undefined> {
  const read = () => request('user_address/index', {}, { method: 'GET' })
  const reply = await quietly(read).catch(() => undefined)
  if (reply?.code !== 200) return undefined
  const present = reply.data.list.find(({ id }) => id === shown.id)
  return meansSame(present, shown) ? undefined : (present ?? { id: '' })
}

/**
 * Opens the address book. Resolves when it closes: with the picked address, with an empty `id` if the book is empty, or
 * with undefined. `shown` was picked before: once it is corrected or deleted there, it needn't be picked again.
 */
export async function pickAddress(source = 'order', shown?: { id: Id }): Promise<Picked | undefined> {
  if (isRepeatedTap()) return undefined // a slow double tap on the address in the book, which has just closed
  let picked: Picked | undefined
  const stops = [
    listen('update_address', address => (picked = address)),
    listen('update_list', () => (picked = undefined)), // an empty book may have just got its first address
  ]
  await openForResult('pages/template/address/address', { source })
  for (const stop of stops) stop()
  return picked ?? (shown?.id ? changeOf(shown) : undefined)
}
