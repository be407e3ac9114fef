/**
 * While a sheet in the head is loading, iPhones lay out nothing new: a popup stays away, and a long list takes its rows
 * to be 0 px high. They don't wait for a sheet of another medium. `build/pageSheets.ts` calls this too.
 * @public
 */
export function loadInBackground(link: HTMLLinkElement) {
  link.media = 'not all'
  link.addEventListener('load', () => (link.sheet!.media.mediaText = 'all'))
}

let loading: Promise<void> | undefined

/**
 * Loads the app's whole style sheet: a build starts with the rules of the home tab alone (`build/firstSheet.ts`).
 * After a failure the next call tries again.
 */
function loadWholeSheet() {
  const first = document.querySelector<HTMLLinkElement>('link[data-whole-sheet]')
  if (!first) return undefined
  loading ??= new Promise((resolve, reject) => {
    const link = Object.assign(document.createElement('link'), { rel: 'stylesheet', href: first.dataset.wholeSheet })
    loadInBackground(link)
    link.addEventListener('load', () => resolve())
    link.addEventListener('error', () => {
      link.remove()
      loading = undefined
      reject(new Error('The style sheet could not be loaded'))
    })
    // Before the sheets that pages bring, which must win over it.
    first.after(link)
  })
  return loading
}

/**
 * For code that the home tab imports on demand and that draws something: resolves once its styles have come too, and what
 * popups and fields need.
 */
export const withStyles = async <T>(code: Promise<T>) =>
  (await Promise.all([code, loadWholeSheet(), import('./beyondHome')]))[0]
