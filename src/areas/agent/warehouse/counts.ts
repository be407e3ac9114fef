/** A whole number from 1, as typed: no sign, no leading zero, no decimal point. */
export const isCount = (typed: string) => /^[1-9]\d*$/.test(typed)
