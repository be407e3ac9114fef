/*
 * Emoji and line icons for the sandbox's SVG pictures. The emoji set is 104 MB of JSON, so a picture holds only a
 * placeholder, and the CDN puts the shape in when the picture is asked for.
 */
const sets = {
  emoji: () => import('@iconify-json/fluent-emoji'),
  icon: () => import('@iconify-json/ri'),
}

/** A Fluent emoji by its name, for a view box of 32 × 32. An unknown name gives a framed picture. */
export const emojiShape = (name: string) => `<!--emoji:${name}-->`
/** Shapes of our own, by name, for the same view box: what the emoji set lacks or shows differently. Areas add theirs. */
export const drawings = new Map<string, string>()
/** A Remix line icon by its name, for a view box of 24 × 24. */
export const iconShape = (name: string) => `<!--icon:${name}-->`

/** An emoji placed in a picture: a square with its top left corner at `x`, `y`. */
export const emoji = (name: string, x: number, y: number, side: number, attributes = '') =>
  `<svg x="${x}" y="${y}" width="${side}" height="${side}" viewBox="0 0 32 32" ${attributes}>${emojiShape(name)}</svg>`
/** The same for a line icon. */
export const lineIcon = (name: string, x: number, y: number, side: number, colour: string) =>
  `<svg x="${x}" y="${y}" width="${side}" height="${side}" viewBox="0 0 24 24" color="${colour}">${iconShape(name)}</svg>`

/** A drawing may hold others, and the emoji of its own name. */
const withDrawings = (svg: string, within = ''): string =>
  svg.replace(/<!--emoji:(.*?)-->/g, (shape, name) =>
    name !== within && drawings.has(name) ? withDrawings(drawings.get(name)!, name) : shape,
  )

export async function withShapes(svg: string) {
  svg = withDrawings(svg)
  for (const [set, load] of Object.entries(sets)) {
    if (!svg.includes(`<!--${set}:`)) continue
    const { icons } = (await load()).icons
    const placeholder = new RegExp(`<!--${set}:(.*?)-->`, 'g')
    svg = svg.replace(placeholder, (_, name) => (icons[name] ?? icons['framed-picture'])?.body ?? '')
  }
  return svg
}
