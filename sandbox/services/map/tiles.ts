/*
 * Draws a map tile as an SVG string from the street grid and the block kinds of the made-up world.
 * The zoom decides how coarse the grid is; the tile's edges then decide which columns and rows are
 * drawn, and `corner` turns each grid point into pixels for blocks, streets and labels alike.
 * Everything follows from the arguments, so neighbouring tiles fit together without knowing of
 * each other.
 */
import { blockKind, blockSide, noise, streetName } from './places'

const colors = { ground: '#f3f1ec', built: '#e9e6df', green: '#d3eac6', water: '#b5d8f3', main: '#fde7ae' }
/** Every fifth street is a main road. Each step out leaves only the main roads of the step before. */
const mainEvery = 5

/** Lakes and mountains, as ellipses in degrees. */
const landscapes = [
  { color: colors.green, longitude: 100.09, latitude: 25.72, width: 0.045, height: 0.16 },
  { color: colors.water, longitude: 100.225, latitude: 25.79, width: 0.04, height: 0.15 },
  { color: colors.water, longitude: 120.138, latitude: 30.25, width: 0.011, height: 0.012 },
]

/**
 * Both ends are included: `range(0, 3)` has four numbers.
 */
const range = (from: number, to: number) => Array.from({ length: to - from + 1 }, (_, i) => from + i)

/** One 256 px tile of the usual web map, as SVG. */
export function drawTile(zoom: number, x: number, y: number) {
  // Web Mercator: `toX` and `toY` undo `longitudeAt` and `latitudeAt`, relative to this tile's
  // corner. At zoom 1, tile x = 1 starts at longitude 0, and `toX(0)` is 0.
  const tiles = 2 ** zoom
  const longitudeAt = (tileX: number) => (tileX / tiles) * 360 - 180
  const latitudeAt = (tileY: number) => (Math.atan(Math.sinh(Math.PI * (1 - (2 * tileY) / tiles))) * 180) / Math.PI
  const toX = (longitude: number) => (((longitude + 180) / 360) * tiles - x) * 256
  const toY = (latitude: number) =>
    (((1 - Math.asinh(Math.tan((latitude * Math.PI) / 180)) / Math.PI) / 2) * tiles - y) * 256

  // From zoom 14 on the level is 0 and a step is one block. Zooms 13 and 12 give level 1, steps of
  // 0.01 degrees; zoom 11 gives level 2.
  const level = Math.max(0, Math.ceil((14 - zoom) / Math.log2(mainEvery)))
  const step = blockSide * mainEvery ** level
  // One extra step on either side covers what the bend shifts across the edge. Latitude falls as y
  // grows, so the rows start from `y + 1`.
  const columns = range(Math.floor(longitudeAt(x) / step) - 1, Math.ceil(longitudeAt(x + 1) / step) + 1)
  const rows = range(Math.floor(latitudeAt(y + 1) / step) - 1, Math.ceil(latitudeAt(y) / step) + 1)

  /** A point of the grid in px. The grid is bent a little, so that it looks like a town. */
  function corner(column: number, row: number) {
    const [longitude, latitude] = [column * step, row * step]
    const bend = (along: number) => Math.sin(along * 700) * blockSide * 0.14
    return `${toX(longitude + bend(latitude)).toFixed(1)} ${toY(latitude + bend(longitude)).toFixed(1)}`
  }
  const patch = (column: number, row: number, width: number, height: number, color: string) =>
    `<path fill="${color}" d="M${corner(column, row)} ${corner(column + width, row)} ${corner(column + width, row + height)} ${corner(column, row + height)}z"/>`

  function block(column: number, row: number) {
    const kind = blockKind(column, row)
    if (kind !== 'built') return patch(column, row, 1, 1, colors[kind])
    if (zoom < 16) return ''
    // A side is 0.2 to below 0.33 of a block. The houses start at 0.13 and 0.55, so they can't
    // touch each other or leave the block.
    const size = (salt: number) => 0.2 + noise(column, row, salt) * 0.13
    return range(0, 3)
      .map(i =>
        patch(column + 0.13 + (i % 2) * 0.42, row + 0.13 + (i >> 1) * 0.42, size(i + 3), size(i + 7), colors.built),
      )
      .join('')
  }
  function streets(areMain: boolean, color: string, width: number) {
    const fits = (index: number) => (index % mainEvery === 0) === areMain
    const lines = [
      ...columns.filter(fits).map(column => rows.map(row => corner(column, row))),
      ...rows.filter(fits).map(row => columns.map(column => corner(column, row))),
    ]
    // Zoom 16 draws the given width and each further zoom 1.6 times as much. At 13 and below the
    // floor of 0.35 holds, which leaves a 7 px street 2.45 px.
    const scale = Math.max(0.35, 1.6 ** (zoom - 16))
    return `<path fill="none" stroke="${color}" stroke-width="${width * scale}" d="${lines.map(line => `M${line.join(' ')}`).join('')}"/>`
  }
  function label(column: number, row: number) {
    // Names every fourth block of a row, shifted by two from row to row: columns 0 and 4 in row 0,
    // 2 and 6 in row 1.
    if ((column + row * 2) % 4) return ''
    return `<text transform="translate(${corner(column + 0.5, row)})" y="3.5">${streetName(row)}</text>`
  }
  const landscape = ({ color, longitude, latitude, width, height }: (typeof landscapes)[number]) =>
    `<ellipse fill="${color}" cx="${toX(longitude)}" cy="${toY(latitude)}" rx="${toX(longitude + width) - toX(longitude)}" ry="${toY(latitude) - toY(latitude + height)}"/>`
  const everyBlock = (draw: (column: number, row: number) => string) =>
    columns.flatMap(column => rows.map(row => draw(column, row))).join('')

  // Later shapes cover earlier ones, so the order matters: lakes and mountains hide the streets
  // below them. Blocks and names need level 0, where an index counts single blocks.
  return [
    '<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 256 256" font-family="sans-serif" font-size="10" text-anchor="middle" fill="#9a9488">',
    `<path fill="${colors.ground}" d="M0 0h256v256H0z"/>`,
    level ? '' : everyBlock(block),
    streets(false, '#fff', 7),
    streets(true, colors.main, 10),
    zoom < 16 ? '' : everyBlock(label),
    ...landscapes.map(landscape),
    '</svg>',
  ].join('')
}
