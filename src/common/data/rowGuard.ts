import { watch } from 'vue'

const GUARD_MS = 500

/** What tells a row from its neighbours across reloads: its `id`, else its id fields, else all of it. */
function identity(row: unknown) {
  if (row instanceof Object && 'id' in row) return JSON.stringify(row.id)
  const ids = Object.entries(row ?? {}).filter(([name]) => /_id$|ID$/.test(name))
  return JSON.stringify(ids.length ? ids : row)
}

/**
 * After rows have moved, another row's button lies under the finger, and an impatient second tap would hit it.
 * Returns the handler that swallows taps for half a second: `<div @click.capture="guard">` around the rows.
 * `<PagedList>` has it built in.
 */
export function useRowGuard(rows: () => readonly unknown[]) {
  let before: string[] = []
  let movedAt = -Infinity
  watch(
    () => rows().map(identity),
    now => {
      // A list that is emptied for a reload is compared with the rows that come next.
      if (!now.length) return
      if (before.some((row, index) => row !== now[index])) movedAt = performance.now()
      before = now
    },
    { immediate: true, flush: 'post' },
  )
  return (tap: Event) => {
    // Only a finger can be surprised by the move: a scripted click names its target.
    if (!tap.isTrusted || performance.now() - movedAt >= GUARD_MS) return
    tap.stopPropagation()
    tap.preventDefault()
  }
}
