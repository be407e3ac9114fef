import { memory, table } from './tables'
import { people, type Person } from './people'
import { refuse, Refusal } from './refuse'

/* Balances are whole cents (coins: hundredths, points: whole units). Every change is recorded in the ledger. */
export type Currency = 'balance' | 'promotion' | 'coin' | 'points' | 'lucky' | 'commission' | 'sg_integral'
const names: Record<Currency, string> = {
  balance: '能量余额',
  promotion: '能量收益',
  coin: '澄币',
  points: '积分',
  lucky: '福包',
  commission: '分享佣金',
  sg_integral: '社群积分',
}
/** What everybody but a newcomer starts with. `areas/wallet/history.ts` has the lines that add up to it. */
export const openingBalances: Record<Currency, number> = {
  balance: 52000,
  promotion: 103860,
  coin: 50000,
  points: 3000,
  lucky: 6000,
  commission: 28650,
  sg_integral: 1280, // its lines are in `areas/community/points/statement.ts`
}

const balances = memory('balances', () => new Map<string, number>())

/** Somebody's purchase from which the user earns. */
export interface Sale {
  orderNumber: string
  buyer: number
  goods: number
  sku: number
  price: number
  count: number
}
export interface LedgerLine {
  id: number
  user: number
  currency: Currency
  amount: number
  why: string
  at: number
  /** Money that was the user's before, such as that of a refund: no income. */
  isReturned?: boolean
  sale?: Sale
  /** Further lines for the detail page, by title. */
  facts?: Record<string, string>
}
export const ledger = table<LedgerLine>('ledger')

export const balanceOf = ({ id, newcomer }: Person, currency: Currency) =>
  balances().get(`${currency} ${id}`) ?? (newcomer ? 0 : openingBalances[currency])

/**
 * Credits an amount, or debits a negative one. Refuses an overdraft. A new way for money to move gets a row in
 * `tests/seams/books.test.ts`.
 */
export function changeBalance(
  user: Person,
  currency: Currency,
  amount: number,
  why: string,
  details: Pick<LedgerLine, 'isReturned' | 'sale' | 'facts'> = {},
) {
  if (!Number.isSafeInteger(amount) || !(currency in names))
    throw new Error(`Not bookable: ${amount} ${currency}, ${why}`)
  const left = balanceOf(user, currency) + amount
  if (left < 0) refuse(`${names[currency]}不足`)
  balances().set(`${currency} ${user.id}`, left)
  ledger.add({ user: user.id, currency, amount, why, at: Date.now(), ...details })
}

/** Runs one call of the host. If that is refused, it must have cost nobody anything. */
export function audited<Result>(handle: () => Result) {
  const first = ledger.all.length
  try {
    return handle()
  } catch (error) {
    // Credits may stand: a call that finds a packet expired pays it back, and is then refused.
    const debit = error instanceof Refusal && ledger.all.slice(first).find(({ amount }) => amount < 0)
    throw debit ? new Error(`Refused with "${error.msg}" after taking money: ${debit.why}`) : error
  }
}

export const yuan = (cents: number) => (cents / 100).toFixed(2)

/* ---- WeChat Pay and Alipay ---- */

interface Bill {
  id: number
  /** 0: the payer has no account. */
  user: number
  amount: number
  /** Selects the `whenPaid` callback, which receives `ref`. */
  kind: string
  ref: string
  /** The payment provider. */
  by: string
  paid: boolean
  /** What the provider has given back to a payer without an account. */
  returned?: number
}
export const bills = table<Bill>('bills')
/** Callbacks for paid bills, by kind. Each area registers its own at import. One that refuses has the bill paid back. */
export const whenPaid: Record<string, (ref: string, bill: Bill) => unknown> = {}

/** Creates a bill and returns the order string that the app passes to the payment provider. */
export const openBill = (user: Person | undefined, amount: number, kind: string, ref: string | number, by = 'wxpay') =>
  `bill=${bills.add({ user: user?.id ?? 0, amount, kind, ref: String(ref), by, paid: false }).id}&amount=${yuan(amount)}`

/** The fields of an order string. A mini program's order is JSON, with that string in its `package`. */
export const readOrderString = (order: string) =>
  new URLSearchParams(order.startsWith('{') ? JSON.parse(order).package : order)

/** Pays back a bill, or a part of it, that has bought nothing. */
export function refundBill(bill: Bill, why: string, amount = bill.amount) {
  const payer = people.get(bill.user)
  if (payer) changeBalance(payer, 'balance', amount, why, { isReturned: true })
  else bill.returned = amount
}

/** The provider's payment notification. It may arrive twice. */
export function payBill(order: string) {
  const bill = bills.get(readOrderString(order).get('bill') ?? '') ?? refuse('订单不存在')
  if (bill.paid) return
  bill.paid = true
  try {
    audited(() => whenPaid[bill.kind]!(bill.ref, bill))
  } catch (error) {
    if (!(error instanceof Refusal)) throw error
    // What was bought went, or was paid otherwise, while the payment window was open.
    refundBill(bill, `${error.msg}，退回余额`)
  }
}
