export const minute = 60_000
export const hour = 60 * minute
export const day = 24 * hour

/** As the host writes a time, in China's zone: "2026-04-08 09:30:00". Empty for what hasn't happened. */
export const dateTime = (at: number | undefined) =>
  at ? new Date(at + 8 * hour).toISOString().slice(0, 19).replace('T', ' ') : ''
/** "2026-04-08 09:30" */
export const minuteOf = (at: number | undefined) => dateTime(at).slice(0, 16)
/** "2026-04-08" */
export const dateOf = (at: number | undefined) => dateTime(at).slice(0, 10)
/** "2026-04" */
export const monthOf = (at: number) => dateTime(at).slice(0, 7)
export const dateInDays = (days: number) => dateOf(Date.now() + days * day)

/** Reads what `dateTime` or `minuteOf` writes. NaN for anything else. */
export const parseTime = (text: string) => Date.parse(`${text.replace(' ', 'T')}+08:00`)

/** Whole seconds since 1970; 0 for what hasn't happened. */
export const unixTime = (at = 0) => Math.floor(at / 1000)
export const nowInSeconds = () => unixTime(Date.now())
