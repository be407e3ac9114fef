import type { Plugin } from 'vite'

const styles = `${import.meta.dirname}/../src/kit/styles.ts`

/** The sheets that come with a page's code load in the background, as the whole sheet does (`kit/styles`). */
export const pageSheets = (): Plugin => ({
  name: 'page-sheets',
  apply: 'build',
  transform: {
    filter: { id: /vite\/preload-helper/ },
    handler(code) {
      const start = 'link.href = dep.href'
      if (!code.includes(start)) return this.error('Vite loads the style sheets of pages in a new way')
      return `import { loadInBackground } from ${JSON.stringify(styles)}\n${code.replace(start, `if (isCss) loadInBackground(link); ${start}`)}`
    },
  },
})
