import { goBack, usePage, type DataOf } from '@/kit/pages'
import type { Route } from '@/routes'

/** The data that the previous page handed over. It is lost on a reload, and then this page goes back. */
export function handedOver<R extends Route>(): Partial<NonNullable<DataOf<R>>> {
  const { data } = usePage<R>()
  if (!data) void goBack()
  return data ?? {}
}
