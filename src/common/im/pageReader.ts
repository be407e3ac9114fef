import { isReady } from './connection'

/**
 * A long list, read page by page. After each page it rests for as long as that took, so that on a slow line half of the
 * time is left for what the user is doing.
 */
export function pageReader<Page extends { next?: string }>(
  read: (next: string) => Promise<Page>,
  take: (page: Page) => void,
) {
  let next: string | undefined
  let isReading = false

  /** Called at each connection. The reading ends with the connection, or on the last page. */
  async function resume() {
    if (isReading) return
    isReading = true
    let rest = 500 // the page that the app opens on loads first
    for (;;) {
      await new Promise(done => setTimeout(done, rest))
      const asked = next
      if (!asked || !isReady.value) break
      const began = Date.now()
      const page = await read(asked).catch(() => undefined)
      rest = page ? Date.now() - began : 10_000
      if (page && asked === next) takePage(page) // otherwise the list has begun anew
    }
    isReading = false
  }
  function takePage(page: Page) {
    ;({ next } = page)
    take(page)
  }
  /** Takes the first page, and reads the others. */
  function begin(first: Page) {
    takePage(first)
    void resume()
  }
  return { begin, resume }
}
