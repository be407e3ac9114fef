/*
 * Invents a believable past for each wallet and joins it with the real ledger into one statement
 * per currency. Each currency has its own way of drafting lines, and one line in each is worked
 * out as a remainder so that the sum meets the opening balance exactly. The drafts are made on a
 * user's first request, numbered together and kept, so later requests find the same lines under
 * the same ids. Times are placed relative to the present month, so the past moves with the clock.
 */
import type { BankAccount } from '@/common/money/withdrawal'
import { ledger, openingBalances, type Currency, type LedgerLine, type Sale } from '../../core/money'
import type { Person } from '../../core/people'
import { byNewest, sumOfAmounts } from '../../core/rows'
import { memory } from '../../core/tables'
import { dateTime, day, minute } from '../../core/time'
import { isPartner } from '../earnings/sales'
import { catalogued, goods } from '../mall/goods'
import { awards, pastSignIns } from '../promotion/signIn/past'

/* The past months' lines. For each currency they add up to the opening balance, and never overdraw it. */

export interface StatementLine extends LedgerLine {
  /** Where an earlier withdrawal was paid to. */
  account?: BankAccount
}
/**
 * The three omitted fields are filled in by `historyOf`, once all of a user's lines are known.
 */
type Draft = Omit<StatementLine, 'id' | 'user' | 'currency'>

const months = 14
/** Users earn different amounts, so that nobody's income passes for another's. */
const totalIncomeOf = ({ id }: Person) => 1286040 + ((id - 1) % 100) * 100

const companies: BankAccount[] = [
  {
    company_name: '大理小满农业有限公司',
    open_bank: '大理农商银行下关支行',
    bank_no: '5300120000841726',
    role: '法人',
  },
  {
    company_name: '云南云岭茶业有限公司',
    open_bank: '云岭银行昆明翠湖支行',
    bank_no: '8710060000352918',
    role: '股东',
  },
]

/** The time at `part` (0 to 1) of a month in China's zone. The current month ends a moment ago. */
function during(monthsAgo: number, part: number) {
  const [year, month] = dateTime(Date.now()).split('-').map(Number) as [number, number]
  // Hour -8 in UTC is midnight in China. `Date.UTC` carries a negative month into the year before:
  // in February, 3 months ago gives month -2, which is November.
  const startOf = (ago: number) => Date.UTC(year, month - 1 - ago, 1, -8)
  // A past month ends where the next begins. The current one ends a minute ago, or halfway through
  // the time elapsed if it is under two minutes old, so no line lies in the future.
  const end = monthsAgo ? startOf(monthsAgo - 1) : Date.now() - Math.min(minute, (Date.now() - startOf(0)) / 2)
  return Math.round(startOf(monthsAgo) + part * (end - startOf(monthsAgo)))
}

/** Uneven amounts that add up to `total`. */
function split(total: number, count: number) {
  const weights = Array.from({ length: count }, (_, i) => 10 + ((i * 37) % 23))
  const unit = total / weights.reduce((sum, weight) => sum + weight)
  // Rounding to tens of cents can miss the total, and the first amount takes the difference. For
  // 1005 in 3 parts the weights 10, 24 and 15 give 210, 490 and 310, which is 5 too much, so the
  // first becomes 205.
  const amounts = weights.map(weight => Math.round((weight * unit) / 10) * 10)
  amounts[0]! += total - amounts.reduce((sum, amount) => sum + amount)
  return amounts
}

const goodsAt = (index: number, source = 'mall') => {
  const all = catalogued(source)
  return all[(index * 13) % all.length]!
}
/**
 * The date as six digits, then 4100 plus the index. Two purchases on one day need different
 * indexes to get different numbers.
 */
const serialAt = (at: number, index: number) => `CX${dateTime(at).slice(2, 10).replaceAll('-', '')}${4100 + index}`

/** A purchase that is about ten times what the user earns from it. */
export function saleFor(earned: number, at: number, index: number, source?: string): Sale {
  const { id, skus } = goodsAt(index, source)
  const { id: sku, price } = skus[0]!
  // An income of 480 at a price of 1500 gives 4800 / 1500 = 3.2, so 3 pieces. Goods dearer than
  // that still sell one.
  const count = Math.max(1, Math.round((earned * 10) / price))
  return { orderNumber: serialAt(at, index), buyer: [2, 4, 5, 8][index % 4]!, goods: id, sku, price, count }
}
export const incomeIntro = (sale: Sale) => `分享收益：${goods.get(sale.goods)!.title}`

const purchase = (cents: number, at: number, index: number): Draft => ({
  amount: -cents,
  why: `购买商品：${goodsAt(index).title}`,
  at,
  facts: { 订单编号: serialAt(at, index) },
})
/**
 * `account` is what makes the list of withdrawals recognise this line.
 */
const withdrawal = (cents: number, at: number, account: BankAccount): Draft => ({
  amount: -cents,
  why: '提现',
  at,
  account,
  facts: accountFacts(account),
})
/**
 * Shows just the last four digits: 5300120000841726 becomes 尾号1726.
 */
export const accountFacts = ({ company_name, open_bank, bank_no }: BankAccount) => ({
  企业名称: company_name,
  开户行: open_bank,
  账号: `尾号${bank_no.slice(-4)}`,
})

function balanceLines(user: Person) {
  const lines: Draft[] = []
  for (let ago = months - 1; ago >= 0; ago--) {
    const price = (index: number) => goodsAt(index).skus[0]!.price
    const returned = purchase(price(ago + 20), during(ago, 0.44), ago + 20)
    // The parts of the month set the order: the refund at 0.52 has to follow its purchase at 0.44,
    // and the recharge at 0.04 precedes them all.
    const moves: Draft[] = [
      purchase(price(ago), during(ago, 0.13), ago),
      { amount: -[1888, 6600, 880][ago % 3]!, why: '发红包', at: during(ago, 0.27) },
      returned,
      { amount: -returned.amount, why: '订单退款', isReturned: true, at: during(ago, 0.52), facts: returned.facts },
      { amount: 366 + ago * 47, why: '领红包', at: during(ago, 0.68) },
    ]
    if (ago % 3 === 1) moves.push(withdrawal(20000, during(ago, 0.81), companies[(ago + 1) % 2]!))
    // The recharge covers the month's spending, and leaves a little more than the opening balance.
    const spending = -sumOfAmounts(moves.filter(({ amount }) => amount < 0))
    // The first bound treats all spending as if it came before any money received, so the balance
    // can't dip below zero within the month. The second bound is the month's end. What earlier
    // months left over counts towards both.
    const missing = Math.max(spending, openingBalances.balance + 3000 - sumOfAmounts(moves)) - sumOfAmounts(lines)
    // Rounded up to whole hundreds of yuan, and at least one: 23450 cents become 30000, and a
    // negative need still becomes 10000.
    const amount = Math.max(1, Math.ceil(missing / 10000)) * 10000
    lines.push({ amount, why: '能量充值', at: during(ago, 0.04), facts: { 支付方式: '微信支付' } }, ...moves)
  }
  // Every month ends at least 3000 cents above the opening balance, so this remainder is a payment
  // that brings the sum down to it exactly.
  lines.push({ amount: openingBalances.balance - sumOfAmounts(lines), why: '到店买单', at: during(0, 0.93) })
  if (user.id === 2201)
    for (let i = 0; i < 2000; i++) {
      // `i >> 1` gives both lines of a pair the same amount: 100 and -100, then 137 and -137. The
      // credit comes first and each pair cancels out, so the opening balance still holds.
      const cents = 100 + (((i >> 1) * 37) % 900)
      lines.push({ amount: i % 2 ? -cents : cents, why: i % 2 ? '发红包' : '领红包', at: during(0, (i + 1) / 2001) })
    }
  return lines
}

function incomeLines(user: Person) {
  const totalIncome = totalIncomeOf(user)
  // Six incomes a month. The last, at 0.995, has to come before the month's spending at 0.999,
  // which counts the income up to then.
  const parts = [0.07, 0.21, 0.38, 0.59, 0.76, 0.995]
  const earned = split(totalIncome, months * parts.length).map((amount, i): Draft => {
    const at = during(months - 1 - Math.floor(i / parts.length), parts[i % parts.length]!)
    const sale = saleFor(amount, at, i, 'daili')
    return { amount, why: incomeIntro(sale), at, sale }
  })
  const spent: Draft[] = []
  for (let ago = months - 1; ago > 0; ago--) {
    const at = during(ago, 0.999)
    // The last month leaves what the current one doesn't bring.
    const left =
      ago === 1
        ? totalIncome - openingBalances.promotion + sumOfAmounts(spent)
        : Math.floor((sumOfAmounts(earned.filter(line => line.at < at)) + sumOfAmounts(spent)) / 10000) * 10000
    // In earlier months whole hundreds of yuan leave: of 123456 cents, 120000 go and 3456 stay.
    // Month 1 takes what makes all spending equal the total income less the opening balance.
    // Partners withdraw the money, others shop with it.
    spent.push(isPartner(user) ? withdrawal(left, at, companies[(ago + 1) % 2]!) : purchase(left, at, ago + 40))
  }
  return [...earned, ...spent]
}

const commissionLines = () =>
  split(openingBalances.commission, 24).map((amount, i): Draft => {
    // The newest line is a minute old, and the steps of 2 days and 47 minutes take the 24 lines
    // back about 47 days.
    const at = Date.now() - minute - i * (day * 2 + 47 * minute)
    return { amount, why: i % 3 ? '直客佣金' : '社群佣金', at, sale: saleFor(amount, at, i) }
  })

function pointsLines(user: Person) {
  const lines = pastSignIns(user.id).flatMap(({ at, streak }, i): Draft[] => {
    // A draw costs 5 points, and eight prizes add up to 40, so a full round breaks even. A prize
    // of 0 gets no line.
    const prize = [2, 0, 1, 10, 5, 2, 0, 20][i % 8]!
    return [
      { amount: awards[streak - 1]!, why: `连续签到${streak}天`, at },
      { amount: -5, why: '积分抽奖', at: at + 3 * minute },
      ...(prize ? [{ amount: prize, why: '抽奖获得', at: at + 3 * minute }] : []),
    ]
  })
  return [
    { amount: openingBalances.points - sumOfAmounts(lines), why: '积分充值', at: Date.now() - 60 * day },
    ...lines,
  ]
}

const histories = memory('wallet histories', () => new Map<number, StatementLine[]>())

function historyOf(user: Person) {
  if (user.newcomer) return []
  if (!histories().has(user.id)) {
    const drafts = {
      balance: balanceLines(user),
      promotion: incomeLines(user),
      commission: commissionLines(),
      points: pointsLines(user),
    }
    // Numbering runs across all four currencies, balance first, so an id is unique within a user's
    // history. Different users share the same ids, which is why a lookup starts from one user's
    // statement.
    const lines = Object.entries(drafts).flatMap(([currency, lines]) =>
      lines.map(line => ({ ...line, user: user.id, currency: currency as Currency })),
    )
    // These ids stay clear of the ledger's.
    histories().set(
      user.id,
      lines.map((line, index) => ({ ...line, id: 800_000 + index })),
    )
  }
  return histories().get(user.id)!
}

/** Every movement of one of the user's balances, newest first. */
export const statementOf = (user: Person, currency: Currency): StatementLine[] =>
  [...historyOf(user), ...ledger.all].filter(line => line.user === user.id && line.currency === currency).sort(byNewest)
