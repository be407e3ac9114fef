import type { Plugin } from 'vite'
import { usedControls } from './vantStyles.ts'

/**
 * Names the packages that only tags bring in. The dev server would discover them late, page by page, and then reload every
 * page that is open.
 */
export const devPackages = (): Plugin => ({
  name: 'dev-packages',
  apply: (_, { command, isPreview }) => command === 'serve' && !isPreview && !process.env.VITEST,
  config: () => ({
    optimizeDeps: {
      entries: ['index.html', 'src/components/**/*.vue'],
      include: ['vant/es', ...[...usedControls()].map(name => `vant/es/${name}/style/index`)],
    },
  }),
})
