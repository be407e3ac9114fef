import { repeatable, Unanswered, type PageOf } from '@/config/request'

/**
 * For a form whose entries appear at the top of a list. It notes the rows that are there now; the function that it
 * returns finds one that has come since, each only once, and rejects if the list can't be read.
 */
export function watchForNewRows<Row extends { id: string | number }>(
  askFirstPage: () => Promise<{ code: number; data: Pick<PageOf<Row>, 'data'> | null }>,
) {
  async function readRows() {
    const { code, data } = await repeatable(askFirstPage)
    if (code !== 200) throw new Unanswered('failed')
    return data?.data ?? []
  }
  // If this read fails, every row counts as new: that errs on the side of not sending twice.
  const knownIds = readRows()
    .catch((): Row[] => [])
    .then(rows => new Set(rows.map(({ id }) => id)))

  return async (fits: (row: Row) => boolean) => {
    const [known, rows] = await Promise.all([knownIds, readRows()])
    const found = rows.find(row => !known.has(row.id) && fits(row))
    if (found) known.add(found.id)
    return found
  }
}
