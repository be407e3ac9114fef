import { expect, test } from 'vitest'
import { nextAngle } from '@/areas/promotion/draw/wheel'
import { slowdownWaits } from '@/areas/promotion/points/gridSteps'

const eight = [10, 11, 12, 13, 14, 15, 16, 17].map(id => ({ id }))

test.each([
  ['the first draw', 0, eight, 13, 2677.5],
  ['a second draw, with the id as text', 2677.5, eight, '10', 5062.5],
  ['a third draw', 5062.5, eight, 17, 7897.5],
  ['a prize on two sectors takes the first', 0, [{ id: 1 }, { id: 2 }, { id: 1 }], 1, 2580],
  ['a prize on no sector ends on a line', 2677.5, eight, 99, 5040],
])('the wheel: %s', (_, from, sectors, prize, angle) => expect(nextAngle(from, sectors, prize)).toBe(angle))

test.each([
  [0, 1, 9, 300],
  [0, 0, 16, 475],
  [7, 0, 9, 300],
  [6, 2, 12, 375],
  [3, undefined, 9, 300],
])('the mark slows down from cell %s to %s in %s steps', (from, target, steps, lastWait) => {
  const waits = slowdownWaits(from, target)
  expect([waits.length, waits[0], waits.at(-1)]).toEqual([steps, 100, lastWait])
})
