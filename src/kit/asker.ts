import { asker } from './dialogs'
import { ownPage, topPage } from './pages'

/**
 * Notes which page asks the host. Call what this returns when the reply is there: if the user has gone elsewhere by then,
 * the dialogs and masks that open as the reply is handled still belong to that page.
 */
export function noteAsker() {
  const page = asker.page ?? ownPage()?.id ?? topPage.value?.id
  return () => {
    asker.page = page === topPage.value?.id ? undefined : page
    setTimeout(() => (asker.page = undefined)) // the code after the `await` has run by then
  }
}
