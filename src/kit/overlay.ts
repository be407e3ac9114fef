import { markRaw, reactive, type Component } from 'vue'
import { shown, type View } from './dialogs'
import { addLayer, type Layer } from './layers'

/** Shows a component over the page, until the returned function is called or the page closes. */
export function mountOverlay(component: Component, props: Record<string, unknown>, more: Partial<View & Layer> = {}) {
  const view: View = reactive({ component: markRaw(component), props: markRaw(props), dismiss: remove, ...more })
  const removeLayer = more.close && addLayer(view as View & Layer)
  function remove() {
    removeLayer?.()
    if (shown.views.includes(view)) shown.views.splice(shown.views.indexOf(view), 1)
  }
  shown.views.push(view)
  return remove
}

/** Opens a full-screen component and resolves to what it emits as `done`, or to undefined if it closes without that. */
export const openOverlay = <T>(component: Component, props: Record<string, unknown> = {}, isDark = false) =>
  new Promise<T | undefined>(settle => {
    function done(result?: T) {
      remove()
      settle(result)
    }
    const close = () => done()
    const remove = mountOverlay(component, { ...props, onDone: done }, { isDark, close, dismiss: close })
  })

/** `openOverlay` for a black view: the status bar's text is light while it is open. */
export const openDarkOverlay = <T>(component: Component, props?: Record<string, unknown>) =>
  openOverlay<T>(component, props, true)
