/**
 * A long list, read page by page. Each page is asked for when the one before has come, so that other calls get their turn
 * on a slow line.
 */
export function pageReader<Page extends { next?: string }>(
  read: (next: string) => Promise<Page>,
  take: (page: Page) => void,
) {
  let next: string | undefined
  let isReading = false

  /** Goes on after an interruption. */
  async function resume() {
    if (isReading) return
    isReading = true
    while (next) {
      const asked = next
      const page = await read(asked).catch(() => undefined)
      if (!page) break
      if (asked === next) takePage(page) // otherwise the list has begun anew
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
