import { expect, test } from 'vitest'
import { moveHandle, type Range } from '@/areas/video/publish/trim'

test.each<[name: string, before: Range, handles: Range, duration: number, after: Range]>([
  ['the start moves', [0, 6], [2.5, 6], 6, [2.5, 6]],
  ['the end moves, though the slider has rounded the start', [1.0099999, 6], [1.01, 4], 6, [1.0099999, 4]],
  ['a flick of the start stops a second before the end', [0, 6], [6, 6], 6, [5, 6]],
  ['the start does not pass the end', [1, 3], [3, 5], 6, [2, 3]],
  ['the end does not pass the start', [2, 5], [0.5, 2], 6, [2, 3]],
  ['a video shorter than a second stays whole', [0, 0.8], [0.4, 0.8], 0.8, [0, 0.8]],
])('%s', (_, before, handles, duration, after) => {
  expect(moveHandle(before, handles, duration)?.range).toEqual(after)
})
