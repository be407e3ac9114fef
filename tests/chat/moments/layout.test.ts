/*
 * Pins down when a moment's text folds and how large a picture is drawn.
 */
import { expect, test } from 'vitest'
import { fitPicture, isLongText } from '@/areas/chat/moments/layout'

// A wide character counts two units and an emoji four, so 45 emoji make exactly 180 and stay
// unfolded.
test.each([
  ['字'.repeat(90), false],
  [`${'字'.repeat(90)}a`, true],
  ['aｶ'.repeat(90), false],
  ['😀'.repeat(45), false],
  ['😀'.repeat(46), true],
])('a text folds above 180 units (case %#)', (text, folds) => {
  expect(isLongText(text)).toBe(folds)
})

// In the list the tall poster ends at 175 × 300: the lower cap cuts its height without narrowing
// it.
test.each([
  ['list', [400, 300], false, [400, 300]],
  ['list', [1000, 500], false, [500, 250]],
  ['list', [1000, 800], false, [500, 400]],
  ['list', [500, 1000], false, [175, 350]],
  ['list', [500, 1000], true, [175, 300]],
  ['detail', [400, 300], false, [400, 300]],
  ['detail', [1000, 300], false, [500, 300]],
  ['detail', [1000, 500], false, [500, 350]],
  ['detail', [500, 1000], true, [175, 350]],
] as const)('%s: a picture of %j (poster: %s) is shown at %j', (variant, [width, height], isPoster, shown) => {
  expect(Object.values(fitPicture({ width, height }, variant, { isPoster }))).toEqual(shown)
})
