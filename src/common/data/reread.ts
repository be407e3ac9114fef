import { watch } from 'vue'
import { modal, toast } from '@/kit/dialogs'
import type { Page } from '@/kit/pages'
import { networkErrorText } from '@/kit/unanswered'
import { identity } from './rowGuard'

/** What `useRecord` or `usePagedList` returns, or the like: a `load` that succeeds replaces `data`. */
export type Rereadable =
  | { data: unknown; load: () => unknown; refresh?: () => unknown }
  | { rows: unknown[]; loaded: number; reload: () => unknown; refresh?: () => unknown }

/** What `trackOutdated` needs of either. `arrival` changes with each load that succeeds. */
const readerOf = (source: Rereadable) =>
  'rows' in source
    ? { content: () => source.rows, arrival: () => source.loaded, load: () => source.reload() }
    : { content: () => source.data, arrival: () => source.data, load: () => source.load() }

/**
 * Knows whether a record or a list of `page` has been read since an action that may have changed it. It serves `useSubmit`.
 */
export function trackOutdated(source: Rereadable, page: Page | undefined, onCurrent?: () => unknown) {
  const { content, arrival, load } = readerOf(source)
  function rows(): unknown[] {
    const shown = content()
    return Array.isArray(shown) ? shown : []
  }
  let isOutdated = false
  let followUp: unknown
  /** The last action was refused. */
  let wasRefused = false
  /** The rows that the last action was chosen from. */
  let rowsBefore: unknown[] = []

  // Any load that succeeds counts, also a pull-down's.
  watch(
    arrival,
    hasArrived => {
      if (!isOutdated || !hasArrived) return
      isOutdated = false
      followUp = onCurrent?.()
    },
    { flush: 'sync' },
  )

  watch(
    content,
    () => {
      if (wasRefused) void onCurrent?.()
      wasRefused = false
    },
    { flush: 'sync' },
  )
  function refresh() {
    wasRefused = true
    void (source.refresh ?? load)()
  }

  async function reread() {
    isOutdated = true
    await load()
    await followUp
  }

  /**
   * After a lost answer: if the rows have moved, the action has probably been carried out, and a second try at the same
   * place would hit another row. So the user is told first.
   */
  async function recover() {
    await reread()
    const now = rows()
    if (!isOutdated && rowsBefore.some((row, i) => identity(row) !== identity(now[i])))
      await modal({
        content: '刚才的操作可能已经成功。列表已更新，请核对后再继续',
        cancel: false,
        ok: '知道了',
        page: page?.id,
      })
  }

  /** True if the page had shown the host's state all along, so that the tap was decided on the truth. */
  async function catchUp() {
    const shown = JSON.stringify(content())
    await recover()
    if (isOutdated) toast(networkErrorText)
    return !isOutdated && JSON.stringify(content()) === shown
  }

  return {
    /** An action begins. */
    begin() {
      wasRefused = false
      rowsBefore = rows()
    },
    isOutdated: () => isOutdated,
    reread,
    recover,
    catchUp,
    refresh,
  }
}
