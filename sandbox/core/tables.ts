// All sandbox state. This file imports no other sandbox module, so the state survives their hot reloads.
const state = new Map<string, unknown>()
const declared = new Set<string>()

/** A named piece of state, created on first use. */
export function memory<T>(name: string, make: () => T) {
  // The dev server evaluates an edited file again, so a second declaration is only a fault in the tests.
  if (declared.has(name) && import.meta.env.MODE === 'test')
    throw new Error(`The sandbox has two tables named "${name}": import the first or rename the second`)
  declared.add(name)
  return (): T => {
    if (!state.has(name)) state.set(name, make())
    return state.get(name) as T
  }
}

/** Drops all state, so that everything is seeded again. Every test starts with this. */
export const resetState = () => state.clear()

type Id = string | number

/**
 * A table of rows with an `id`. Ids are compared as strings, since requests carry them as strings.
 * `seed` makes the first rows when they are first asked for: every test file imports the whole sandbox, so a file
 * should make nothing as it loads. After a change there press "Start afresh" at `/sandbox`, which also logs everybody
 * out.
 */
export function table<Row extends { id: Id }>(name: string, seed: () => Row[] = () => []) {
  const rows = memory(name, seed)
  const last = memory(`${name}: last id`, () => ({ id: Math.max(0, ...rows().map(row => Number(row.id) || 0)) }))
  return {
    /** The stored rows themselves: changing one changes the table. */
    get all() {
      return rows()
    },
    get: (id: Id | undefined) => rows().find(row => String(row.id) === String(id)),
    find: (fits: (row: Row) => unknown) => rows().find(fits),
    filter: (fits: (row: Row) => unknown) => rows().filter(fits),
    /** Assigns the next id unless the row has one. */
    add(row: Omit<Row, 'id'> & { id?: Row['id'] }): Row {
      const id = row.id ?? ++last().id
      const added = { ...row, id } as Row
      rows().push(added)
      return added
    },
    remove(row: Row) {
      last() // fixed before the row goes, so that its id is never given out again
      const at = rows().indexOf(row)
      if (at >= 0) rows().splice(at, 1)
    },
  }
}
