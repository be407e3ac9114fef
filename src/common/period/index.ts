import dayjs from 'dayjs'

/** The period of a report. `month` is 1 to 12, days are "2025-06-01", and `lastYear` makes a range of years. */
export type Period =
  | { type: 'year'; year: number; lastYear?: number }
  | { type: 'month'; year: number; month: number }
  | { type: 'day'; start: string; end: string }

/** How a period travels to the host. */
export interface PeriodFields {
  date_type: Period['type']
  date_value: string
}

const plain = { monthValue: 'YYYY-M', month: 'YYYY年M月', day: 'YYYY.MM.DD', until: '-', dayType: 'day' } as const

/** Each family of reports writes months and days in its own way, both for the host and on the screen. */
const formats = {
  /** The logs that use `<DateFilter>`. */
  filter: plain,
  /** The logs that use `<MonthOrYearSheet>`. */
  sheet: plain,
  /** The logs that are read month by month, from a `<TimePicker>`. */
  month: { ...plain, monthValue: 'YYYY-MM', month: 'YYYY年MM月' },
  /** The dividend reports, which use `<DateChoose>`. */
  chooser: { monthValue: 'YYYY-MM', month: 'YYYY-MM', day: 'YYYY-MM-DD', until: '至', dayType: 'day' },
  /** The stock figures, whose host takes a range of days as a "month". */
  stock: { monthValue: 'YYYY-M', month: 'YYYY-M', day: 'YYYY-MM-DD', until: '—', dayType: 'month' },
} as const
export type PeriodFormat = keyof typeof formats
/** The formats for which `<PeriodPicker>` has a popup. */
export type PickerFormat = Exclude<PeriodFormat, 'stock'>

/** The years that the wheels of a report offer. */
export const reportYears = () => [2000, dayjs().year()] as const

export const dayText = (date: dayjs.ConfigType) => dayjs(date).format('YYYY-MM-DD')

/** The year, the month or the single day that holds `date`. */
export function periodAt(type: Period['type'], date: dayjs.ConfigType = Date.now()): Period {
  const at = dayjs(date)
  if (type === 'day') return { type, start: dayText(at), end: dayText(at) }
  return type === 'year' ? { type, year: at.year() } : { type, year: at.year(), month: at.month() + 1 }
}

const monthText = ({ year, month }: { year: number; month: number }, pattern: string) =>
  dayjs(new Date(year, month - 1)).format(pattern)
const yearsOf = ({ year, lastYear = year }: { year: number; lastYear?: number }) => [...new Set([year, lastYear])]

export function periodFields(period: Period, format: PeriodFormat = 'filter'): PeriodFields {
  const { monthValue, dayType } = formats[format]
  if (period.type === 'year') return { date_type: 'year', date_value: yearsOf(period).join() }
  if (period.type === 'month') return { date_type: 'month', date_value: monthText(period, monthValue) }
  return { date_type: dayType, date_value: `${period.start},${period.end}` }
}

export function periodLabel(period: Period, format: PeriodFormat = 'filter') {
  const { month, day, until } = formats[format]
  if (period.type === 'month') return monthText(period, month)
  const ends =
    period.type === 'year'
      ? yearsOf(period).map(year => `${year}年`)
      : [period.start, period.end].map(date => dayjs(date).format(day))
  return ends.join(until)
}
