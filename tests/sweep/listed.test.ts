import { expect, test } from 'vitest'
import { listedPages } from '../../sandbox/core/pages'

test('every page file has a sample in a pages.ts of the sandbox, and every sample a page file', () => {
  const files = Object.keys(import.meta.glob('../../src/pages/**/*.vue'))
  const built = new Set(files.map(path => path.slice('../../src/'.length, -'.vue'.length)))
  const listed = new Set<string>(listedPages('').map(({ route }) => route))
  expect({
    notListed: [...built].filter(route => !listed.has(route)),
    notBuilt: [...listed].filter(route => !built.has(route)),
  }).toEqual({ notListed: [], notBuilt: [] })
})
