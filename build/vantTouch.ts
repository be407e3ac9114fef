import type { Plugin } from 'vite'

const own = `${import.meta.dirname}/../src/kit/vantTouch.ts`

/** Gives Vant's controls the app's `useTouch`. The slider keeps Vant's: it measures itself in px of the screen too. */
const redirect = {
  name: 'vant-touch',
  resolveId: {
    filter: { id: /\/use-touch\.mjs$/ },
    handler: (_: string, importer = '') => (/\/vant\/es\/(?!slider\/)/.test(importer) ? own : undefined),
  },
} satisfies Plugin

export const vantTouch = (): Plugin => ({
  ...redirect,
  enforce: 'pre',
  // The dev server bundles Vant beforehand, without the app's plugins.
  config: () => ({ optimizeDeps: { rolldownOptions: { plugins: [redirect] } } }),
})
