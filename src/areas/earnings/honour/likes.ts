import { reactive } from 'vue'
import { useDelay } from '@/common/app/timers'
import { request } from '@/config/request'
import { isRepeatedTap } from '@/kit/doubleTap'
import type { HonourEntry } from './api'

/** Sends at most one like in 200 ms, over all entries. */
export function useLikes() {
  /** Likes accepted since an entry was loaded. A reload brings new entries, whose counts include them. */
  const added = reactive(new WeakMap<HonourEntry, number>())
  const delay = useDelay()
  let mayLike = true

  async function like(entry: HonourEntry) {
    if (!mayLike || isRepeatedTap()) return
    mayLike = false
    delay(200, () => (mayLike = true))
    const { code } = await request('honor_top/like', { id: entry.id })
    if (code === 200) added.set(entry, (added.get(entry) ?? 0) + 1)
  }
  const heatOf = (entry: HonourEntry) => entry.like_count + (added.get(entry) ?? 0)
  return { like, heatOf }
}
