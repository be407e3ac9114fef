/** A badge's number. */
export const cappedCount = (count: number) => (count > 99 ? '99+' : count)

/** 7.9 → "07" */
export const twoDigits = (count: number) => String(Math.floor(count)).padStart(2, '0')

/** 12345 → "1.23万" */
export const formateNum = (n: number) =>
  n >= 1e8 ? `${(n / 1e8).toFixed(2)}亿` : n >= 1e4 ? `${(n / 1e4).toFixed(2)}万` : n
