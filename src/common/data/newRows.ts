import { repeatable, Unanswered, type PageOf } from '@/config/request'
import { Unclear } from './sendOnce'

/**
 * For a form whose entries appear at the top of a list. It notes the rows that are there now; the function that it
 * returns is a `find` for `sendOnce`: it finds one that has come since, each only once.
 */
export function watchForNewRows<Row extends { id: string | number }>(
  askFirstPage: () => Promise<{ code: number; data: Pick<PageOf<Row>, 'data'> | null }>,
) {
  async function readRows() {
    const { code, data } = await repeatable(askFirstPage)
    if (code !== 200) throw new Unanswered('failed')
    return data?.data ?? []
  }
  /** Undefined if they couldn't be read. */
  const knownIds = readRows().then(
    rows => new Set(rows.map(({ id }) => id)),
    () => undefined,
  )

  return async (fits: (row: Row) => boolean) => {
    const [known, rows] = await Promise.all([knownIds, readRows()])
    const found = rows.find(row => !known?.has(row.id) && fits(row))
    if (found && !known) throw new Unclear()
    if (found) known!.add(found.id)
    return found
  }
}
