/**
 * The theme. Each colour is a class (`text-muted`, `bg-tint`) and a CSS variable (`var(--muted)`); one that recurs gets
 * a name here. What is written in a colour has a contrast of 4.5 to 1, and so has white on it, except where its comment
 * says otherwise. The generated pictures follow a change at the next reload.
 */
export const colors = {
  ink: '#1f2329',
  /** Secondary text. */
  muted: '#5c626c',
  dim: '#6a6f79',
  /** Arrows and disabled text; too pale to be read. */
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
  accent: '#d12d17',
  /** The light end of the accent gradient. */
  coral: '#d63f1c',
  /** Behind accent text. */
  tint: '#fdeeeb',
  /** The top of a page with a warm header. */
  blush: '#fbdcd5',
  success: '#217d38',
  info: '#2467e0',
  /** Membership: icons and lines. Its text is bronze. */
  gold: '#c8963e',
  /** Gifts and goods over a live's picture. */
  sunny: '#ffd24d',
  /** Text of membership, and that of a notice on cream. */
  bronze: '#745014',
  cream: '#fdf6e3',
  link: '#4f618a',
  /** The user's own chat messages. */
  bubble: '#ffd9cf',
}
