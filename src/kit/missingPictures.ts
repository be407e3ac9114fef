/**
 * Marks the pictures that can't be loaded, so that `style.css` draws a plain one in place of the browser's broken icon.
 * Once the network is back they are loaded again.
 */
export function markMissingPictures(signal: AbortSignal) {
  // These events don't bubble, but they can be caught on their way down.
  for (const event of ['error', 'load'])
    document.addEventListener(
      event,
      ({ target }) => target instanceof HTMLImageElement && target.toggleAttribute('data-missing', event === 'error'),
      { capture: true, signal },
    )
  const loadAgain = () => {
    for (const picture of document.querySelectorAll<HTMLImageElement>('img[data-missing]'))
      picture.setAttribute('src', picture.getAttribute('src')!)
  }
  addEventListener('online', loadAgain, { signal })
}
