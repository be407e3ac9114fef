import { icons } from '@iconify-json/ri'
import { Resvg } from '@resvg/resvg-js'

type Point = [x: number, y: number]
const side = icons.height ?? 24
/** How far the polygon may stray from a curve: half a device pixel on an icon of 64 px. */
const tolerance = side / 400

/** The point at `t` (0 to 1) of the Bézier curve with these control points. */
const pointAt = (controls: Point[], t: number): Point =>
  controls.length === 1
    ? controls[0]!
    : pointAt(
        controls.slice(1).map(([x, y], i) => [controls[i]![0] * (1 - t) + x * t, controls[i]![1] * (1 - t) + y * t]),
        t,
      )

/** A Bézier curve as the fewest line segments within the tolerance (Wang's formula), without its first point. */
function flatten(controls: Point[]) {
  const bends = controls
    .slice(2)
    .map(([x, y], i) =>
      Math.hypot(x - 2 * controls[i + 1]![0] + controls[i]![0], y - 2 * controls[i + 1]![1] + controls[i]![1]),
    )
  const degree = controls.length - 1
  const segments = Math.ceil(Math.sqrt((degree * (degree - 1) * Math.max(0, ...bends)) / 8 / tolerance)) || 1
  return Array.from({ length: segments }, (_, i) => pointAt(controls, (i + 1) / segments))
}

/** All subpaths as one closed line. It returns along the links between them, so the links enclose no area. */
function outline(body: string) {
  // Resvg rewrites every path with absolute M, L, Q, C and Z commands only.
  const normalised = new Resvg(`<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 ${side} ${side}">${body}</svg>`, {
    font: { loadSystemFonts: false },
  }).toString()
  const path = [...normalised.matchAll(/\sd="([^"]+)"/g)].map(([, d]) => d).join('')
  const subpaths: Point[][] = []
  for (const [, command, numbers] of path.matchAll(/([MLQC])([^A-Z]+)/g)) {
    const points = [...numbers!.matchAll(/(\S+) (\S+)/g)].map(([, x, y]): Point => [Number(x), Number(y)])
    if (command === 'M') subpaths.push(points)
    else subpaths.at(-1)!.push(...flatten([subpaths.at(-1)!.at(-1)!, ...points]))
  }
  const starts = subpaths.map(subpath => subpath[0]!)
  return [...subpaths.flatMap(subpath => [...subpath, subpath[0]!]), ...starts.slice(1, -1).reverse()]
}

/** The corners of a line icon, as CSS `polygon()` takes them. Undefined: there is no such icon. */
export function iconShape(name: string) {
  const icon = icons.icons[icons.aliases?.[name]?.parent ?? name]
  if (!icon) return undefined
  const corners = outline(icon.body).map(point => point.map(at => `${+((at / side) * 100).toFixed(1)}%`).join(' '))
  return corners.filter((corner, i) => corner !== corners[i - 1]).join(',')
}
