import { readdirSync, readFileSync } from 'node:fs'
import type { Plugin } from 'vite'

const id = 'virtual:vant-styles'

/** The names of the Vant controls in the app's templates. */
export function usedControls() {
  const files = readdirSync('src', { recursive: true, encoding: 'utf8' }).filter(file => file.endsWith('.vue'))
  const tags = files.flatMap(file => [...readFileSync(`src/${file}`, 'utf8').matchAll(/<van-([a-z-]+)/g)])
  return new Set(tags.map(([, name]) => name!))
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
