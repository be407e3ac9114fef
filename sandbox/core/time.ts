export const minute = 60_000
export const hour = 60 * minute
export const day = 24 * hour

/** As the host writes a time, in China's zone: "2026-04-08 09:30:00". Empty for what hasn't happened. */
export const dateTime = (at: number | undefined) =>
  at ? new Date(at + 8 * hour).toISOString().slice(0, 19).replace('T', ' ') : ''
