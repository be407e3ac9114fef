import DOMPurify from 'dompurify'

// No classes or ids: with them the content could imitate the app's own UI.
const allowed = {
  ALLOWED_TAGS:
    'a abbr article audio b big blockquote br caption center cite code col colgroup dd del details div dl dt em figcaption figure font footer h1 h2 h3 h4 h5 h6 header hr i img ins li main mark ol p pre q rp rt ruby s section small source span strike strong sub summary sup table tbody td tfoot th thead tr u ul video'.split(
      ' ',
    ),
  ALLOWED_ATTR:
    'align alt bgcolor color colspan controls height href poster rowspan src start style title valign width'.split(' '),
  // They could change what a screen reader says, or what the app does at a touch.
  ALLOW_ARIA_ATTR: false,
  ALLOW_DATA_ATTR: false,
  RETURN_DOM_FRAGMENT: true as const,
}
/** A book keeps its fonts. It has no links, and nothing that unfolds and would change its pages. */
const allowedInBooks = { ...allowed, ADD_ATTR: ['face'], FORBID_ATTR: ['href'], FORBID_TAGS: ['details', 'summary'] }
/** The allowed inline styles: none that could move content out of its box. */
const allowedStyles =
  'background-color color font-size font-style font-weight text-align text-decoration text-indent vertical-align'.split(
    ' ',
  )
const boxStyles = 'margin-* padding-* border-*-width border-*-style border-*-color'.split(' ')
const sizeStyles = [
  'line-height',
  'width',
  ...['top', 'right', 'bottom', 'left'].flatMap(side => boxStyles.map(name => name.replace('*', side))),
]

/** Text that was copied from a web page brings its white background along. */
const isWhite = (colour: string) =>
  colour === 'white' ||
  (colour.startsWith('rgb') &&
    colour
      .match(/[\d.]+/g)!
      .slice(0, 3)
      .every(part => Number(part) > 240))

/** Reduces HTML from outside to what is safe to show. `keepsSizes` is for a text whose writer chose its sizes and spaces. */
export function cleanHtml(dirty: string, { book = false, keepsSizes = false } = {}) {
  const text = DOMPurify.sanitize(dirty, book ? allowedInBooks : allowed)!
  for (const element of text.querySelectorAll<HTMLElement>('[style]')) {
    const { style } = element
    // Word processors give every word a size. Body text takes the page's; only heading sizes are kept.
    const size = parseFloat(style.fontSize) * (style.fontSize.endsWith('pt') ? 4 / 3 : 1)
    if (!keepsSizes && !(size > 17 && size < 40)) style.fontSize = ''
    if (book && isWhite(style.backgroundColor)) style.backgroundColor = '' // bars on the reader's paper
    style.cssText = [...allowedStyles, ...(keepsSizes ? sizeStyles : [])]
      .map(name => `${name}:${style.getPropertyValue(name)}`)
      // Text that begins beside its box would be cut off.
      .filter(rule => !/^(text-indent|margin-\w+):-/.test(rule))
      .join(';')
  }
  return text
}
