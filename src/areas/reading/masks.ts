import { loading } from '@/kit/dialogs'

/**
 * Masks the page while a list's first page loads, and for `lingerMs` after a success. Later pages are read ahead while
 * the user scrolls, which a mask would interrupt.
 */
export async function maskFirstPage<R extends { code: number }>(page: number, reading: Promise<R>, lingerMs = 0) {
  if (page > 1) return reading
  const hide = loading()
  const reply = await reading.catch(error => {
    hide()
    throw error
  })
  if (reply.code === 200 && lingerMs) setTimeout(hide, lingerMs)
  else hide()
  return reply
}
