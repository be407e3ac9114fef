import { defineConfig, presetWind3 } from 'unocss'
import { colors } from './src/kit/colors.ts'

const lengths = {
  w: 'width',
  h: 'height',
  text: 'font-size',
  pt: 'padding-top',
  pb: 'padding-bottom',
  mt: 'margin-top',
  top: 'top',
  bottom: 'bottom',
}
const outlined = 'tap rounded-full text-center bg-white border border-solid border-ink/15 disabled:op-45'
const pill = 'tap rounded-full text-center font-600 disabled:op-45'

export default defineConfig({
  configDeps: ['src/kit/colors.ts'],
  presets: [presetWind3()],
  theme: { colors },
  preflights: [
    {
      getCSS: () =>
        `:root{${Object.entries(colors)
          .map(([name, value]) => `--${name}:${value}`)
          .join(';')}}`,
    },
  ],
  // The page's zoom enlarges `px` everywhere, but not `rem` and the units of the screen on iPhones. A share of the
  // screen, such as `max-h-70vh`, stays one at every font size.
  postprocess: ({ entries }) => {
    for (const entry of entries)
      if (typeof entry[1] === 'string')
        entry[1] = entry[1]
          .replace(/([\d.]+)rem\b/g, (_, length) => `${Number(length) * 16}px`)
          .replace(/([\d.]+)(d?v[hw])\b/g, 'calc($1 * var(--$2) / var(--zoom, 1))')
  },
  // In an `@container` with as little room as a small phone has at a large font. In `em`, as on iPhones such a limit in
  // `px` ignores the page's zoom.
  variants: [
    name =>
      name.startsWith('cramped:')
        ? { matcher: name.slice('cramped:'.length), parent: '@container (width < 18.6em)' }
        : undefined,
  ],
  // The classes `i-ri-…` are icons, in the size and the colour of the text: see `build/icons.ts`.
  rules: [
    // The top of a page with a header of its own, unless that is a `<TitleBar>`.
    ['pt-status', { 'padding-top': 'var(--status-bar)' }],
    ['mt-status', { 'margin-top': 'var(--status-bar)' }],
    ['pb-safe', { 'padding-bottom': 'env(safe-area-inset-bottom)' }],
    // Lengths from a 750-wide design: `h-rpx-96`
    [
      /^(\w+)-rpx-(\d+)$/,
      ([, what, n]) => (what! in lengths ? { [lengths[what as 'w']]: `calc(${n} * var(--rpx))` } : undefined),
    ],
  ],
  shortcuts: {
    row: 'flex items-center',
    /** A white card with 12 px to the screen's edge and to the next card. */
    card: 'mx-3 mb-3 rounded-3 bg-white',
    'card-title': 'text-16px font-600',
    /** Stands on the grey above a list of cards. */
    'list-title': 'px-3 pt-1 pb-2.5 text-16px font-600',
    /** A `<TitleBar>` whose title has two phrases: they take a line each where one line is too short. */
    'slogan-bar': '[&_h1]:(lh-5 text-center whitespace-normal break-keep)',
    /** A row in a card; its divider stops at the padding. */
    line: 'flex items-center min-h-46px border-0 border-b border-solid border-line last:border-b-0',
    /** An amount, whose ￥ is drawn as narrow as a ¥. */
    yuan: 'tabular-nums [font-variant-east-asian:proportional-width]',
    price: 'yuan text-accent font-600',
    /** Press feedback for anything tappable. */
    tap: 'cursor-pointer select-none active:op-60 transition-opacity duration-100',
    main: `${pill} h-12 px-6 text-16px text-white bg-gradient-to-r from-coral to-accent`,
    ghost: `${pill} h-8 px-4 text-13px text-accent border border-solid border-accent`,
    /** A small button beside a `ghost` one. Its height and padding come from its place. */
    secondary: `${outlined} text-13px`,
    /** The button beside a `main` one. */
    'secondary-large': `${outlined} h-12 text-16px`,
    /** One of several options in a grid or a row. `aria-checked` or `aria-pressed` marks it. */
    chip: 'tap min-h-10 rounded-2 bg-subtle text-13px aria-checked:(bg-tint text-accent font-600) aria-pressed:(bg-tint text-accent font-600)',
    /** A word beside a name or a title. Its colours come from its place. */
    tag: 'px-1.5 rounded-1 text-11px lh-18px',
    /** A member's level. */
    'level-tag': 'gilded px-2 rounded-full text-11px lh-5',
    /** Says that a list in a sheet or a card is empty. A whole page has `<NoDataPlain>`. */
    'no-data': 'py-10 text-center text-14px text-dim',
    /** `min-h`: in an input of a fixed height Chromium draws Chinese text lower than its placeholder and its label. */
    field: 'min-h-11 px-3 rounded-2 bg-subtle text-15px',
    /** The label of a field that must be filled in. */
    required: "after:content-['*'] after:ml-0.5 after:text-accent",
    badge: 'min-w-4 px-1 h-4 lh-4 rounded-full bg-accent text-white text-10px text-center tabular-nums',
    /** White texts and icons over a film, which may be white too. */
    'on-film': '[text-shadow:0_0_2px_#000,0_0_5px_#000] [&_i]:[filter:drop-shadow(0_0_2px_#0009)]',
    gilded: 'text-bronze bg-gradient-to-r from-#fbe7b2 to-#f6c956',
    /** A placeholder for content that is loading. */
    skeleton: 'rounded-2 bg-skeleton animate-pulse',
    /** What a conversation says itself, between the messages. */
    'system-line':
      'w-fit max-w-85% mx-auto my-2 px-2.5 py-0.5 rounded-2.5 bg-white/60 text-12px text-dim text-center break-words',
    textOver: 'line-clamp-2',
    grayTheme: 'grayscale-100',
  },
})
