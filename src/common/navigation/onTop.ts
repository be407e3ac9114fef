import { until } from '@vueuse/core'
import { ownPage, topPage } from '@/kit/pages'

/** Waits while another page, or the document viewer, covers this one. False once the user has closed it. */
export async function comesOnTop(page: { shown: boolean; isClosed: boolean }) {
  await until(() => page.shown || page.isClosed).toBe(true)
  return !page.isClosed
}

/** Tells whether the calling component's page is on top. What belongs to no page always is. */
export function useOnTop() {
  const page = ownPage()
  return () => !page || page === topPage.value
}
