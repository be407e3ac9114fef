import dayjs from 'dayjs'
import type { Period } from '.'

/** What `<DateFilter>` reports: the values of all its modes, and the mode that counts. */
export interface FilterChoice {
  datePopType: Period['type']
  year: number
  month: number
  start: string
  end: string
}

export function fromFilter({ datePopType: type, year, month, start, end }: FilterChoice): Period {
  if (type === 'day') return { type, start, end }
  return type === 'year' ? { type, year } : { type, year, month }
}

export type DatePart = string | number
/** What `<DateChoose>` reports. A range of days ends at `year1`, `month1`, `day1`. */
export type ChooserChoice =
  | { type: 'year'; year: DatePart }
  | { type: 'month'; year: DatePart; month: DatePart }
  | ({ type: 'day' } & Record<'year' | 'month' | 'day' | 'year1' | 'month1' | 'day1', DatePart>)

const joinDate = (...parts: DatePart[]) => parts.map(part => String(part).padStart(2, '0')).join('-')

export function fromChooser(choice: ChooserChoice): Period {
  if (choice.type === 'year') return { type: 'year', year: Number(choice.year) }
  if (choice.type === 'month') return { type: 'month', year: Number(choice.year), month: Number(choice.month) }
  const { year, month, day, year1, month1, day1 } = choice
  return { type: 'day', start: joinDate(year, month, day), end: joinDate(year1, month1, day1) }
}

/** The props that start `<DateChoose>` at a period. What the period leaves open is taken from today. */
export function toChooser(period: Period) {
  let start = period.type === 'day' ? dayjs(period.start) : dayjs().year(period.year)
  if (period.type === 'month') start = start.month(period.month - 1)
  return {
    dateType: period.type,
    dateYear: start.format('YYYY'),
    dateMonth: start.format('MM'),
    dateDay: start.format('DD'),
  }
}
