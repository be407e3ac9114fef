import { watch } from 'vue'
import { shown } from './dialogs'
import { navigationEnd, stack } from './pages'

/** Ties each dialog and loading mask to the page that it opens over, and removes it when that page is closed. */
export function usePageDialogs() {
  const owners = new WeakMap<object, number | undefined>()
  const overlays = () => [...shown.dialogs.filter(dialog => !dialog.outlivesPage), ...shown.loadings]
  const pageIds = () => stack.map(page => page.id)

  watch(
    [overlays, pageIds],
    async () => {
      // In `goBack(); modal(…)` the dialog is meant for the page that the user arrives at.
      await navigationEnd()
      const open = pageIds()
      for (const overlay of overlays()) {
        if (!owners.has(overlay)) owners.set(overlay, open.at(-1))
        else if (!open.some(id => id === owners.get(overlay))) overlay.dismiss()
      }
    },
    { immediate: true },
  )
}
