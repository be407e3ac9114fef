import dayjs from 'dayjs'
import { twoDigits } from '@/common/format/numbers'

const units = ['年', '月', '日', '时', '分', '秒']

/** Each kind's wheels, as a range of `units`, and the text that it writes. */
const kinds = {
  month: { range: [0, 2], format: 'YYYY-MM' },
  date: { range: [0, 3], format: 'YYYY-MM-DD' },
  time: { range: [3, 5], format: 'HH:mm' },
  minute: { range: [0, 5], format: 'YYYY-MM-DD HH:mm' },
  datetime: { range: [0, 6], format: 'YYYY-MM-DD HH:mm:ss' },
} as const
export type TimeKind = keyof typeof kinds

/** Year, month (from 1), day, hour, minute and second. */
export type TimeParts = number[]
export type YearRange = readonly [first: number, last: number]

const daysIn = ([year, month]: TimeParts) => new Date(year!, month!, 0).getDate()
const bounds = (parts: TimeParts, years: YearRange): YearRange[] => [
  years,
  [1, 12],
  [1, daysIn(parts)],
  [0, 23],
  [0, 59],
  [0, 59],
]

/** Puts the wheels' values into `parts`, and keeps each within its bounds: 31 March turned to April is the 30th. */
export function withWheels(parts: TimeParts, kind: TimeKind, wheels: number[], years: YearRange): TimeParts {
  const turned = parts.toSpliced(kinds[kind].range[0], wheels.length, ...wheels)
  for (const [at, value] of turned.entries()) {
    const [least, most] = bounds(turned, years)[at]!
    turned[at] = Math.min(most, Math.max(least, value))
  }
  return turned
}

/** Reads a text of this kind. What it lacks is taken from the clock. */
export function readTime(text: string, kind: TimeKind, years: YearRange): TimeParts {
  const now = dayjs().format('YYYY M D H m s').split(' ').map(Number)
  const [from, to] = kinds[kind].range
  return withWheels(now, kind, (text.match(/\d+/g) ?? []).slice(0, to - from).map(Number), years)
}

/** Written from the numbers: a `Date` would move an hour that the phone's zone skips. */
export function writeTime(parts: TimeParts, kind: TimeKind) {
  const tokens = ['YYYY', 'MM', 'DD', 'HH', 'mm', 'ss']
  return kinds[kind].format.replace(/\w+/g, token => String(parts[tokens.indexOf(token)]).padStart(2, '0'))
}

export function timeWheels(parts: TimeParts, kind: TimeKind, years: YearRange) {
  const wheels = bounds(parts, years).map(([least, most], at) => ({
    unit: units[at]!,
    value: parts[at]!,
    options: Array.from({ length: most - least + 1 }, (_, step) => ({
      value: least + step,
      text: twoDigits(least + step),
    })),
  }))
  return wheels.slice(...kinds[kind].range)
}
