import { until } from '@vueuse/core'

/** Waits while another page, or the document viewer, covers this one. False once the user has closed it. */
export async function comesOnTop(page: { shown: boolean; isClosed: boolean }) {
  await until(() => page.shown || page.isClosed).toBe(true)
  return !page.isClosed
}
