/** A badge's number. */
export const cappedCount = (count: number) => (count > 99 ? '99+' : count)

/** 7.9 → "07" */
export const twoDigits = (count: number) => String(Math.floor(count)).padStart(2, '0')
