import { expect, test } from 'vitest'
import { readTime, timeWheels, withWheels, writeTime } from '@/components/pickers/timeColumns'

const years = [1920, 2030] as const

test.each([
  ['date', '2024-03-31', [2024, 4, 31], '2024-04-30'],
  ['date', '2024-02-29', [2023, 2, 29], '2023-02-28'],
  ['date', '2041-05-06', [], '2030-05-06'],
  ['time', '09:05', [7], '07:05'],
  ['datetime', '1920-1-2 3:04:05', [], '1920-01-02 03:04:05'],
] as const)('a %s of %s with the wheels at %j is written %s', (kind, text, wheels, written) => {
  expect(writeTime(withWheels(readTime(text, kind, years), kind, [...wheels], years), kind)).toBe(written)
})

test('the wheel of days follows the month', () => {
  const [, , days] = timeWheels(readTime('2024-02-01', 'date', years), 'date', years)
  expect(days!.options.at(-1)!.value).toBe(29)
})
