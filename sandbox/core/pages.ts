import type { Route } from '@/routes'

/**
 * How to open a page so that it is filled: the panel, the sweeps and the contact sheets all use it. A page may have
 * several samples.
 */
export interface PageSample {
  route: Route
  /** The mobile number or e-mail address to log in with; left out: a guest. */
  as?: string
  query?: Record<string, string | number>
  /** What the opener would hand over besides the query. It must survive JSON. */
  data?: unknown
  /** What the opener would have put into the storage. */
  stored?: Record<string, unknown>
  /** For a page that opens another by itself. Otherwise the sweep fails a sample that doesn't stay on top. */
  forwardsTo?: Route
  /** Actions whose refusal belongs to the state shown. The sweep fails a sample on any other refusal. */
  refused?: string[]
}

export interface ListedPage extends PageSample {
  /** The route, with " (2)" and so on for its further samples. */
  name: string
  /** Where its `pages.ts` is, below `sandbox/areas`: "order" or "mall/search". */
  folder: string
}

/** What a `pages.ts` exports: its samples, or a function of the sandbox's address where they hold full URLs. */
type PageList = PageSample[] | ((origin: string) => PageSample[])

const lists = import.meta.glob<{ pages: PageList }>('../areas/**/pages.ts', { eager: true })

/** The samples of every `pages.ts`. */
export function listedPages(origin: string): ListedPage[] {
  const counts = new Map<Route, number>()
  return Object.entries(lists).flatMap(([path, { pages }]) =>
    (typeof pages === 'function' ? pages(origin) : pages).map(page => {
      const count = (counts.get(page.route) ?? 0) + 1
      counts.set(page.route, count)
      const name = count === 1 ? page.route : `${page.route} (${count})`
      return { ...page, name, folder: path.split('/').slice(2, -1).join('/') }
    }),
  )
}

/** The part of the app's address from "#" on. */
export function sampleHash({ route, query = {} }: PageSample) {
  const search = String(new URLSearchParams(Object.entries(query).map(([name, value]) => [name, String(value)])))
  return `#/${route}${search && `?${search}`}`
}
