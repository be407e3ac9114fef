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
export type TimeRange = { from: string; to: string }
type Limits = { first: TimeParts; last: TimeParts }

const daysIn = ([year, month]: TimeParts) => new Date(year!, month!, 0).getDate()
const numbersIn = (text: string, kind: TimeKind) => {
  const [from, to] = kinds[kind].range
  return (text.match(/\d+/g) ?? []).slice(0, to - from).map(Number)
}

/** Whole years, or the two times of `within`, which are texts of this kind. */
export function limitsOf(kind: TimeKind, years: YearRange, within?: TimeRange): Limits {
  const edge = (parts: TimeParts, text = '') => {
    const numbers = numbersIn(text, kind)
    return parts.toSpliced(kinds[kind].range[0], numbers.length, ...numbers)
  }
  return {
    first: edge([years[0], 1, 1, 0, 0, 0], within?.from),
    last: edge([years[1], 12, 31, 23, 59, 59], within?.to),
  }
}

/** A limit narrows a wheel only while all wheels before it stand at that limit. */
function boundsOf(at: number, parts: TimeParts, kind: TimeKind, { first, last }: Limits) {
  const [from] = kinds[kind].range
  const standsAt = (edge: TimeParts) => parts.slice(from, at).every((value, step) => value === edge[from + step])
  const least = [0, 1, 1, 0, 0, 0][at]!
  const most = [Infinity, 12, daysIn(parts), 23, 59, 59][at]!
  return { least: standsAt(first) ? first[at]! : least, most: standsAt(last) ? Math.min(most, last[at]!) : most }
}

/** Puts the wheels' values into `parts`, and keeps each within its bounds: 31 March turned to April is the 30th. */
export function withWheels(parts: TimeParts, kind: TimeKind, wheels: number[], limits: Limits): TimeParts {
  const turned = parts.toSpliced(kinds[kind].range[0], wheels.length, ...wheels)
  for (const [at, value] of turned.entries()) {
    const { least, most } = boundsOf(at, turned, kind, limits)
    turned[at] = Math.min(most, Math.max(least, value))
  }
  return turned
}

/** Reads a text of this kind. What it lacks is taken from the clock. */
export function readTime(text: string, kind: TimeKind, limits: Limits): TimeParts {
  const now = dayjs().format('YYYY M D H m s').split(' ').map(Number)
  return withWheels(now, kind, numbersIn(text, kind), limits)
}

/** Written from the numbers: a `Date` would move an hour that the phone's zone skips. */
export function writeTime(parts: TimeParts, kind: TimeKind) {
  const tokens = ['YYYY', 'MM', 'DD', 'HH', 'mm', 'ss']
  return kinds[kind].format.replace(/\w+/g, token => twoDigits(parts[tokens.indexOf(token)]!))
}

export function timeWheels(parts: TimeParts, kind: TimeKind, limits: Limits) {
  const wheels = units.map((unit, at) => {
    const { least, most } = boundsOf(at, parts, kind, limits)
    const values = Array.from({ length: most - least + 1 }, (_, step) => least + step)
    return { unit, value: parts[at]!, options: values.map(value => ({ value, text: twoDigits(value) })) }
  })
  return wheels.slice(...kinds[kind].range)
}
