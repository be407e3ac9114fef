import { watch } from 'vue'
import { toast } from '@/kit/dialogs'
import { networkErrorText } from '@/kit/unanswered'

/** What `useRecord` or `usePagedList` returns, or the like: a `load` that succeeds replaces `data`. */
export type Rereadable =
  | { data: unknown; load: () => unknown; refresh?: () => unknown }
  | { rows: unknown[]; loaded: number; reload: () => unknown; refresh?: () => unknown }

/** Knows whether a record or a list has been read since an action that may have changed it. It serves `useSubmit`. */
export function trackOutdated(source: Rereadable, onCurrent?: () => unknown) {
  const isList = 'rows' in source
  const content = () => JSON.stringify(isList ? source.rows : source.data)
  let isOutdated = false
  let followUp: unknown
  /** The last action was refused. */
  let wasRefused = false

  // Any load that succeeds counts, also a pull-down's.
  watch(
    () => (isList ? source.loaded : source.data),
    hasArrived => {
      if (!isOutdated || !hasArrived) return
      isOutdated = false
      followUp = onCurrent?.()
    },
    { flush: 'sync' },
  )

  watch(
    () => (isList ? source.rows : source.data),
    () => {
      if (wasRefused) void onCurrent?.()
      wasRefused = false
    },
    { flush: 'sync' },
  )
  function refresh() {
    wasRefused = true
    void (source.refresh ?? (isList ? source.reload : source.load))()
  }

  async function reread() {
    isOutdated = true
    await (isList ? source.reload() : source.load())
    await followUp
  }

  /** True if the page had shown the host's state all along, so that the tap was decided on the truth. */
  async function catchUp() {
    const shown = content()
    await reread()
    if (isOutdated) toast(networkErrorText)
    return !isOutdated && content() === shown
  }

  return {
    /** An action begins. */
    begin: () => void (wasRefused = false),
    isOutdated: () => isOutdated,
    reread,
    catchUp,
    refresh,
  }
}
