import { shallowReactive } from 'vue'

/** Something over a page that the back key closes first: a popup, a panel, a dialog. */
export interface Layer {
  /** Called by the back key. The layer itself is removed by whoever has added it. */
  close: () => void
  /** The id of its page, under any other of which it is hidden. Undefined: it lies over every page. */
  page?: number
}
export const layers = shallowReactive<Layer[]>([])
const holds = new Set<Layer[]>()

/** Returns a function that removes the layer. */
export function addLayer(layer: Layer) {
  layers.push(layer)
  return () => void (layers.includes(layer) && layers.splice(layers.indexOf(layer), 1))
}

/** Closes the page's topmost layer. False if there is none. */
export function closeTopLayer(page: number) {
  const top = layers.findLast(layer => layer.page === undefined || layer.page === page)
  if (top && ![...holds].some(held => held.includes(top))) top.close()
  return !!top
}

/** Keeps the back key from closing the layers that are open now, until the returned function is called. */
export function holdLayers() {
  const held = [...layers]
  holds.add(held)
  return () => void holds.delete(held)
}
