import { readdirSync } from 'node:fs'
import type { Plugin } from 'vitest/config'

/**
 * Limits Vitest's cache of compiled modules to the sandbox, which every test file imports whole. A component's output
 * depends on other files (prop types, auto-imports), which the cache wouldn't notice.
 */
export const testCache = (): Plugin => ({
  name: 'test-cache',
  configureVitest({ experimental_defineCacheKeyGenerator: addToKey, project }) {
    const sandbox = `${project.config.root}/sandbox/`
    // Cached modules hold resolved paths, and `./x` resolves differently once x.ts has become x/index.ts.
    const indexFiles = readdirSync(sandbox, { recursive: true, encoding: 'utf8' })
      .filter(file => file.endsWith('index.ts'))
      .join()
    // A glob's result changes when a file is added. Vitest knows that, but misses a call with a type argument.
    addToKey(({ id, sourceCode }) => id.startsWith(sandbox) && !sourceCode.includes('import.meta.glob') && indexFiles)
  },
})
