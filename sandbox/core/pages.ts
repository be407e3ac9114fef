import type { Route } from '@/routes'

/** How to open a page so that it shows something: the panel, the sweeps and the contact sheets all use it. */
export interface PageSample {
  route: Route
  /** The mobile number or e-mail address to log in with; left out: a guest. */
  as?: string
  query?: Record<string, string | number>
  /** What the opener would hand over besides the query. */
  data?: unknown
  /** What the opener would have put into the storage. */
  stored?: Record<string, unknown>
}

const lists = import.meta.glob<{ pages: PageSample[] }>('../areas/**/pages.ts', { eager: true })

/** The samples of every `pages.ts`, with the name of the area that it lies in. */
export const pageSamples = Object.entries(lists).flatMap(([path, { pages }]) =>
  pages.map(page => ({ ...page, area: path.split('/')[2]! })),
)
