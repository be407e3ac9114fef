import { nextTick, watch } from 'vue'
import { markPause } from '@/kit/doubleTap'

const GUARD_MS = 500

/** What tells a row from its neighbours across reloads: its `id`, else its id fields, else all of it. */
export function identity(row: unknown) {
  if (!(row instanceof Object)) return String(row)
  if ('id' in row) return JSON.stringify(row.id)
  const ids = Object.entries(row).filter(([name]) => /_id$|ID$/.test(name))
  return JSON.stringify(ids.length ? ids : row)
}

/**
 * After rows have moved, another row's button lies under the finger, and an impatient second tap would hit it.
 * Returns the handler that swallows taps for half a second: `<div @click.capture="guard">` around the rows.
 * `<PagedList>` has it built in.
 *
 * A list that others keep reordering, such as that of the conversations, would hardly ever take a tap. There, each row
 * has the handler and names its index, `@click.capture="guard($event, index)"`: it counts only whether that place has
 * got another row.
 *
 * `top` tells where the rows begin on the screen. With it, rows that only leave the end (a reload drops the later pages)
 * count as a move only if the others have shifted, as they do when the page was scrolled beyond its new end.
 */
export function useRowGuard(rows: () => readonly unknown[], top?: () => number | undefined) {
  let current: string[] = []
  /** The orders that the rows had before their latest moves. */
  let earlier: { order: string[]; endedAt: number }[] = []
  const isRecent = ({ endedAt }: { endedAt: number }) => performance.now() - endedAt < GUARD_MS
  watch(
    () => rows().map(identity),
    async now => {
      // A list that is emptied for a reload is compared with the rows that come next.
      if (!now.length) return
      const before = current
      const firstChange = before.findIndex((row, index) => row !== now[index])
      current = now
      if (firstChange < 0) return
      const topBefore = firstChange === now.length ? top?.() : undefined
      await nextTick()
      if (topBefore !== undefined && topBefore === top?.()) return
      earlier = [...earlier.filter(isRecent), { order: before, endedAt: performance.now() }]
      markPause('rows moved')
    },
    { immediate: true },
  )
  return (tap: Event, index?: number) => {
    // Only a finger can be surprised by the move: a scripted click names its target.
    if (!tap.isTrusted) return
    const hasMoved = ({ order }: { order: string[] }) => index === undefined || order[index] !== current[index]
    if (!earlier.some(move => isRecent(move) && hasMoved(move))) return
    tap.stopPropagation()
    tap.preventDefault()
  }
}
