/** Overlays that the back key closes before it closes a page. */
const layers: (() => void)[] = []

/** Returns a function that removes the layer. */
export function addLayer(close: () => void) {
  layers.push(close)
  return () => void (layers.includes(close) && layers.splice(layers.indexOf(close), 1))
}

/** True if there was a layer to close. */
export function closeTopLayer() {
  const close = layers.pop()
  close?.()
  return !!close
}
