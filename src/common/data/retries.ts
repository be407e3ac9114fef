import { getCurrentScope, onScopeDispose } from 'vue'
import { ownPage, type Page } from '@/kit/pages'

const readsOf = new WeakMap<Page, Set<() => unknown>>()

/**
 * A lost network fails several of a page's reads, but the user taps only one of their retry buttons. `retry` reads
 * again if the last read has failed; call what this returns when a failed read is tried again, and the others follow.
 */
export function joinRetries(retry: () => unknown): () => void {
  const page = ownPage()
  if (!page) return () => {}
  const reads = readsOf.get(page) ?? new Set()
  readsOf.set(page, reads.add(retry))
  if (getCurrentScope()) onScopeDispose(() => reads.delete(retry))
  return () => {
    for (const other of reads) if (other !== retry) void other()
  }
}
