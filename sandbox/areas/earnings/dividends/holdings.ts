import type { Person } from '../../../core/people'
import { sum } from '../../../core/rows'
import { table } from '../../../core/tables'
import { day } from '../../../core/time'
import { amountOf, isPartner, products, salesOf, settledAt, type Product, type Sale } from '../sales'

export const dividendOf = (sale: Sale) => Math.round(amountOf(sale) * 0.05)

/** The partner holds shares in every product; a holding's id is its product's. */
export const holdingsOf = (user: Person) => (isPartner(user) ? products : [])

/** The settled orders that earned the user a dividend, with the time at which they did. */
export const dividendsOf = (user: Person) =>
  salesOf(user).flatMap(sale => {
    const at = settledAt(sale)
    return at ? [{ product: sale.product, cents: dividendOf(sale), at }] : []
  })

export const earnedBy = (user: Person, held: Product[]) =>
  sum(dividendsOf(user), ({ product, cents }) => (held.includes(product) ? cents : 0))

export const dividendWithdrawals = table('dividend withdrawals', () =>
  products.slice(0, 3).map(({ id }, index) => ({
    id: index + 1,
    product: id,
    cents: 20000,
    at: Date.now() - (90 - index * 25) * day,
  })),
)

export const leftIn = (user: Person, held: Product) =>
  earnedBy(user, [held]) - sum(dividendWithdrawals.all, ({ product, cents }) => (product === held.id ? cents : 0))

/** Why a holding can't be withdrawn now; undefined if it can. */
export function obstacle(user: Person, held: Product) {
  if (held.id % 3 === 0) return '本季度考核业绩未达标，达标后即可提取'
  return leftIn(user, held) > 0 ? undefined : '暂无可提取的分红收益'
}

export const withdrawableIn = (user: Person, held: Product[]) =>
  sum(held, product => (obstacle(user, product) ? 0 : leftIn(user, product)))

/** Sales performance is counted in pieces. */
export const piecesOf = (sales: Sale[]) => sum(sales, ({ count }) => count)
export const salesIn = (user: Person, held: Product[]) => salesOf(user).filter(({ product }) => held.includes(product))
