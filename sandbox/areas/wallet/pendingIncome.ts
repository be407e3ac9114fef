import { balanceOf, changeBalance, ledger, type LedgerLine } from '../../core/money'
import { people, type Person } from '../../core/people'
import { orderNumber, orders, isService, type OrderRecord } from '../order/orders'
import { incomeIntro } from './history'

/** Who earns a tenth of a buyer's purchases, by the buyer's id. */
const inviters: Record<number, number> = { 1: 3, 2: 1 }

/** What a paid order on its way will bring. It follows from the order, so a refund takes it away. */
function pendingLine(order: OrderRecord): LedgerLine | undefined {
  const [user, amount] = [inviters[order.user], Math.floor(order.cash / 10)]
  if (!user || !amount || ![1, 2].includes(order.status) || order.refund === 2 || isService(order)) return undefined
  const { goods, sku, price, count } = order.lines[0]!
  const sale = { orderNumber: orderNumber(order), buyer: order.user, goods: goods.id, sku: sku.id, price, count }
  const at = order.paidAt ?? order.madeAt
  return { id: order.id, user, currency: 'promotion', amount, why: incomeIntro(sale), at, sale }
}

export const pendingIncomeOf = ({ id }: Person) =>
  orders
    .filter(order => inviters[order.user] === id)
    .flatMap(order => pendingLine(order) ?? [])
    .sort((a, b) => b.at - a.at)

/** Turns an order's pending income into income. Call it as the buyer confirms the receipt, before the status changes. */
export function releaseIncome(order: OrderRecord) {
  const line = pendingLine(order)
  if (line) changeBalance(people.get(line.user)!, 'promotion', line.amount, line.why, { sale: line.sale })
}

/** Takes back the refunded share of the income that an order has released, as far as the inviter still has it. */
export function reclaimIncome(order: OrderRecord, share: number) {
  const line = ledger.find(({ sale }) => sale?.orderNumber === orderNumber(order))
  if (!line) return
  const inviter = people.get(line.user)!
  const amount = Math.min(Math.round(line.amount * share), balanceOf(inviter, line.currency))
  if (amount) changeBalance(inviter, line.currency, -amount, `订单${order.id}退款，扣回收益`)
}
