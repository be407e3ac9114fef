/*
 * Answers the requests about share commission: figures by period, the statement, the list of
 * shared orders and the transfer into the spendable balance. Each request for orders or figures
 * builds the orders anew from up to three sources: other people's orders that carry the user's
 * share code, the settled lines of the commission statement, and a fixed set of invented open
 * orders. Orders that fell through are left out of the figures but can still be listed. Amounts
 * stay in cents until the answer is put together.
 */
import type { Figure, PeriodFigures } from '@/areas/wallet/commission/api'
import { pageOf, type Handlers } from '../../core/handlers'
import { balanceOf, changeBalance, yuan, type Sale } from '../../core/money'
import { picture, type Person } from '../../core/people'
import { inPeriod } from '../../core/period'
import { refuse } from '../../core/refuse'
import { sum, sumOfAmounts } from '../../core/rows'
import { dateOf, dateTime, day, hour, minute, monthOf } from '../../core/time'
import { readShareCode } from '../app/scan'
import { goods } from '../mall/goods'
import { shops } from '../mall/shops'
import { isService, orderNumber, ordersWhere } from '../order/orders'
import { saleFor, statementOf } from './history'
import { signed } from './logs'

/**
 * The order of these matters, since the order list reads its `status` as a position counted from
 * 1: "1" asks for 已付款 and "4" for 已失效.
 */
const states = ['已付款', '已收货', '已结算', '已失效'] as const
interface SharedOrder {
  id: number
  state: (typeof states)[number]
  /** The kind of commission. */
  why: string
  /**
   * The user's commission in cents. The value of the purchase itself comes from `sale`.
   */
  amount: number
  at: number
  sale: Sale
}

/** What others have paid for after they had followed one of the user's links. A tenth of it is expected. */
const invitedOrdersOf = (user: Person) =>
  ordersWhere(
    order =>
      order.paidAt &&
      order.user !== user.id &&
      order.shareCode &&
      readShareCode(order.shareCode).sharer === user.id &&
      !isService(order),
  ).map((order): SharedOrder => {
    // The first line stands for the whole order in `sale`, while the commission is a tenth of all
    // the cash paid, rounded down to a cent.
    const { goods, sku, price, count } = order.lines[0]!
    return {
      id: order.id,
      state: order.status === 5 || order.refund === 2 ? '已失效' : order.status < 3 ? '已付款' : '已收货',
      why: '直客佣金',
      amount: Math.floor(order.cash / 10),
      at: order.paidAt!,
      sale: { orderNumber: orderNumber(order), buyer: order.user, goods: goods.id, sku: sku.id, price, count },
    }
  })

/** The settled orders are the lines of the commission's statement; the others haven't brought anything yet. */
function ordersOf(user: Person): SharedOrder[] {
  const invited = invitedOrdersOf(user)
  // A newcomer has no past statement, so there may be no settled order, and `settled[0]!` below
  // needs one.
  if (user.newcomer) return invited
  // Lines without a `sale`, such as a transfer to the balance, are movements of money and give no
  // order.
  const settled = statementOf(user, 'commission').flatMap(({ sale, why, amount, at }, i): SharedOrder[] =>
    sale ? [{ id: 5000 + i, state: '已结算', why, amount, at, sale }] : [],
  )
  // The first open order is as old as the newest settled one, and each further one is 9 hours and
  // 13 minutes older. The sale index starts at 30 because the past settled lines use 0 to 23,
  // which keeps the order numbers apart.
  const open = Array.from({ length: 28 }, (_, i): SharedOrder => {
    const [amount, at] = [480 + ((i * 370) % 1900), settled[0]!.at - i * (9 * hour + 13 * minute)]
    // Checked first, so every seventh order has fallen through: 6, 13, 20 and 27. That leaves 13
    // paid and 11 received ones.
    const state = i % 7 === 6 ? '已失效' : i < 15 ? '已付款' : '已收货'
    return {
      id: 6000 + i,
      state,
      why: i % 3 === 1 ? '社群佣金' : '直客佣金',
      amount,
      at,
      sale: saleFor(amount, at, i + 30),
    }
  })
  return [...invited, ...settled, ...open]
}
const validOrdersOf = (user: Person) => ordersOf(user).filter(({ state }) => state !== '已失效')
const settledOf = (orders: SharedOrder[]) => yuan(sumOfAmounts(orders.filter(({ state }) => state === '已结算')))
const paidFor = ({ sale }: SharedOrder) => sale.price * sale.count

function byPeriod(user: Person, why: string, figuresOf: (orders: SharedOrder[]) => Figure[]): PeriodFigures {
  const dayAt = (ago: number) => dateOf(Date.now() - ago * day)
  const orders = validOrdersOf(user).filter(order => order.why === why)
  // `from` and `to` count days back from now, the earlier day first: 6 and 0 span today and the
  // six days before it, and 1 and 1 name yesterday alone.
  const between = (from: number, to: number) =>
    figuresOf(orders.filter(({ at }) => inPeriod(`${dayAt(from)},${dayAt(to)}`, at)))
  return { today: between(0, 0), yesterday: between(1, 1), sevenday: between(6, 0), thirtyday: between(29, 0) }
}
const earnings = (orders: SharedOrder[]) => [
  { title: '付款笔数', value: orders.length },
  { title: '付款预估收入', value: yuan(sumOfAmounts(orders)) },
  { title: '结算收入', value: settledOf(orders) },
]
/**
 * The first figure is derived, not counted: half the orders, rounded up, so 5 orders show 3
 * people. The second counts each buyer once.
 */
const newPeople = (title: string) => (orders: SharedOrder[]) => [
  { title, value: Math.ceil(orders.length / 2) },
  { title: '下单人数', value: new Set(orders.map(({ sale }) => sale.buyer)).size },
  { title: '成交金额', value: yuan(sum(orders, paidFor)) },
]

export const commissionActions = {
  'share/stat': (_, { user }) => {
    const orders = validOrdersOf(user)
    const thisMonth = orders.filter(({ at }) => inPeriod(monthOf(Date.now()), at))
    return {
      wallet: { share: yuan(balanceOf(user, 'commission')) },
      stat: [
        { title: '总收入', value: settledOf(orders) },
        { title: '总订单', value: orders.length },
        { title: '本月预估', value: yuan(sumOfAmounts(thisMonth)) },
        { title: '本月订单', value: thisMonth.length },
      ],
    }
  },
  'share/directRebate': (_, { user }) => byPeriod(user, '直客佣金', earnings),
  'share/channelRebate': (_, { user }) => byPeriod(user, '社群佣金', earnings),
  'share/inviteRegister': (_, { user }) => byPeriod(user, '直客佣金', newPeople('注册人数')),
  'share/directChannel': (_, { user }) => byPeriod(user, '社群佣金', newPeople('新增成员')),
  'share/withdraw': (_, { user }) => {
    // The whole commission moves at once. A balance of zero is refused here, so that no empty
    // lines reach the ledger.
    const cents = balanceOf(user, 'commission') || refuse('暂无可提现佣金')
    changeBalance(user, 'commission', -cents, '提现到能量余额')
    // The log sorts lines by their wording: 佣金 in this one puts it under 收益转入.
    changeBalance(user, 'balance', cents, '分享佣金转入')
    return null
  },
  'share/shareLog': ({ page }, { user }) =>
    pageOf(
      statementOf(user, 'commission').map(({ why, sale, amount, at }) => ({
        intro: why,
        order_sn: sale?.orderNumber ?? '',
        value: signed(amount),
        created_at: dateTime(at),
      })),
      page,
      15,
    ),
  'share/rebateOrderList': ({ page, status }, { user, origin }) =>
    pageOf(
      ordersOf(user)
        .map(order => {
          const { title, pictures, shop } = goods.get(order.sale.goods)!
          const goods_details = { gd_main_figure: picture(pictures[0]!, origin) }
          return {
            order_id: order.id,
            order_goods: [{ goods: { g_long_title: title, goods_details } }],
            shop: { shop_name: shops.get(shop)!.name },
            share_status_text: order.state,
            order_amount: yuan(paidFor(order)),
            share_total_amount: yuan(order.amount),
            share_source: order.why === '直客佣金' ? '直客' : '社群',
            share_time_text: dateTime(order.at),
          }
        })
        .filter(({ share_status_text }) => share_status_text === states[Number(status) - 1]),
      page,
    ),
} satisfies Partial<Handlers>
