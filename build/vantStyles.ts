import { readdirSync, readFileSync } from 'node:fs'
import type { Plugin } from 'vite'

const id = 'virtual:vant-styles'

export function usedControls() {
  const files = (readdirSync('src', { recursive: true }) as string[]).filter(file => /\.(vue|ts)$/.test(file))
  const uses = files.flatMap(file => [
    ...readFileSync(`src/${file}`, 'utf8').matchAll(/<van-([a-z-]+)|'vant\/es\/([a-z-]+)\/style/g),
  ])
  return new Set(uses.map(([, tag, imported]) => tag ?? imported))
}

/**
 * Puts the styles of every Vant control that the app uses into the app's one sheet. They set variables on the root, so each
 * one that arrived with a later page would have all mounted pages styled and laid out anew.
 */
export const vantStyles = (): Plugin => ({
  name: 'vant-styles',
  resolveId: { filter: { id: new RegExp(`^${id}$`) }, handler: () => `\0${id}` },
  load: {
    filter: { id: new RegExp(`${id}$`) },
    handler() {
      if (this.environment.mode !== 'build') return ''
      return [...usedControls()].map(name => `import 'vant/es/${name}/style'`).join('\n')
    },
  },
  // A centred popup is as wide as its content, unless a class names its width: Vant's rule must outrank none.
  transform: {
    filter: { id: /\/vant\/es\/popup\/index\.css/ },
    handler(css) {
      const rule = '.van-popup--center{'
      if (!css.includes(rule)) return this.error('Vant styles its centred popups in a new way')
      return css.replace(rule, ':where(.van-popup--center){')
    },
  },
})
