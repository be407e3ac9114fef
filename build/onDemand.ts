import type { Plugin } from 'vite'

/** Fails the build when the app's start or a page waits for one of these packages, which must load with `import()`. */
export const onDemand = (packages: string[]): Plugin => ({
  name: 'on-demand',
  apply: 'build',
  generateBundle(_, bundle) {
    const chunks = Object.values(bundle).filter(file => file.type === 'chunk')
    const starts = chunks.filter(({ isEntry, facadeModuleId }) => isEntry || facadeModuleId?.includes('/src/pages/'))
    for (const start of starts) {
      // A set visits what is added to it during the loop.
      const awaited = new Set([start])
      for (const { imports, moduleIds } of awaited) {
        const heavy = packages.find(name => moduleIds.some(id => id.includes(`/node_modules/${name}/`)))
        if (heavy) this.error(`${start.facadeModuleId} waits for ${heavy}. Load it with import() when it is used.`)
        for (const file of imports.map(name => bundle[name])) if (file?.type === 'chunk') awaited.add(file)
      }
    }
  },
})
