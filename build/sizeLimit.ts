import { gzipSync } from 'node:zlib'
import type { Plugin } from 'vite'

/** Fails the build when the scripts and styles that `index.html` waits for are larger than this, zipped. */
export const sizeLimit = (kilobytes: number): Plugin => ({
  name: 'size-limit',
  apply: 'build',
  writeBundle(_, bundle) {
    const contentOf = (file: (typeof bundle)[string]) => (file.type === 'chunk' ? file.code : file.source)
    const html = String(contentOf(bundle['index.html']!))
    const files = Object.values(bundle)
      .filter(({ fileName }) => /\.(js|css)$/.test(fileName) && new RegExp(`(src|href)="/${fileName}"`).test(html))
      .map(file => ({ name: file.fileName, size: gzipSync(contentOf(file)).length / 1024 }))
    const total = files.reduce((sum, { size }) => sum + size, 0)
    if (total <= kilobytes) return
    this.error(
      [
        `The first screen takes ${total.toFixed(1)} KB zipped; the limit is ${kilobytes} KB.`,
        ...files.map(({ name, size }) => `  ${name}: ${size.toFixed(1)} KB`),
        'Load what the home tab does not show at once with import() or defineAsyncComponent().',
      ].join('\n'),
    )
  },
})
