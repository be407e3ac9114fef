import { goBack, usePage } from '@/kit/pages'

/** What the page before has proved or typed. After a reload that is gone, and so this page goes back to it. */
export function handedOver<T extends object>(): Partial<T> {
  const { data } = usePage()
  if (!data) void goBack()
  return data ?? {}
}
