import { existsSync } from 'node:fs'
import type { Plugin } from 'vite'
import { routes } from '../src/routes.ts'

/** Fails the build when a route has no page file. */
export const pageFiles = (): Plugin => ({
  name: 'page-files',
  apply: 'build',
  buildStart() {
    const missing = Object.keys(routes).filter(route => !existsSync(`src/${route}.vue`))
    if (missing.length) this.error(`These routes have no file under src:\n${missing.join('\n')}`)
  },
})
