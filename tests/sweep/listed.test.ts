/*
 * Compares three sorted lists of routes: the keys of the route table, the .vue files under
 * src/pages and the sandbox's samples. Samples that share a route count once.
 */
import { expect, test } from 'vitest'
import { listedPages } from '../../sandbox/core/pages'
import { routes } from '../../src/routes'

test('every route has its page file, and a sample in a pages.ts of the sandbox', () => {
  const files = Object.keys(import.meta.glob('../../src/pages/**/*.vue'))
  const built = files.map(path => path.slice('../../src/'.length, -'.vue'.length))
  const listed = new Set(listedPages('').map(({ route }) => route))
  const all = Object.keys(routes).sort()
  expect({ built: built.sort(), listed: [...listed].sort() }).toEqual({ built: all, listed: all })
})
