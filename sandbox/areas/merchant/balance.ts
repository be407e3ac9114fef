import { refuse } from '../../core/refuse'
import { sumOfAmounts } from '../../core/rows'
import { table } from '../../core/tables'
import { day } from '../../core/time'
import type { Shop } from '../mall/shops'
import { orderNumber, orders, shopOf, toPay, type OrderRecord } from '../order/orders'
import { coverOf, orderOf, refunds, type Refund } from '../order/refund/refunds'
import type { Withdrawal } from '../wallet/withdrawals'

/*
 * A shop's money, in cents. Sales and refunds are derived from the orders, so they can't disagree with the buyers'
 * side: a sale is frozen from its payment until the buyer has received it, and a refund comes out of the same pot.
 */

export interface ShopMovement {
  kind: 'sale' | 'refund' | 'recharge' | 'withdrawal'
  amount: number
  why: string
  at: number
}

/** A movement that no order stands for. */
export interface Transfer extends ShopMovement {
  id: number
  shop: number
  request?: Pick<Withdrawal, 'account' | 'status'>
}

const teaHouseAccount = {
  company_name: '大理阿岚茶业有限公司',
  open_bank: '大理农村商业银行古城支行',
  bank_no: '5300120000935518',
  role: '法人',
}

export const transfers = table<Transfer>('shop transfers', () =>
  [30000, 12050, 50000].map((cents, index) => ({
    id: index + 1,
    shop: 2,
    kind: 'withdrawal',
    amount: -cents,
    why: '提现',
    at: Date.now() - (3 - index) * 17 * day,
    request: { account: teaHouseAccount, status: 'paid' },
  })),
)

/** The orders whose money went through the platform. */
export const paidOrdersOf = (shop: Shop) =>
  orders.filter(order => order.shop === shop.id && order.paidAt && !order.atShop)

/** Undefined while the order's money is frozen. */
const releasedAt = (order: OrderRecord) =>
  order.receivedAt ?? ([3, 4].includes(order.status) ? (order.shippedAt ?? order.paidAt) : undefined)

function movementsOfOrder(order: OrderRecord): ShopMovement[] {
  const number = orderNumber(order)
  const paidBack = refunds.filter(refund => refund.order === order.id && refund.state === 5)
  return [
    { kind: 'sale', amount: toPay(order), why: `订单${number}收入`, at: releasedAt(order) ?? order.paidAt! },
    ...paidBack.map(({ goods, refundedAt, appliedAt }) => ({
      kind: 'refund' as const,
      amount: -coverOf(order, goods).cents,
      why: `订单${number}退款`,
      at: refundedAt ?? appliedAt,
    })),
  ]
}

/** The movements of the withdrawable balance, newest first. */
export const movementsOf = (shop: Shop) =>
  [...paidOrdersOf(shop).filter(releasedAt).flatMap(movementsOfOrder), ...transfers.filter(row => row.shop === shop.id)]
    .filter(({ amount }) => amount)
    .toReversed()
    .toSorted((a, b) => b.at - a.at)

export function shopBalance(shop: Shop) {
  const movements = movementsOf(shop)
  const pending = paidOrdersOf(shop).filter(order => !releasedAt(order) && order.status !== 5)
  return {
    available: sumOfAmounts(movements),
    frozen: sumOfAmounts(pending.flatMap(movementsOfOrder)),
    income: sumOfAmounts(movements.filter(({ kind }) => kind === 'sale' || kind === 'refund')),
  }
}

/** Credits an amount, or debits a negative one. Refuses an overdraft. */
export function changeShopBalance(shop: Shop, transfer: Omit<Transfer, 'id' | 'shop' | 'at'>) {
  const { amount } = transfer
  if (amount < 0 && shopBalance(shop).available + amount < 0) refuse('可提现余额不足')
  transfers.add({ ...transfer, shop: shop.id, at: Date.now() })
}

/** Call it before a refund is decided. One that pays now, for a sale that is no longer frozen, needs the balance. */
export function checkRefundCovered(refund: Refund) {
  const order = orderOf(refund)
  const paysNow = refund.state === 4 || (refund.state === 1 && refund.type === 1)
  if (!paysNow || !releasedAt(order) || order.atShop) return
  if (shopBalance(shopOf(order)).available < coverOf(order, refund.goods).cents) refuse('店铺余额不足，请先充值')
}
