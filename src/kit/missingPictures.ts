/**
 * Marks the pictures that can't be loaded, so that `style.css` draws a plain one in place of the browser's broken icon.
 * Returns a function that ends it.
 */
export function markMissingPictures() {
  const controller = new AbortController()
  // These events don't bubble, but they can be caught on their way down.
  for (const event of ['error', 'load'])
    document.addEventListener(
      event,
      ({ target }) => target instanceof HTMLImageElement && target.toggleAttribute('data-missing', event === 'error'),
      { capture: true, signal: controller.signal },
    )
  return () => controller.abort()
}
