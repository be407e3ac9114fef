/** Points or lucky bags: whether the buyer uses them, and the most that they may pay. All amounts are in cents. */
export interface Deduction {
  isOn: boolean
  maxMoney: number
}

/** Takes the coupon off the total, then each deduction in turn from what is left. One that is off shows what it could take. */
export function deduct(total: number, coupon: number, deductions: Deduction[]) {
  let toPay = Math.max(0, total - coupon)
  const rows = deductions.map(({ isOn, maxMoney }) => {
    const money = Math.min(toPay, maxMoney)
    // A balance can be negative.
    const row = { isOn: isOn && money >= 0, maxMoney, money }
    if (row.isOn) toPay -= money
    return row
  })
  return { rows, toPay, saved: total - toPay }
}
export type Amounts = ReturnType<typeof deduct>
