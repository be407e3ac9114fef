import { expect, test } from 'vitest'
import { limitsOf, readTime, timeWheels, withWheels, writeTime } from '@/components/pickers/timeColumns'

const years = [1920, 2030] as const

test.each([
  ['date', '2024-03-31', [2024, 4, 31], '2024-04-30'],
  ['date', '2024-02-29', [2023, 2, 29], '2023-02-28'],
  ['date', '2041-05-06', [], '2030-05-06'],
  ['time', '09:05', [7], '07:05'],
  ['datetime', '1920-1-2 3:04:05', [], '1920-01-02 03:04:05'],
] as const)('a %s of %s with the wheels at %j is written %s', (kind, text, wheels, written) => {
  const limits = limitsOf(kind, years)
  expect(writeTime(withWheels(readTime(text, kind, limits), kind, [...wheels], limits), kind)).toBe(written)
})

test.each([
  ['time', '09:01', '21:01', '08:30', '09:30'],
  ['time', '09:01', '21:01', '09:00', '09:01'],
  ['time', '09:01', '21:01', '21:30', '21:01'],
  ['time', '09:01', '21:01', '10:00', '10:00'],
  ['date', '1966-04-08', '2026-04-08', '2026-04-20', '2026-04-08'],
  ['date', '1966-04-08', '2026-04-08', '2026-03-20', '2026-03-20'],
  ['date', '1966-04-08', '2026-04-08', '1966-02-01', '1966-04-08'],
  ['month', '2000-01', '2026-04', '2026-07', '2026-04'],
] as const)('a %s from %s to %s that was %s opens at %s', (kind, from, to, text, shown) => {
  expect(writeTime(readTime(text, kind, limitsOf(kind, years, { from, to })), kind)).toBe(shown)
})

test('the wheel of days follows the month', () => {
  const limits = limitsOf('date', years)
  const [, , days] = timeWheels(readTime('2024-02-01', 'date', limits), 'date', limits)
  expect(days!.options.at(-1)!.value).toBe(29)
})
