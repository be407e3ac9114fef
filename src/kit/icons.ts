const { sheet } = document.head.appendChild(document.createElement('style'))
const added = new Set<string>()

/**
 * Defines the class `i-ri-<name>`; `build/icons.ts` writes the calls. The icon is a box in the text's colour, clipped to
 * a polygon: as a mask it would be an SVG document of its own, which costs a slow phone half a frame.
 */
export function addIcon(name: string, corners: string) {
  if (added.has(name)) return
  added.add(name)
  const rules = [
    // `:where` lets every other class override the size.
    `:where(.i-ri-${name}){display:inline-block;vertical-align:middle;flex-shrink:0;width:1em;height:1em}`,
    // Clipping the element itself would also clip the area that takes taps.
    `.i-ri-${name}::before{content:'';display:block;width:100%;height:100%;background:currentColor;clip-path:polygon(${corners})}`,
  ]
  for (const rule of rules) sheet!.insertRule(rule, sheet!.cssRules.length)
}
