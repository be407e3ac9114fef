import { memory } from '../../core/tables'
import type { CdnFile } from './range'

type Cell = string | number | null

const sheets = memory('spreadsheets', () => new Map<string, { head: string[]; rows: Cell[][] }>())

/** The CDN path of an export. Handlers can't await, so the file is written when it is fetched. */
export function keepSpreadsheet(name: string, head: string[], rows: Cell[][]) {
  const path = `exports/${crypto.randomUUID()}/${name}.xlsx`
  sheets().set(path, { head, rows })
  return path
}

/** The file at a path that `keepSpreadsheet` gave; undefined for any other. */
export async function spreadsheetFile(path: string): Promise<CdnFile | undefined> {
  const sheet = sheets().get(path)
  if (!sheet) return undefined
  const { default: writeExcelFile } = await import('write-excel-file/node')
  const head = sheet.head.map(value => ({ value, fontWeight: 'bold' as const }))
  const bytes = await writeExcelFile([head, ...sheet.rows], { columns: head.map(() => ({ width: 22 })) }).toBuffer()
  return { type: 'application/vnd.openxmlformats-officedocument.spreadsheetml.sheet', bytes }
}
