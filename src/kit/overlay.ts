import { createApp, type Component } from 'vue'
import { addLayer } from './layers'
import { hasDarkOverlay } from './statusBar'

/** Mounts a component over all pages, until the returned function is called. */
export function mountOverlay(view: Component, props: Record<string, unknown>) {
  const place = document.querySelector('#app')!.appendChild(document.createElement('div'))
  const app = createApp(view, props)
  app.mount(place)
  return () => {
    app.unmount()
    place.remove()
  }
}

/** Opens a full-screen component and resolves to what it emits as `done`, or to undefined on the back key. */
export const openOverlay = <T>(view: Component, props: Record<string, unknown> = {}) =>
  new Promise<T | undefined>(settle => {
    const done = (result?: T) => {
      removeLayer()
      remove()
      settle(result)
    }
    const removeLayer = addLayer(() => done())
    const remove = mountOverlay(view, { ...props, onDone: done })
  })

/** `openOverlay` for a black view: the status bar's text is light while it is open. */
export function openDarkOverlay<T>(view: Component, props?: Record<string, unknown>) {
  hasDarkOverlay.value = true
  return openOverlay<T>(view, props).finally(() => (hasDarkOverlay.value = false))
}
