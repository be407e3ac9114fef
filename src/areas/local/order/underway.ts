import { onScopeDispose } from 'vue'
import { usePage } from '@/kit/pages'
import { isNumber, isText, isTextOrNumber, optional, recordWith } from '@/kit/shape'
import { storage } from '@/kit/storage'
import type { Commit } from '../api'

/** A commit that was sent from the page with this query. Without an `id`, its answer is still open. */
export interface Underway {
  query: string
  at: number
  id?: Commit['data']['main_orderid']
  isPaidInShop?: boolean
}
declare module '@/kit/storage' {
  interface Stored {
    localOrderUnderway: Underway
  }
}

const shape = recordWith({ query: isText, at: isNumber, id: optional(isTextOrNumber) })

/** What the page has committed. It is stored until the page closes, so only the phone's end of the app leaves it behind. */
export function useUnderway() {
  const query = JSON.stringify(usePage().query)
  const stored = storage.get('localOrderUnderway', shape)
  let interrupted = stored?.query === query && Date.now() - stored.at < 86_400_000 ? stored : undefined
  const forget = () => storage.remove('localOrderUnderway')
  if (!interrupted) forget()
  onScopeDispose(() => interrupted || forget())

  return {
    /** The same purchase, begun shortly before the phone ended the app or reloaded it. It may be paid. */
    interrupted: () => interrupted,
    /** The user has been led to the interrupted one, or wants another. */
    dropInterrupted: () => void (interrupted = undefined),
    remember: (order: Pick<Underway, 'id' | 'isPaidInShop'>) =>
      storage.set('localOrderUnderway', { query, at: Date.now(), ...order }),
    forget,
  }
}
