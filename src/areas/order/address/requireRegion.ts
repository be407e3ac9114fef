import type { Id } from '@/config/request'
import { session } from '@/config/session'
import { listen } from '@/kit/events'
import { openForResult } from '@/kit/pages'

declare module '@/kit/events' {
  interface Events {
    /** The user has chosen their region: "province - city - district". */
    finalAddress: string
  }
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
