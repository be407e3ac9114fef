import { expect, test } from 'vitest'
import { deduct } from '@/areas/local/order/deductions'

const on = (maxMoney: number) => ({ isOn: true, maxMoney })
const off = (maxMoney: number) => ({ isOn: false, maxMoney })

test.each([
  ['coupon, points and lucky bags are taken in this order', 3000, [on(2000), on(10000)], [2000, 5000], 0],
  ['a row that is off shows what it could take', 3000, [off(2000), on(6000)], [2000, 6000], 1000],
  ['a coupon above the total leaves nothing', 12000, [on(2000), on(10000)], [0, 0], 0],
  ['a negative balance adds nothing to the bill', 0, [on(-500), on(115)], [-500, 115], 9885],
])('%s', (_, coupon, deductions, money, toPay) =>
  expect(deduct(10000, coupon, deductions)).toMatchObject({
    rows: money.map(money => ({ money })),
    toPay,
    saved: 10000 - toPay,
  }),
)
