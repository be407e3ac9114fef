/** The theme. Each colour is a class (`text-muted`, `bg-tint`) and a CSS variable (`var(--muted)`). */
export const colors = {
  ink: '#1f2329',
  /** Secondary text. */
  muted: '#5c626c',
  dim: '#8a8f99',
  /** Arrows, hints and disabled text. */
  faint: '#b9bdc4',
  /** The outline of a control; `line` divides rows. */
  edge: '#dcdde0',
  line: '#eeeff1',
  paper: '#f2f2f2',
  /** Fields, chips and quotes on a white card. */
  subtle: '#f4f5f7',
  /** Where content is still loading. */
  skeleton: '#eceef1',
  /** Prices, purchase buttons and important figures. */
  accent: '#e8442e',
  /** The light end of the accent gradient. */
  coral: '#f2613f',
  /** Behind accent text. */
  tint: '#fdeeeb',
  /** The top of a page with a warm header. */
  blush: '#fbdcd5',
  success: '#2ba245',
  info: '#3478f6',
  /** Membership. */
  gold: '#c8963e',
  /** Gifts and goods over a live's picture. */
  sunny: '#ffd24d',
  /** A notice is bronze text on cream. */
  bronze: '#7a5418',
  cream: '#fdf6e3',
  link: '#576b95',
  /** The user's own chat messages. */
  bubble: '#ffd9cf',
}
