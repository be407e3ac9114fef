import { documents } from '.'

export type Colours = [from: string, to: string]

interface SvgOptions {
  /** Of the root element, for what all shapes and texts inherit. */
  attributes?: string
  /** "image/png": the CDN rasterises the picture. */
  type?: string
  /** It has only its proportions, and takes its size from where it is shown. */
  scales?: boolean
}

/** Puts a drawn picture on the CDN, and returns its path. */
export function addSvg(
  path: string,
  width: number,
  height: number,
  content: string,
  { attributes = '', type = 'image/svg+xml', scales }: SvgOptions = {},
) {
  const size = `${scales ? '' : `width="${width}" height="${height}" `}viewBox="0 0 ${width} ${height}"`
  const font = 'font-family="PingFang SC, Noto Sans CJK SC, sans-serif"'
  documents.set(path, {
    type,
    text: `<svg xmlns="http://www.w3.org/2000/svg" ${size} ${font} ${attributes}>${content}</svg>`,
  })
  return path
}

/** Puts a picture with a diagonal gradient behind `content` on the CDN, and returns its path. */
export function addPicture(path: string, width: number, height: number, [from, to]: Colours, content = '') {
  const ground = `<linearGradient id="ground" x2="1" y2="1"><stop stop-color="${from}"/><stop offset="1" stop-color="${to}"/></linearGradient><path fill="url(#ground)" d="M0 0h${width}v${height}H0z"/>`
  return addSvg(path, width, height, ground + content, { attributes: 'font-weight="700"', scales: true })
}
export const discs = (x: number, y: number, fill: string) =>
  `<g fill="${fill}" opacity=".12"><circle cx="${x}" cy="${y}" r="190"/><circle cx="${x}" cy="${y}" r="120"/></g>`

/** Puts a tilted rubber stamp with a word of up to four characters on the CDN. */
export const addStamp = (path: string, word: string, colour: string) =>
  addPicture(
    path,
    200,
    200,
    ['#fff0', '#fff0'],
    `<g transform="rotate(-18 100 100)" fill="none" stroke="${colour}"><circle cx="100" cy="100" r="92" stroke-width="6"/><circle cx="100" cy="100" r="79" stroke-width="2" stroke-dasharray="5 5"/><g fill="${colour}" stroke="none" text-anchor="middle"><text x="100" y="114" font-size="${word.length > 3 ? 34 : 40}">${word}</text><text x="100" y="62" font-size="18">★ ★ ★</text><text x="100" y="152" font-size="18">★ ★ ★</text></g></g>`,
  )
