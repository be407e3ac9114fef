import type { Plugin, Rolldown } from 'vite'

/** Most starts lead to the home tab: its scripts and styles load together with the app's own, not after them. */
export const firstPage = (page: string): Plugin => ({
  name: 'first-page',
  apply: 'build',
  transformIndexHtml: {
    order: 'post',
    handler(html, { bundle = {} }) {
      const chunks = Object.values(bundle).filter((file): file is Rolldown.OutputChunk => file.type === 'chunk')
      const needed = new Set<string>()
      const need = (chunk: Rolldown.OutputChunk | undefined) => {
        if (!chunk || needed.has(chunk.fileName)) return
        needed.add(chunk.fileName)
        for (const css of chunk.viteMetadata?.importedCss ?? []) needed.add(css)
        for (const file of chunk.imports) need(chunks.find(({ fileName }) => fileName === file))
      }
      need(chunks.find(({ facadeModuleId }) => facadeModuleId?.endsWith(page)))
      return [...needed]
        .filter(file => !html.includes(file))
        .map(file => ({
          tag: 'link',
          attrs: file.endsWith('.css')
            ? { rel: 'preload', as: 'style', crossorigin: true, href: `/${file}` }
            : { rel: 'modulepreload', crossorigin: true, href: `/${file}` },
          injectTo: 'head',
        }))
    },
  },
})
