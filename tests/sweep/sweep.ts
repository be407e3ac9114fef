import { describe, test } from 'vitest'
import { listedPages } from '../../sandbox/core/pages'

const shardCount = 8
const ways = [
  'asListed',
  'returnedTo',
  'withoutInputs',
  'refused',
  'offline',
  'withOtherTypes',
  'afterAnotherUser',
] as const

/**
 * Declares the tests for one share of the listed pages. The sweep is split over several files so that workers share it
 * and none of them keeps a thousand apps in memory. Titles start with the sample's folder: `-t '^order'` runs one area.
 */
export function sweepShard(shard: number) {
  const pages = listedPages(location.origin)
  const boundary = (index: number) => Math.round((pages.length * index) / shardCount)
  // Imported by the first test that runs, so that a shard that is filtered out doesn't load the sandbox.
  let visits: typeof import('./visits') | undefined

  for (const page of pages.slice(boundary(shard - 1), boundary(shard)))
    describe(page.folder, () => {
      for (const way of ways)
        test.skipIf(way === 'afterAnotherUser' && !page.as)(`${page.name}: ${way}`, async () => {
          visits ??= await import('./visits')
          await visits[way](page)
        })
    })
}
