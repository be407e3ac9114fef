/*
 * Turns statements into what the wallet's pages show: the overview, the paged logs and the detail
 * of a single entry. Handlers fetch one user's lines, filter them where the request asks for it,
 * and pass them on to be formatted. The detail derives the balance after a movement from the older
 * lines, so it needs the complete statement, newest first. Pending income takes the same path, but
 * has no such balance.
 */
import type { LogEntry } from '@/areas/wallet/api'
import { pageOf, type Handlers } from '../../core/handlers'
import { balanceOf, yuan, type LedgerLine, type Sale } from '../../core/money'
import { people, picture } from '../../core/people'
import { inPeriod } from '../../core/period'
import { refuse } from '../../core/refuse'
import { sumOfAmounts } from '../../core/rows'
import { dateOf, dateTime } from '../../core/time'
import { goods, skuName } from '../mall/goods'
import { statementOf } from './history'
import { pendingIncomeOf } from './pendingIncome'

/** A line belongs to the first category that fits it. */
const categories: { value: string; emoji: string; fits: (line: LedgerLine) => boolean }[] = [
  { value: '充值', emoji: 'credit-card', fits: ({ why }) => why === '能量充值' },
  { value: '提现', emoji: 'bank', fits: ({ why }) => why.startsWith('提现') },
  { value: '红包', emoji: 'red-envelope', fits: ({ why }) => why.includes('红包') },
  { value: '收益转入', emoji: 'money-bag', fits: ({ why }) => /分红|佣金|分享收益|直播/.test(why) },
  { value: '消费', emoji: 'shopping-bags', fits: ({ amount }) => amount < 0 },
  { value: '退款', emoji: 'package', fits: ({ isReturned }) => !!isReturned },
  { value: '其他', emoji: 'coin', fits: () => true },
]
/**
 * The last category fits everything, so there is a match for any line. The order decides: a red
 * envelope sent is 红包 although its amount is negative, and a refused withdrawal's return is 提现,
 * not 退款.
 */
const categoryOf = (line: LedgerLine) => categories.find(({ fits }) => fits(line))!

/**
 * Zero gets no plus sign.
 */
export const signed = (cents: number) => (cents > 0 ? '+' : '') + yuan(cents)
/**
 * Debits are skipped, not subtracted: 500 and -200 make an income of 500.
 */
const incomeOf = (lines: LedgerLine[]) => yuan(sumOfAmounts(lines.filter(({ amount }) => amount > 0)))
/**
 * The rows appear in the order in which the object's keys are written.
 */
const facts = (byTitle: Record<string, string>) => Object.entries(byTitle).map(([title, value]) => ({ title, value }))

const rowOf = (line: LedgerLine, origin: string) => ({
  id: line.id,
  icon: picture(line.sale ? goods.get(line.sale.goods)!.pictures[0]! : `pic/${categoryOf(line).emoji}.png`, origin),
  intro: line.why,
  created_at: dateTime(line.at),
  value: signed(line.amount),
})

function logOf(lines: LedgerLine[], page: string, origin: string) {
  // Just the rows are paged. The two sums below cover all the lines passed in, so they stay the
  // same from page to page.
  const paged = pageOf(lines, page, 20)
  return {
    ...paged,
    data: paged.data.map(line => rowOf(line, origin)),
    expend_amount: yuan(Math.abs(sumOfAmounts(lines.filter(({ amount }) => amount < 0)))),
    income_amount: incomeOf(lines),
  }
}

function orderOf(sale: Sale, origin: string): LogEntry['order_info'] {
  const sold = goods.get(sale.goods)!
  // The price and count come from the sale, and the name from the present goods. If the goods no
  // longer have that sku, its name is left empty.
  const sku = sold.skus.find(({ id }) => id === sale.sku)
  return {
    goods: {
      goods_id: sold.id,
      goods_image: picture(sold.pictures[0]!, origin),
      goods_name: sold.title,
      sku_name: sku ? skuName({ goods: sold, sku }) : '',
      goods_price: yuan(sale.price),
      goods_count: sale.count,
    },
    details: facts({ 订单编号: sale.orderNumber, 下单用户: people.get(sale.buyer)!.nickname }),
  }
}

/** `lines` are newest first. */
function entryOf(lines: LedgerLine[], id: string | undefined, origin: string, { isPending = false } = {}): LogEntry {
  // Ids arrive as text. The lines belong to one user and one currency, so an id from elsewhere is
  // refused as unknown.
  const line = lines.find(line => String(line.id) === id) ?? refuse('账单不存在')
  const { icon, intro, value, created_at } = rowOf(line, origin)
  // With the newest first, the slice from this line to the end holds it and everything older. For
  // amounts -500, 2000 and 3000, the middle line shows a balance of 5000 cents. A filtered list
  // would give a wrong sum here.
  const state: Record<string, string> = isPending
    ? { 当前状态: '等待买家确认收货' }
    : { 变动后余额: yuan(sumOfAmounts(lines.slice(lines.indexOf(line)))) }
  return {
    icon,
    intro,
    value,
    base_arr: facts({ 账单分类: categoryOf(line).value, 创建时间: created_at, ...state }),
    order_info: line.sale && orderOf(line.sale, origin),
    more_arr: facts(line.facts ?? {}),
  }
}

export const logActions = {
  'user_money/home': (_, { user }) => {
    // Money that comes back from a refused withdrawal is positive too, but it was counted when it
    // was earned.
    const income = statementOf(user, 'promotion').filter(({ isReturned }) => !isReturned)
    const today = dateOf(Date.now())
    const incomeIn = (period: string) => incomeOf(income.filter(({ at }) => inPeriod(period, at)))
    // The first seven characters of the date name the month, and `inPeriod` takes either form.
    const [todays, months] = [incomeIn(today), incomeIn(today.slice(0, 7))]
    return {
      balance: yuan(balanceOf(user, 'balance')),
      promotion: yuan(balanceOf(user, 'promotion')),
      promotion_freeze_income_amount: incomeOf(pendingIncomeOf(user)),
      promotion_today_income_amount: todays,
      promotion_month_income_amount: months,
      total_income_amount: incomeOf(income),
      today_income_amount: todays,
      month_income_amount: months,
      cheng_coin: String(balanceOf(user, 'coin') / 100),
      balance_cate_list: [{ value: '全部' }, ...categories].map(({ value }, key) => ({ key, value })),
    }
  },
  'user_money/balanceLog': ({ page, cate_id, date_value }, { user, origin }) => {
    // The overview lists 全部 as key 0 ahead of the categories, so theirs start at 1. Key 0, or no
    // key, finds nothing here and leaves the lines unfiltered.
    const category = categories[Number(cate_id) - 1]
    // Compares with the first category that fits. Calling the category's own `fits` would also
    // list red envelopes sent under 消费.
    const fits = (line: LedgerLine) => inPeriod(date_value, line.at) && (!category || categoryOf(line) === category)
    return logOf(statementOf(user, 'balance').filter(fits), page, origin)
  },
  'user_money/promotionLog': ({ page, keyword = '', date_value }, { user, origin }) => {
    // An empty keyword is part of every text, so it lets all lines through.
    const fits = ({ at, why, sale }: LedgerLine) =>
      inPeriod(date_value, at) && `${why} ${sale?.orderNumber ?? ''}`.includes(keyword.trim())
    return logOf(statementOf(user, 'promotion').filter(fits), page, origin)
  },
  'user_money/promotionFreezeLog': ({ page }, { user, origin }) => logOf(pendingIncomeOf(user), page, origin),
  'user_money/balanceShow': ({ id }, { user, origin }) => entryOf(statementOf(user, 'balance'), id, origin),
  'user_money/promotionShow': ({ id }, { user, origin }) => entryOf(statementOf(user, 'promotion'), id, origin),
  'user_money/promotionFreezeShow': ({ id }, { user, origin }) =>
    entryOf(pendingIncomeOf(user), id, origin, { isPending: true }),
} satisfies Partial<Handlers>
