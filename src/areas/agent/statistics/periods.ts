import dayjs from 'dayjs'
import type { BlockPeriod, TimeType } from './api'

const formats = { day: 'YYYY-MM-DD', month: 'YYYY-MM' }

/** Today and this month. */
export const presentValues = (): Record<TimeType, string> => ({
  day: dayjs().format(formats.day),
  month: dayjs().format(formats.month),
})

/** The next or the previous day or month of the calendar, however many hours it has. */
export const stepPeriod = ({ time_type, time_value }: BlockPeriod, by: 1 | -1): BlockPeriod => ({
  time_type,
  time_value: dayjs(time_value).add(by, time_type).format(formats[time_type]),
})
