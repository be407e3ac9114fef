/** Amounts are calculated in whole cents to avoid rounding errors. The host sends and takes strings in yuan. */
export const toCents = (yuan: string | number | null | undefined) => {
  const cents = Math.round(Number(yuan || 0) * 100)
  return Number.isFinite(cents) ? cents : 0
}

/**
 * Whether a reply names an amount. One without it counts as lost where something is to be paid: `toCents` would make 0
 * of what is missing.
 */
export const isAmount = (yuan: unknown) => /\d/.test(String(yuan)) && Number.isFinite(Number(yuan))

/** 5990 → "59.90" */
export const yuan = (cents: number) => (cents / 100).toFixed(2)

/** Like `toCents`, but what is less than a cent falls away: 12.349 → 1234. */
export function floorCents(amount: string | number | null | undefined) {
  // `toFixed` removes the error of the multiplication, which makes 114.999… of 1.15.
  const cents = Math.floor(Number((Number(amount || 0) * 100).toFixed(4)))
  return Number.isFinite(cents) ? cents : 0
}

/** For display, without trailing zeros and never negative: 1250 → "12.5" */
export const toDecimal = (cents: number) => String(Math.max(0, cents) / 100)

/**
 * The cents of an amount that the user typed, or undefined unless it is plain digits with at most two decimals.
 * Where 0 is no amount either, test `!typedCents(text)`.
 */
export const typedCents = (text: string) => (/^(0|[1-9]\d*)(\.\d{1,2})?$/.test(text) ? toCents(text) : undefined)

/** Whether something else than a number from 0 was typed. An empty field may be left to the host. */
export const isWrongNumber = (text: string | number) => !(Number(text) >= 0)
