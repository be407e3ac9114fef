import type { Component } from 'vue'
import type { Route } from '../routes'
import { withStyles } from './styles'

/** Most starts lead to the home tab: it doesn't wait for the table of all pages. */
const firstViews = import.meta.glob<Component>('../pages/tabBar/index.vue', { import: 'default' })

/** Even the `import()` of a loaded file takes a turn of the event loop, in which the browser may draw a frame first. */
const loaded = new Map<Route, Component>()

const loadViewTable = async () => (await withStyles(import('./viewTable'))).viewTable

export async function loadView(route: Route) {
  if (!loaded.has(route)) {
    const file = `../${route}.vue`
    const views = file in firstViews ? firstViews : await loadViewTable()
    const load = views[file]
    if (!load) throw new Error(`src/${route}.vue is missing`)
    loaded.set(route, await load())
  }
  return loaded.get(route)!
}

// Pages import this file in turn. Without this, a changed page would load a second copy of the whole kit.
import.meta.hot?.accept(['./viewTable', '../pages/tabBar/index.vue'], () => {})
