import type { Plugin } from 'vite'
import { iconShape } from './iconShape.ts'

/**
 * Appends the shape of each `i-ri-…` class to the script that names it, so write the whole name there. An icon then
 * loads with the first page that shows it, and the first style sheet doesn't grow with the app.
 */
export const icons = (): Plugin => ({
  name: 'icons',
  enforce: 'post',
  transform: {
    filter: { id: /\/src\/.*\.(vue|ts)($|\?vue&type=(script|template))/, code: 'i-ri-' },
    handler(code) {
      const names = new Set([...code.matchAll(/\bi-ri-([a-z0-9-]+)/g)].map(([, name]) => name!))
      const calls = [...names].map(
        name => `__addIcon('${name}', '${iconShape(name) ?? this.error(`There is no icon "i-ri-${name}"`)}')`,
      )
      // Tests draw nothing; the names have been checked all the same.
      if (!calls.length || process.env.VITEST) return undefined
      return { code: [code, `import { addIcon as __addIcon } from '@/kit/icons'`, ...calls].join('\n'), map: null }
    },
  },
})
