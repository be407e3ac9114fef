import { repeatable, Unanswered, type PageOf } from '@/config/request'
import { Unclear } from './sendOnce'

interface Row {
  id: string | number
}
type AskFirstPage<R> = () => Promise<{ code: number; data: Pick<PageOf<R>, 'data'> | null }>

async function readRows<R>(askFirstPage: AskFirstPage<R>) {
  const { code, data } = await repeatable(askFirstPage)
  if (code !== 200) throw new Unanswered('failed')
  return data?.data ?? []
}

/**
 * For a `find` of `sendOnce`: the row that fits and isn't among the `earlier` ones, which were there before it was sent.
 * They are undefined if they couldn't be read.
 */
export async function findNewRow<R extends Row>(
  askFirstPage: AskFirstPage<R>,
  earlier: readonly Row[] | undefined,
  fits: (row: R) => boolean,
) {
  const rows = await readRows(askFirstPage)
  const found = rows.find(row => !earlier?.some(({ id }) => id === row.id) && fits(row))
  if (found && !earlier) throw new Unclear()
  return found
}

/**
 * For a form whose entries appear at the top of a list. It notes the rows that are there now; the function that it
 * returns is a `find` for `sendOnce`: it finds one that has come since, each only once.
 */
export function watchForNewRows<R extends Row>(askFirstPage: AskFirstPage<R>) {
  const noted = readRows(askFirstPage).catch(() => undefined)

  return async (fits: (row: R) => boolean) => {
    const earlier = await noted
    const found = await findNewRow(askFirstPage, earlier, fits)
    if (found) earlier!.push(found)
    return found
  }
}
