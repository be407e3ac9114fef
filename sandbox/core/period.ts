import { dateTime } from './time'

/** Whether a time lies in a `date_value`: a year, a month or a day, or two of them joined by ",". Empty: always. */
export function inPeriod(value: string | undefined, at: number) {
  const [from = '', to = from] = (value ?? '').replace(/-(\d)\b/g, '-0$1').split(',')
  const time = dateTime(at)
  return time >= from && time.slice(0, to.length) <= to
}
