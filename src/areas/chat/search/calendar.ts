export interface Month<Msg> {
  year: number
  /** 1 to 12. */
  month: number
  /** Blank cells, whose `day` is empty, fill the week from Monday up to day 1. `msg` is the day's earliest message. */
  days: { day: number | ''; msg?: Msg }[]
}

const dayKey = (date: Date) => `${date.getFullYear()}-${date.getMonth()}-${date.getDate()}`

/** Every month from that of the oldest message to the present one. `messages` come newest first. */
export function getDays<Msg extends { time: number }>(messages: Msg[], now = new Date()): Month<Msg>[] {
  // Of a day's messages the last entry wins, which is its earliest.
  const earliest = new Map(messages.map(message => [dayKey(new Date(message.time * 1000)), message]))
  const oldest = new Date(Math.min(now.getTime(), (messages.at(-1)?.time ?? Infinity) * 1000))
  const monthCount = (now.getFullYear() - oldest.getFullYear()) * 12 + now.getMonth() - oldest.getMonth() + 1

  return Array.from({ length: monthCount }, (_, offset) => {
    const first = new Date(oldest.getFullYear(), oldest.getMonth() + offset, 1)
    const [year, month] = [first.getFullYear(), first.getMonth()]
    const monthDays = new Date(year, month + 1, 0).getDate()
    const blanks = Array.from({ length: (first.getDay() + 6) % 7 }, () => ({ day: '' as const }))
    const days = Array.from({ length: monthDays }, (_, at) => ({
      day: at + 1,
      msg: earliest.get(dayKey(new Date(year, month, at + 1))),
    }))
    return { year, month: month + 1, days: [...blanks, ...days] }
  })
}
