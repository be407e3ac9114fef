import type { Plugin } from 'vite'

const copy = '?first-screen'
const firstScreen = /\/src\/(kit|config|common|areas\/mall\/home|areas\/wallet\/moneyInfo\.ts)/

/**
 * VueUse is a single module, and a module goes into one chunk: the entry would carry every function that any page uses.
 * What the first screen draws on gets a copy of its own, shaken down to the few functions that it calls.
 */
export const firstScreenVueUse = (): Plugin => ({
  name: 'first-screen-vueuse',
  apply: 'build',
  enforce: 'pre',
  resolveId: {
    filter: { id: /^@vueuse\// },
    async handler(source, importer = '') {
      if (!firstScreen.test(importer) && !importer.endsWith(copy)) return undefined
      const resolved = await this.resolve(source, importer)
      return resolved && { ...resolved, id: resolved.id + copy }
    },
  },
  generateBundle(_, bundle) {
    const chunks = Object.values(bundle).filter(file => file.type === 'chunk')
    const entry = chunks.find(({ isEntry }) => isEntry)!
    const awaited = chunks.filter(chunk => chunk === entry || entry.imports.includes(chunk.fileName))
    const ids = awaited.flatMap(({ moduleIds }) => moduleIds)
    const whole = ids.find(id => /\/@vueuse\/core\/[^?]*$/.test(id))
    const importers = whole ? this.getModuleInfo(whole)!.importers.filter(id => ids.includes(id)) : []
    if (whole) this.error(`The first screen gets all of VueUse. Add to \`firstScreen\`: ${importers.join(', ')}`)
  },
})
