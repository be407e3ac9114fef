import type { Plugin } from 'vite'

/**
 * Chromium compiles a function on the main thread when it is first called, which is a tenth of the start's work. With
 * this comment at its top, a file is compiled whole in the background while it loads. Libraries that load later are
 * left out: most of their code never runs.
 */
export const eagerCompile = (): Plugin => ({
  name: 'eager-compile',
  apply: 'build',
  generateBundle: {
    order: 'post', // after Vite has put its preload lists at the top
    handler(_, bundle) {
      const chunks = Object.values(bundle).filter(file => file.type === 'chunk')
      const initial = chunks.filter(({ isEntry }) => isEntry).flatMap(entry => [entry.fileName, ...entry.imports])
      for (const chunk of chunks)
        if (initial.includes(chunk.fileName) || !chunk.moduleIds.some(id => id.includes('/node_modules/')))
          chunk.code = `//# allFunctionsCalledOnLoad\n${chunk.code}`
    },
  },
})
