import type { Plugin } from 'vite'

const copy = '?first-screen'
const firstScreenFolders = /\/src\/(kit|config|common|areas\/mall\/home)\//

/**
 * VueUse is a single module, and a module goes into one chunk: the entry would carry every function that any page uses.
 * The folders that the first screen draws on get a copy of their own, shaken down to the few that they call.
 */
export const firstScreenVueUse = (): Plugin => ({
  name: 'first-screen-vueuse',
  apply: 'build',
  enforce: 'pre',
  resolveId: {
    filter: { id: /^@vueuse\// },
    async handler(source, importer = '') {
      if (!firstScreenFolders.test(importer) && !importer.endsWith(copy)) return undefined
      const resolved = await this.resolve(source, importer)
      return resolved && { ...resolved, id: resolved.id + copy }
    },
  },
})
