/*
 * Tests that amounts are cut, not rounded, to whole cents, and that typed text is read strictly.
 */
import { expect, test } from 'vitest'
import { floorCents, toDecimal, typedCents } from '@/common/money'

// 1.15 * 100 is 114.99999999999999 in floating point, so simply flooring it would lose a cent.
test.each([
  [1.15, '1.15'],
  ['12.349', '12.34'],
  ['12.50', '12.5'],
  [12, '12'],
  [99999.99, '99999.99'],
  [-3, '0'],
  ['free', '0'],
])('the amount %j is shown as %j', (amount, text) => expect(toDecimal(floorCents(amount))).toBe(text))

test('a typed amount is plain digits with at most two decimals', () => {
  expect(['5', '120.5', '120.55', '0', '0.00', '0.05'].map(typedCents)).toEqual([500, 12050, 12055, 0, 0, 5])
  const wrong = ['', '012', '00', '12.', '.5', '1.234', '-1', '+1', '1,000', '1e3', ' 1', '1\n']
  expect(wrong.filter(text => typedCents(text) !== undefined)).toEqual([])
})
