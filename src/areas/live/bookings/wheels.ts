import { twoDigits } from '@/common/format/numbers'

const wheel = (count: number, step: number, unit: string) =>
  Array.from({ length: count }, (_, i) => twoDigits(i * step)).map(value => ({
    value,
    text: value + unit,
  }))

/** The wheels for seven days from `now` on, and their start: tomorrow at noon. A day's value is its date for the host. */
export function bookingWheels(now: number) {
  const days = Array.from({ length: 7 }, (_, i) => {
    const date = new Date(now + i * 86_400_000)
    const [month, day] = [date.getMonth() + 1, date.getDate()]
    return { value: `${date.getFullYear()}-${month}-${day}`, text: `${month}月${day}日` }
  })
  return { columns: [days, wheel(24, 1, '时'), wheel(12, 5, '分')], start: [days[1]!.value, '12', '00'] }
}

export const bookingTime = ([date, hour, minute]: string[]) => `${date} ${hour}:${minute}:00`
