/* Checks and conversions of a request's fields, which arrive as strings. */

export const isMobile = (text = '') => /^1\d{10}$/.test(text)
/** A whole number from 1 up. */
export const isCount = (text: string) => /^[1-9]\d*$/.test(text)
/** An amount in yuan as whole cents. NaN if it is no number. */
export const toCents = (yuan: unknown) => Math.round(Number(yuan) * 100)
/** Whether a value passes a filter's field. An empty field lets everything pass. */
export const passes = (field: string | undefined, value: unknown) => !field || field === String(value)
