import type { Component } from 'vue'
import type { Route } from '../routes'
import { withStyles } from './styles'

/** What loads each page file. Most starts lead to the home tab: it doesn't wait for the table of all pages. */
let views = import.meta.glob<Component>('../pages/tabBar/index.vue', { import: 'default' })

/**
 * Even the `import()` of a loaded file takes a turn of the event loop, in which the browser may draw a frame first. That
 * takes a slow phone up to a tenth of a second, so neither a page nor the table is imported again.
 */
const loaded = new Map<Route, Component>()

export async function loadView(route: Route) {
  if (!loaded.has(route)) {
    const file = `../${route}.vue`
    if (!(file in views)) views = (await withStyles(import('./viewTable'))).viewTable
    const load = views[file]
    if (!load) throw new Error(`src/${route}.vue is missing`)
    loaded.set(route, await load())
  }
  return loaded.get(route)!
}

// Pages import this file in turn. Without this, a changed page would load a second copy of the whole kit.
import.meta.hot?.accept(['./viewTable', '../pages/tabBar/index.vue'], () => {})
