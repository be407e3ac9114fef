/*
 * Drives the sandbox's money movements through its request handlers and compares one figure, the
 * platform's own cents, before and after. That figure is recomputed from the tables, so a cent
 * credited twice or lost shows up as a difference from the gain the case expects. The helpers form
 * a chain: `call` logs a user in and posts an action, `payBill` then plays the payment provider,
 * and `order` and `buy` build purchases out of both. The cases share the sandbox's tables, which
 * are reset before each test, so they may rely on fixed ids and on the last row being the one they
 * just made.
 */
import { beforeEach, expect, test } from 'vitest'
import { app, logIn, payBill, people, resetState } from '../../sandbox'
import { packets, familyGroupId } from '../../sandbox/areas/chat/redPackets/packets'
import { sampleQuote } from '../../sandbox/areas/college/cart'
import { sampleToken } from '../../sandbox/areas/college/students'
import { holdingsOf, leftIn, obstacle } from '../../sandbox/areas/earnings/dividends/holdings'
import { livePackets } from '../../sandbox/areas/live/money/packets'
import { anchorOf, runningLive } from '../../sandbox/areas/live/rooms'
import { goodsNamed } from '../../sandbox/areas/mall/goods'
import { shops } from '../../sandbox/areas/mall/shops'
import { shopBalance, transfers } from '../../sandbox/areas/merchant/balance'
import { shopWithdrawalsCard } from '../../sandbox/areas/merchant/panel'
import { fulfil, orders } from '../../sandbox/areas/order/orders'
import { agree, apply, payOut } from '../../sandbox/areas/order/refund/refunds'
import { applications } from '../../sandbox/areas/partner/applications/table'
import { cardFans } from '../../sandbox/areas/promotion/card/cards'
import { buyingGroups, offerOf } from '../../sandbox/areas/promotion/groupBuy/groups'
import { dissolve } from '../../sandbox/areas/promotion/groupBuy/settlement'
import { advanceRefund, membershipOf } from '../../sandbox/areas/promotion/membership/members'
import { earlierFriendOrders } from '../../sandbox/areas/promotion/redPacket/packets'
import { comments } from '../../sandbox/areas/reading/comments/tables'
import { refuseWithdrawal, withdrawals } from '../../sandbox/areas/wallet/withdrawals'
import { audited, balanceOf, bills, changeBalance, ledger } from '../../sandbox/core/money'
import { claimedCents, refundExpired } from '../../sandbox/core/packets'
import { refuse } from '../../sandbox/core/refuse'
import { sum } from '../../sandbox/core/rows'
import { day } from '../../sandbox/core/time'

/* Money neither appears nor vanishes in the sandbox: whatever is paid in is owed to somebody, or has bought something. */

const person = (id: number) => people.get(id)!

/** The platform's own money, in cents: what the providers have paid in, less all that belongs to others. */
function platformCents() {
  // An unpaid bill counts as 0, and money returned to the payer is taken off again. A paid bill of
  // 1230 cents with nothing returned adds 1230, and adds 0 once it is returned in full.
  const paidIn = sum(bills.all, ({ paid, amount, returned = 0 }) => (paid ? amount - returned : 0))
  // Points and lucky bags are left out on purpose of the sum: they are not owed in cash. That is
  // why buying points for 2.50 shows as a platform gain of 250.
  const wallets = (['balance', 'promotion', 'coin', 'commission'] as const).map(currency =>
    sum(people.all, owner => balanceOf(owner, currency)),
  )
  // Money must be counted in exactly one of these places at a time. An expired packet, a settled
  // group and a refused withdrawal therefore drop to 0, because by then their money has to be
  // found elsewhere, such as in a wallet. A shop's withdrawal is booked as a negative transfer, so
  // negating it gives the amount still owed: 750 cents for a request of 7.5.
  const ofOthers = [
    ...wallets,
    sum(shops.all.map(shopBalance), ({ available, frozen }) => available + frozen),
    sum([...packets.all, ...livePackets.all], packet => (packet.isExpired ? 0 : packet.total - claimedCents(packet))),
    sum(buyingGroups.all, group => (group.isSettled ? 0 : group.members.length * offerOf(group).price)),
    sum(withdrawals.all, ({ status, cents }) => (status === 'refused' ? 0 : cents)),
    sum(transfers.all, ({ request, amount }) => (request && request.status !== 'refused' ? -amount : 0)),
  ]
  // For a top-up of 12.30, both the money paid in and the user's wallet rise by 1230, so the
  // result does not change.
  return paidIn - sum(ofOthers, cents => cents)
}

/** The books also balance when nothing happens, so each case must add to these. */
const countMovements = () => ledger.all.length + transfers.all.length + bills.filter(({ paid }) => !!paid).length

/** The data of an action's reply; it fails on a refusal. */
async function call(id: number, action: string, fields: object = {}) {
  // Shop actions already carry their `business/` prefix, while the others live under `api/`. The
  // payment password goes along with each call, and stands before the spread so that a case can
  // override it.
  const reply = await app.request(`http://sandbox/${action.startsWith('business/') ? '' : 'api/'}${action}`, {
    method: 'POST',
    headers: { token: logIn(person(id)).token, 'content-type': 'application/json' },
    body: JSON.stringify({ pay_password: '111111', ...fields }),
  })
  // Refusals are told by the code inside the body, not by the HTTP status. Turning them into
  // exceptions keeps a refused step from passing as a case without effect, and lets the last tests
  // match the message.
  const { code, msg, data } = await reply.json()
  if (code !== 200) throw new Error(`${action}: ${msg}`)
  return data
}
/**
 * A whole request as a tuple, so that it can be built once and sent more than once.
 */
type Call = Parameters<typeof call>
const payAtProvider = async (...request: Call) => payBill(await call(...request))
/** Two payment windows are open for the same thing, and both are paid. */
async function payTwice(...request: Call) {
  // Both requests are finished while the array is being built, so the second window is open before
  // the first bill is paid. Asking and paying in turn would test something else: a request for a
  // thing already paid.
  for (const bill of [await call(...request), await call(...request)]) payBill(bill)
}

/** User 1 orders these goods, and gets the fields of the purchase's payment. */
async function order(goods: number[], source = 'mall') {
  // Goods are ordered one piece each, straight from their page rather than from the cart.
  const goods_arr = goods.map(goods_id => ({ goods_id, sku_id: 0, count: 1 }))
  const { order_key } = await call(1, 'order/confirmShow', { source, buy_type: 'now', goods_arr })
  // The key from the confirmation page ties the submission to what was shown there, so the two
  // calls cannot be swapped.
  const { main_orderid } = await call(1, 'order/confirmSubmit', { order_key, messages: [], live_history_id: '' })
  return { main_orderid, table: 'order' }
}
async function buy(pay_type: string, goods = [1]) {
  // The data is empty when a wallet pays, since the order is settled within the call. A bill comes
  // back for the provider's payment types and still has to be paid.
  const bill = await call(1, 'order/orderPay', { ...(await order(goods)), pay_type })
  if (bill) payBill(bill)
  // Relies on new orders being appended. If a purchase makes several orders, this is the last of
  // them.
  return orders.all.at(-1)!
}
async function buyAndReceive() {
  const bought = await buy('balance')
  // The goods must be sent before their receipt can be confirmed.
  fulfil(bought)
  await call(1, 'order_operate/confirmReceipt', { order_id: bought.id })
  return bought
}
/**
 * The refund's common fields; each case adds its own `type`.
 */
const wish = { reason: '其他', explanation: '不要了', pictures: [] }

async function signUp(pay_type: string) {
  // The quote's key and amount are sent back unchanged in the payment. The request is returned
  // instead of being sent, so that `payTwice` can use the same key for both windows.
  const { pay_uk, pay_amount } = await call(1, 'activity/genPaySubs', { activity_id: 12, count: 2 })
  return [1, 'activity/paySubs', { pay_uk, pay_amount, pay_type }] satisfies Call
}
const join = (group: number, pay_type: string) =>
  [1, 'goods_pin/pinJoin', { pin_init_id: group, address_id: 1, pay_type }] satisfies Call
const account = { company_name: '大理茶业', open_bank: '农商银行', bank_no: '5300', role: '法人' }
const inLive = { live_id: 2701 }
/**
 * Works on both packet tables, whichever of them the case has used.
 */
function expirePackets() {
  for (const table of [packets, livePackets]) {
    // The packets are aged before the refund runs; one sent a moment ago would otherwise not count
    // as expired.
    for (const packet of table.all) packet.sentAt -= day
    refundExpired(table)
  }
}

/** What happens, and the cents that the platform takes for what it sells itself, or gives as a reward (negative). */
type Case = [name: string, run: () => Promise<unknown>, platformGain?: number | (() => number)]

/**
 * Gains are in cents and default to 0. A function serves where the gain depends on an order that
 * exists only after the run.
 */
const cases: Case[] = [
  ['a top-up', () => payAtProvider(1, 'user_money/recharge', { amount: '12.30' })],
  ['a shop’s top-up', () => payAtProvider(4, 'business/shop_wallet/recharge', { shop_id: 2, amount: '66.6' })],
  ['points', () => payAtProvider(1, 'recharge/integralPayInfo', { amount: 250, pay_amount: '2.50' }), 250],

  ...['balance', 'promotion', 'wxpay', 'alipay'].flatMap((type): Case[] => [
    [`a purchase from two shops by ${type}`, () => buy(type, [2, 13])],
    [`a purchase by ${type}, refunded`, async () => agree(apply(await buy(type), { ...wish, type: 1 }))],
  ]),
  [
    'a purchase paid twice',
    async () => payTwice(1, 'order/orderPay', { ...(await order([2, 13])), pay_type: 'wxpay' }),
  ],
  [
    'a purchase in points and cash whose points are spent while the payment window is open',
    async () => {
      const payment = await order([62], 'integral')
      // Freight is set by hand so that the order has a cash part of at least 800 cents to pay at
      // the provider.
      orders.all.at(-1)!.freight = 800
      const bill = await call(1, 'order/orderPay', { ...payment, pay_type: 'wxpay' })
      // Takes exactly what is there, leaving 0 points. It must happen after the bill is made and
      // before it is paid, since the case is about the time between.
      changeBalance(person(1), 'points', -balanceOf(person(1), 'points'), 'Test')
      payBill(bill)
    },
  ],
  ['a receipt, which rewards the inviter', buyAndReceive, () => -Math.floor(orders.all.at(-1)!.cash / 10)],
  [
    'a return after the receipt',
    async () => {
      // The receipt alone costs the platform the inviter's reward, yet this case expects 0, so the
      // return has to recover the reward too.
      const refund = apply(await buyAndReceive(), { ...wish, type: 2 })
      agree(refund)
      payOut(refund)
    },
  ],
  [
    'a refund of one goods of two',
    async () => {
      const received = orders.get(2019)!
      // Naming one goods limits the refund to that line of the order.
      agree(apply(received, { ...wish, type: 1, goods: received.lines[0]!.goods.id }))
    },
  ],
  [
    'a local service with points and lucky bags, refunded',
    async () => {
      const fields = { goods_id: 9001, num: 2, is_points: 1, is_fubao: 1, pay_type: 1 }
      // This action wraps its result once more, hence the `data` inside the data that `call`
      // returns.
      const { data } = await call(1, 'nearby_order/nearByCommitOrder', fields)
      await payAtProvider(1, 'order/orderPay', { ...data, table: 'service_order', pay_type: 'wxpay' })
      agree(apply(orders.get(data.main_orderid)!, { ...wish, type: 1 }))
      // `platformCents` does not see these two currencies, so a refund that forgot them would pass
      // without this check.
      expect([balanceOf(person(1), 'points'), balanceOf(person(1), 'lucky')]).toEqual([3000, 6000])
    },
  ],
  [
    'a local shop’s bill',
    async () => {
      const { data } = await call(1, 'nearby_order/goPayBillCommitOrder', { shop_id: 7, total: '88.5' })
      await payAtProvider(1, 'order/orderPay', { ...data, table: 'service_order', pay_type: 'alipay' })
    },
  ],
  [
    'an agent’s purchase',
    async () => {
      // The agent's order comes back as `order_id`, but is paid as `main_orderid` with a table
      // name of its own.
      const { order_id } = await call(3, 'goods_shengou/shengouPay', { id: 701 })
      await payAtProvider(3, 'order/orderPay', { main_orderid: order_id, table: 'order_info', pay_type: 'wxpay' })
    },
  ],

  ['a place in a buying group', () => call(...join(1, 'balance'))],
  ['a place in a buying group, paid twice', () => payTwice(...join(1, 'wechat'))],
  ['a buying group that fails', async () => dissolve(buyingGroups.get(1)!)],
  [
    'a buying group that fills, which rewards the organiser and those without the goods',
    () => {
      // User 2 is seated without an action, so the 9900 cents that the place now counts for are
      // taken from the wallet by hand on the next line. User 1 then fills the group. The rewards
      // cost 500 for the organiser and 4 times 300 for the others, 1700 in total.
      buyingGroups.get(1)!.members.push({ user: 2, joinedAt: Date.now() })
      changeBalance(person(2), 'balance', -9900, 'Test')
      return call(...join(1, 'balance'))
    },
    -(500 + 4 * 300),
  ],

  ['an activity’s seats from the income', async () => call(...(await signUp('promotion'))), 33_600],
  ['an activity’s seats, paid twice', async () => payTwice(...(await signUp('wechat'))), 33_600],
  [
    'a course, paid twice',
    () =>
      payTwice(1, 'interest_classes/pay', {
        ics_token: sampleToken,
        pay_uk: sampleQuote.id,
        pay_amount: '380.00',
        pay_type: 'wechat',
      }),
    38_000,
  ],
  ['a membership, paid twice', () => payTwice(6, 'Vip/payVip', { realname: '白' }), 19_900],
  ['a membership’s refund', async () => advanceRefund(membershipOf(person(5))!), -19_900],
  [
    'welfare cards',
    () => payAtProvider(6, 'vip_card/recharge', { count: 3, pay_amount: '29.70', openid: 'openid-bound' }),
    2970,
  ],
  [
    'welfare cards bought through a share, which rewards the sharer',
    () => {
      // The sharer has to be recorded before the purchase. Of the 2970 cents paid, 300 go to user
      // 3 and 2670 remain.
      cardFans.add({ id: 6, sharer: 3, at: Date.now() })
      return payAtProvider(6, 'vip_card/recharge', { count: 3, pay_amount: '29.70', openid: 'openid-bound' })
    },
    2970 - 300,
  ],
  [
    'a partner’s fee, paid twice',
    () =>
      payTwice(1, 'partner_apply/pay', {
        pay_uk: applications.get(1)!.payKey,
        pay_amount: '3980.00',
        pay_type: 'wechat',
      }),
    398_000,
  ],
  ['a year card', () => call(1, 'book/yearCardPay', { pay_amount: '199.00', pay_type: 'balance' }), 19_900],
  [
    'a year card, paid twice',
    () => payTwice(1, 'book/yearCardPay', { pay_amount: '199.00', pay_type: 'alipay' }),
    19_900,
  ],
  [
    'a month card, paid twice',
    () => payTwice(1, 'book/monthCardPay', { book_id: 3, pay_amount: '30.00', pay_type: 'wechat' }),
    3000,
  ],
  [
    'a review’s reward',
    () => {
      // Somebody else's review, so that giver and receiver differ.
      const review = comments.find(({ kind, user }) => kind === 'book' && user !== 1)!
      return call(1, 'book/giveChengdou', { type_key: 'book_comment', type_val: review.id, amount: 10 })
    },
  ],

  ['coins', () => call(1, 'live/chengCoinRecharge', { amount: '6' })],
  ['a gift in coins', () => call(1, 'live/sendGift', { ...inLive, gift_id: 1, gift_count: 3 })],
  ['a gift in points', () => call(1, 'live/sendGift', { ...inLive, gift_id: 7, gift_count: 3 })],
  ['a reward in a live', () => call(1, 'live/giveRedbag', { ...inLive, amount: '6.66' })],
  [
    'a live’s packet, partly claimed and then expired',
    async () => {
      await call(anchorOf(runningLive(2701)!).id, 'live/sendRedbag', { ...inLive, amount: '10', count: 3 })
      // User 1 asks twice. As `call` throws on a refusal, the repeated claim must get a normal
      // reply, and the books must still balance.
      for (const id of [1, 1, 2]) await call(id, 'live/receiveRedbag', { redbag_id: livePackets.all.at(-1)!.id })
      expirePackets()
    },
  ],
  [
    'a friend’s packet, claimed',
    async () =>
      call(
        2,
        'chat_gift/getredbag',
        await call(1, 'chat_gift/sendredbag', { to_user_id: 2, money: '8.8', money_type: 3 }),
      ),
  ],
  [
    'a group’s packet, partly claimed and then expired',
    async () => {
      const fields = { gid: familyGroupId, total_amount: '10', total_count: 3, money_type: 1 }
      // The inner call runs first, and its reply is the body of the claim. One share of three is
      // taken, so there is something left to expire.
      await call(1, 'chat_group/redenvelopeReceive', await call(1, 'chat_group/redenvelopeSend', fields))
      expirePackets()
    },
  ],

  ['a withdrawal of the income', () => call(3, 'withdraw/submit', { ...account, source: 'promotion', amount: '12.5' })],
  [
    'a withdrawal that is refused',
    async () => {
      await call(1, 'withdraw/submit', { ...account, source: 'balance', amount: '12.5' })
      // From here the request no longer counts as owed, so the 1250 cents must be back in the
      // wallet.
      refuseWithdrawal(withdrawals.all.at(-1)!)
    },
  ],
  ['a shop’s withdrawal', () => call(4, 'business/withdraw/submit', { ...account, shop_id: 2, amount: '7.5' })],
  [
    'a shop’s withdrawal that is refused',
    async () => {
      await call(4, 'business/withdraw/submit', { ...account, shop_id: 2, amount: '7.5' })
      // The refusal goes through the panel's own button instead of a direct function call.
      shopWithdrawalsCard
        .rows()[0]!
        .actions!.find(({ label }) => label === 'Refuse')!
        .run({})
    },
  ],
  ['the commission’s withdrawal', () => call(1, 'share/withdraw')],
  [
    'the withdrawal of a goods’ red packet',
    () => {
      const goods = goodsNamed('晴雨伞').id
      // The withdrawal needs an earlier paid order by a friend; this one is worth 5000 cents to
      // user 3.
      earlierFriendOrders.add({ user: 3, goods, friend: 2, count: 20, isPaid: true, at: Date.now() })
      return call(3, 'goods_redbag_hl/withdraw', { goods_id: goods })
    },
    -5000,
  ],
]

// Cases edit rows directly, such as an order's freight or a packet's time, and those edits must
// not reach the next case.
beforeEach(resetState)

test.each(cases)('the books balance after %s', async (...[, run, platformGain = 0]) => {
  const [before, movementsBefore] = [platformCents(), countMovements()]
  await run()
  // Without this, a case that did nothing and expects a gain of 0 would pass.
  expect(countMovements(), 'movements').toBeGreaterThan(movementsBefore)
  // The gain is worked out after the run, since it may read the order made there. With 1999 cents
  // in cash, the receipt's reward is 199, so the gain is -199.
  expect(platformCents() - before).toBe(typeof platformGain === 'function' ? platformGain() : platformGain)
})

test('a dividend is paid once, with what the holding had left', async () => {
  const held = holdingsOf(person(3)).find(product => !obstacle(person(3), product))!
  // What is due has to be read before the withdrawal uses it up.
  const [before, due] = [platformCents(), leftIn(person(3), held)]
  await call(3, 'dividend_stat/withdraw', { sid: held.id })
  await expect(call(3, 'dividend_stat/withdraw', { sid: held.id })).rejects.toThrow()
  // Measured after both attempts, so a second payout would show here even if its reply were a
  // refusal.
  expect(before - platformCents()).toBe(due)
})

// Orders know WeChat's payment as `wxpay`; the name `wechat`, which group buys and activities
// accept, is refused here.
test.each(['points', 'coin', 'wechat'])('an order cannot be paid by "%s"', async pay_type => {
  await expect(buy(pay_type)).rejects.toThrow('支付方式不正确')
})

test('a handler that takes money and then refuses is reported as a fault', () => {
  // The comma runs the charge first, then the refusal. In the opposite order no money would have
  // moved.
  const handle = () => (changeBalance(person(1), 'balance', -100, '发红包'), refuse('群不存在'))
  expect(() => audited(handle)).toThrow('Refused with "群不存在" after taking money')
})
