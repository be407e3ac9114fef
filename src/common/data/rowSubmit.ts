import { getCurrentScope } from 'vue'
import { ownPage } from '@/kit/pages'
import { identity } from './rowGuard'
import { useSubmit, type SubmitOptions } from './submit'
import type { Rereadable } from './reread'

/** As `useSubmit`, but actions on different rows don't wait for each other. `rereadOf` names what shows a row's result. */
export function useRowSubmit<Row>(
  action: (row: Row) => Promise<unknown>,
  rereadOf: (row: Row) => Rereadable,
  options?: Pick<SubmitOptions, 'onLost'>,
) {
  const page = ownPage()
  const scope = getCurrentScope()!
  const submits = new Map<string, typeof action>()
  /** Made at the row's first tap, but as if in the component's setup: it belongs to the page and ends with it. */
  const submitFor = (row: Row) =>
    scope.run(() => useSubmit(action, { ...options, reread: rereadOf(row) }, page))!.submit

  return (row: Row) => {
    const id = identity(row)
    if (!submits.has(id)) submits.set(id, submitFor(row))
    return submits.get(id)!(row)
  }
}
