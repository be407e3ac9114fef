import dayjs from 'dayjs'

/** Formats a time (in seconds or milliseconds) for a chat list. */
export function gettime(time: number | string) {
  const then = dayjs(String(time).length < 13 ? Number(time) * 1000 : Number(time))
  const now = dayjs()
  if (then.isSame(now, 'day')) return then.format(' H:mm')
  return then.format(then.isSame(now, 'year') ? 'M月DD日  H:mm' : 'YYYY-MM-DD  H:mm')
}

/** The time left until `time`, to the minute or to the hour. */
export function sumAge(time: number, unit: 'm' | 'h') {
  const minutes = Math.max(0, Math.floor((time - Date.now()) / 60_000))
  const hours = `${Math.floor(minutes / 1440)}天${Math.floor(minutes / 60) % 24}小时`
  return unit === 'm' ? `${hours}${minutes % 60}分钟` : hours
}

export function getByte(size: number) {
  if (size < 0) return ''
  if (size < 1024) return `${size}B`
  if (size < 1024 ** 2) return `${(size / 1024).toFixed(1)}KB`
  if (size < 1024 ** 3) return `${(size / 1024 ** 2).toFixed(1)}M`
  return `${(size / 1024 ** 3).toFixed(1)}G`
}

/** 3: a is later than b; 2: the same; 1: earlier. */
export const compareDate = (a: string, b: string) => (Math.sign(dayjs(a).diff(b)) + 2) as 1 | 2 | 3
