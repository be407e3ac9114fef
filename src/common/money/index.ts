/** Amounts are calculated in whole cents to avoid rounding errors. The host sends and takes strings in yuan. */
export const toCents = (yuan: string | number | null | undefined) => {
  const cents = Math.round(Number(yuan || 0) * 100)
  return Number.isFinite(cents) ? cents : 0
}

/** 5990 → "59.90" */
export const yuan = (cents: number) => (cents / 100).toFixed(2)

/** For display: 1286040 → "12,860.40" */
export const readableYuan = (cents: number) => yuan(cents).replace(/\B(?=(\d{3})+\.)/g, ',')
