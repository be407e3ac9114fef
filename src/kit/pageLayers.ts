import { watch, type Ref } from 'vue'
import { shown } from './dialogs'
import { addLayer } from './layers'
import { navigationEnd, ownPage, stack, topPage } from './pages'

/** What belongs to a page is hidden while another page covers that. */
export const isOnTop = ({ page }: { page?: number }) => page === undefined || page === topPage.value?.id

/** Ties each dialog, mask and full-screen view to the page that it opens over, and ends it when that page is closed. */
export function tieToPages() {
  const overlays = () => [...shown.dialogs.filter(dialog => !dialog.outlivesPage), ...shown.views, ...shown.loadings]
  const pageIds = () => stack.map(page => page.id)

  watch(
    [overlays, pageIds],
    async () => {
      // In `goBack(); modal(…)` the dialog is meant for the page that the user arrives at.
      await navigationEnd()
      const open = pageIds()
      for (const overlay of overlays()) {
        overlay.page ??= open.at(-1)
        if (!open.some(id => id === overlay.page)) overlay.dismiss()
      }
    },
    { immediate: true },
  )
}

/** Lets a back press close what is open on the page, such as a panel, before the page itself. */
export function useLayer(isOpen: () => boolean, close: () => void) {
  const page = ownPage()
  watch(isOpen, (open, _, onCleanup) => open && onCleanup(addLayer({ close, page: (page ?? topPage.value)?.id })), {
    immediate: true,
  })
}

/** `useLayer` for a panel with a ref of its own. Returns the function that closes it. */
export function usePanel(isOpen: Ref<boolean>) {
  const close = () => void (isOpen.value = false)
  useLayer(() => isOpen.value, close)
  return close
}
