import { writeFileSync } from 'node:fs'
import { dirname } from 'node:path'
import type { Plugin } from 'vite'

/** Vant's icon font as a file of its own: inlined, it is 27 KB of the first style sheet. */
export const iconFont = (): Plugin => ({
  name: 'icon-font',
  enforce: 'pre',
  transform: {
    filter: { id: /vant\/es\/icon\/index\.css$/ },
    handler(css, id) {
      const font = /url\(data:font\/woff2;[^,]*,([^)]+)\)/.exec(css)?.[1]
      if (!font) return css
      writeFileSync(`${dirname(id)}/vant-icon.woff2`, font, 'base64')
      return css.replace(/src:url[^}]*/, 'src:url(./vant-icon.woff2) format("woff2");font-display:block')
    },
  },
})
