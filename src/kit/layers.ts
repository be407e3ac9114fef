/** What lies over the pages and is closed by the back key before any page is. */
const layers: (() => void)[] = []

/** Returns what takes the layer away again. */
export function addLayer(close: () => void) {
  layers.push(close)
  return () => void (layers.includes(close) && layers.splice(layers.indexOf(close), 1))
}

/** True: there was one. */
export function closeTopLayer() {
  const close = layers.pop()
  close?.()
  return !!close
}
