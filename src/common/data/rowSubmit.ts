import { getCurrentScope } from 'vue'
import { ownPage } from '@/kit/pages'
import { identity } from './rowGuard'
import { useSubmit, type SubmitOptions } from './submit'
import type { Rereadable } from './reread'

/** As `useSubmit`, but actions on different rows don't wait for each other. `rereadOf` names what shows a row's result. */
export function useRowSubmit<Row, More extends unknown[]>(
  action: (row: Row, ...more: More) => Promise<unknown>,
  rereadOf?: (row: Row) => Rereadable,
  options?: Pick<SubmitOptions, 'rereadsRefused' | 'onLost'>,
) {
  const page = ownPage()
  const scope = getCurrentScope()!
  const submits = new Map<string, typeof action>()
  /** Made at the row's first tap, but as if in the component's setup: it belongs to the page and ends with it. */
  const submitFor = (row: Row) =>
    scope.run(() => useSubmit(action, { ...options, reread: rereadOf?.(row) }, page))!.submit

  return (row: Row, ...more: More) => {
    const id = identity(row)
    if (!submits.has(id)) submits.set(id, submitFor(row))
    return submits.get(id)!(row, ...more)
  }
}
