import { identity } from './rowGuard'
import { useSubmit, type SubmitOptions } from './submit'
import type { Rereadable } from './reread'

/** As `useSubmit`, but actions on different rows don't wait for each other. `rereadOf` names what shows a row's result. */
export function useRowSubmit<Row>(
  action: (row: Row) => Promise<unknown>,
  rereadOf: (row: Row) => Rereadable,
  options?: Pick<SubmitOptions, 'onLost'>,
) {
  const submits = new Map<string, typeof action>()
  return (row: Row) => {
    const id = identity(row)
    if (!submits.has(id)) submits.set(id, useSubmit(action, { ...options, reread: rereadOf(row) }).submit)
    return submits.get(id)!(row)
  }
}
