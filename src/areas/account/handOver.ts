import { goBack, usePage, type DataOf } from '@/kit/pages'
import type { Route } from '@/routes'

/** What the page before has proved or typed. After a reload that is gone, and so this page goes back to it. */
export function handedOver<R extends Route>(): Partial<NonNullable<DataOf<R>>> {
  const { data } = usePage<R>()
  if (!data) void goBack()
  return data ?? {}
}
