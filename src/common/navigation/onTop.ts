import { until } from '@vueuse/core'
import { ownPage, topPage } from '@/kit/pages'

/** Waits while another page, or the document viewer, covers this one. False once the user has closed it. */
export async function comesOnTop(page: { shown: boolean; isClosed: boolean }) {
  await until(() => page.shown || page.isClosed).toBe(true)
  return !page.isClosed
}

/**
 * Waits while another app is in front, where neither a share sheet nor a document would open. False if the user has gone
 * to another page.
 */
export async function comesToFront(page: { shown: boolean; isOnTop: boolean }) {
  await until(() => page.shown || !page.isOnTop).toBe(true)
  return page.isOnTop
}

/** Tells whether the calling component's page is on top. What belongs to no page always is. */
export function useOnTop() {
  const page = ownPage()
  return () => !page || page === topPage.value
}
