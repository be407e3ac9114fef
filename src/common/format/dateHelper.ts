import dayjs from 'dayjs'

const momentOf = (time: number | string) => dayjs(String(time).length < 13 ? Number(time) * 1000 : Number(time))

/** Formats a time (in seconds or milliseconds) for a chat list. */
export function gettime(time: number | string, today?: string) {
  const then = momentOf(time)
  const now = dayjs(today)
  if (then.isSame(now, 'day')) return then.format(' H:mm')
  return then.format(then.isSame(now, 'year') ? 'M月DD日  H:mm' : 'YYYY-MM-DD  H:mm')
}

/** A message's time, if it came more than five minutes after the one before. */
export const getChatTime = (time: number | string, previous: number | string) =>
  momentOf(time).diff(momentOf(previous)) > 300_000 ? gettime(time) : undefined

export const getFormatTime = (seconds: number) => dayjs.unix(seconds).format('YYYY-MM-DD HH:mm:ss')
/** @public */
export const getAgeByBirthday = (birthday: string) => dayjs().diff(birthday, 'year')

const signs = '摩羯 水瓶 双鱼 白羊 金牛 双子 巨蟹 狮子 处女 天秤 天蝎 射手 摩羯'.split(' ')
/** For each month, the day on which its second sign begins. */
const signStarts = [20, 19, 21, 21, 22, 23, 23, 23, 23, 22, 22, 22]
export function getHoroscope(date: Date | string) {
  const day = dayjs(date)
  return `${signs[day.month() + Number(day.date() >= signStarts[day.month()]!)]}座`
}

/** The time left until `time`, to the minute or to the hour. */
export function sumAge(time: number, unit: 'm' | 'h', now = Date.now()) {
  const minutes = Math.max(0, Math.floor((time - now) / 60_000))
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
