/** Keeps the first row of each id. A new row at the host shifts its pages, so that another comes twice. */
export function uniqueBy<Row>(rows: Row[], idOf: (row: Row) => string | number) {
  const seen = new Set<string>()
  return rows.filter(row => {
    const id = String(idOf(row))
    return !seen.has(id) && seen.add(id)
  })
}
