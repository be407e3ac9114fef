import { modal } from '@/kit/dialogs'
import type { Page } from '@/kit/pages'
import { identity } from './rowGuard'

/** What `useRecord` or `usePagedList` returns, or the like: a load that succeeds replaces its `data` or `rows`. */
export type Rereadable =
  | { data: unknown; load: () => unknown; refresh?: () => unknown }
  | { rows: unknown[]; state: string; reload: () => unknown; refresh?: () => unknown }

export const contentOf = (source: Rereadable | undefined) => source && ('rows' in source ? source.rows : source.data)
const load = (source: Rereadable) => ('rows' in source ? source.reload() : source.load())

/** Reads again without a sign of it, if `source` can. */
export const refresh = (source: Rereadable) => void (source.refresh ? source.refresh() : load(source))

/** Reads again. False: no answer came. */
export async function reload(source: Rereadable) {
  const before = contentOf(source)
  await load(source)
  // A list may have been emptied for a reload that then failed.
  const hasFailed = 'rows' in source && source.state === 'failed'
  return !hasFailed && contentOf(source) !== before
}

/**
 * After a lost answer: if the rows have moved, the action has probably been carried out, and a second try at the same place
 * would hit another row. So the user is told first.
 */
export async function tellIfMoved(before: unknown, now: unknown, page?: Page) {
  const rowsOf = (content: unknown): unknown[] => (Array.isArray(content) ? content : [])
  if (rowsOf(before).some((row, i) => identity(row) !== identity(rowsOf(now)[i])))
    await modal({
      content: '刚才的操作可能已经成功。列表已更新，请核对后再继续',
      cancel: false,
      ok: '知道了',
      page: page?.id,
    })
}
