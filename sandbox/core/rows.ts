/** `Map.groupBy`, which Node 20 lacks. */
export function groupBy<Row, Key>(rows: Row[], keyOf: (row: Row) => Key) {
  const groups = new Map<Key, Row[]>()
  for (const row of rows) {
    const key = keyOf(row)
    const group = groups.get(key)
    if (group) group.push(row)
    else groups.set(key, [row])
  }
  return groups
}

export const sum = <Row>(rows: Row[], valueOf: (row: Row) => number) =>
  rows.reduce((total, row) => total + valueOf(row), 0)
export const sumOfAmounts = (rows: { amount: number }[]) => sum(rows, row => row.amount)

/** Rows of the same time keep their order. */
export const newestFirst = <Row extends { at: number }>(rows: Row[]) => rows.toSorted((a, b) => b.at - a.at)
/** A comparison that puts the newest first, and of two with the same time the one added later. */
export const byNewest = (a: { at: number; id: number }, b: typeof a) => b.at - a.at || b.id - a.id
