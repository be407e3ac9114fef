/*
 * Drives payments through the screen and checks that the request which moves the money was sent
 * exactly once. Payments are kept as data: how to open the page, the request, the sign of success,
 * and lists of steps that `take` carries out in order. The entries of `bySheet` are the base from
 * which the tables for the password, top-up and lost answer tests are partly built, by wrapping
 * their `start` steps in the detour; other payments are added by hand. Accounts are set up in a
 * `prepare` callback handed to the opener. Three of the four tests share `expectPaidOnce`, while
 * the one for lost answers has its own course.
 */
import { screen, within } from '@testing-library/dom'
import user from '@testing-library/user-event'
import { expect, test, vi } from 'vitest'
import { codes, people } from '../../sandbox'
import { seededItems } from '../../sandbox/areas/agent/warehouse/seed'
import { sampleQuote } from '../../sandbox/areas/college/cart'
import { sampleToken } from '../../sandbox/areas/college/students'
import { balanceOf, bills, changeBalance, type Currency } from '../../sandbox/core/money'
import { addresses, openConversation } from '../chat/conversation/support'
import { goLive } from '../live/anchor/support'
import { openRoom } from '../live/viewer/support'
import { openInOnlineShop } from '../merchant/shop/support'
import { loseReply } from '../support/presets'
import { openReader } from '../reading/reader'
import { isShown, openApp, settle } from '../support/app'
import { gone, press, see, tap, type } from '../support/screen'
import { typePassword } from '../support/steps'

/* Every payment of the app, with its detours through a top-up and through setting a pay password. */

type App = Awaited<ReturnType<typeof openApp>>
type Prepare = () => unknown
/** A text to tap, a field's placeholder with what to type, or anything else. */
type Step = string | RegExp | [hint: string, text: string] | (() => unknown)

interface Payment {
  /** Left out: user 1. */
  payer?: number
  /**
   * Gets the callback that sets up the payer's account, and the mobile to sign in with. Some
   * openers, such as those for chats and lives, ignore the mobile and bring their own user.
   * `payer` must then name that same person, or the wrong account is prepared.
   */
  open: (prepare: Prepare, as: string) => Promise<App>
  /** The request that moves the money. */
  action: string
  /** What shows that it is paid: a text, or a function that waits for it. */
  success: string | RegExp | (() => unknown)
}

/**
 * `stored` lets a test begin in the middle of a flow: the checkout, for instance, finds its goods
 * there without a visit to the shop.
 */
const page =
  (address: string, stored = {}): Payment['open'] =>
  (prepare, as) =>
    openApp(`#/pages/${address}`, { as, stored, prepare })
/**
 * Wraps the press in a function, so that it happens when `take` reaches the step and not while the
 * tables are built.
 */
const button = (name: string | RegExp) => () => press(name)
const arrives = (address: RegExp) => () => vi.waitFor(() => expect(location.hash).toMatch(address))
/**
 * One step per digit: '246810' becomes six presses, 2, 4, 6, 8, 1 and 0.
 */
const keys = (digits: string) => [...digits].map(button)
/**
 * Needs the fake timers that `expectPaidOnce` installs, so it can't be used in the steps of
 * `lostPayments`, which run on real time.
 */
const skip = (ms: number) => () => vi.advanceTimersByTimeAsync(ms)
const labelled = (label: RegExp, text: string) => async () =>
  user.type(await vi.waitFor(() => screen.getAllByLabelText(label).find(isShown)!), text)

/**
 * Lets the app settle before each step, so that a step acts on the screen its predecessor led to.
 * A pair is typed, so ['0.00', '8.8'] enters 8.8 in the field with the placeholder 0.00. Functions
 * are called without arguments and awaited, which lets a step call `take` itself.
 */
async function take(steps: Step[]) {
  for (const step of steps) {
    await settle()
    if (typeof step === 'function') await step()
    else if (Array.isArray(step)) await type(...step)
    else await tap(step)
  }
}

/**
 * Puts one piece of each given id into the order, so `checkout('mall', 1)` buys a single piece of
 * goods 1.
 */
const checkout = (source: string, ...goods: number[]) =>
  page('order/confirmation_of_order', {
    orderGoodsArr: { source, buy_type: 'now', goods_arr: goods.map(goods_id => ({ goods_id, sku_id: 0, count: 1 })) },
  })
/**
 * Waits for the line with the total, or with the stock to deduct, before submitting, as the order
 * has to be on the page by then.
 */
const submitOrder: Step[] = [() => see(/^(合计|扣除库存)：/), '提交订单']
const payResult = arrives(/order\/pay_result/)

function chatPacket(address: string, action: string, ...fields: Step[]): SheetPayment {
  // The extra fields go between the amount and the send button; a group packet also needs the
  // number of shares. The cast keeps the pair a tuple, which would otherwise widen to an array of
  // strings.
  const start = [button('更多功能'), '红包', ['0.00', '8.8'] as Step, ...fields, button('发红包')]
  const open = (prepare: Prepare) => openConversation(address, prepare)
  return { payer: 1401, open, action, start, success: '澄岫红包，大吉大利' }
}

/* ---- paid on the sheet, from the energy balance ---- */

interface SheetPayment extends Payment {
  /** From the page to the sheet. */
  start: Step[]
  /** From where the top-up ends to the sheet. Left out: `start`. */
  resume?: Step[]
}

/**
 * `resume` matters only after a top-up, which may end somewhere other than where it began. The
 * checkout then goes on with 付款 instead of submitting a second order, and the sign-up goes on
 * without filling in its fields again.
 */
const bySheet: Record<string, SheetPayment> = {
  'the checkout': {
    open: checkout('mall', 1),
    action: 'order/orderPay',
    start: submitOrder,
    resume: ['付款'],
    success: /^支付成功/,
  },
  'the order list': {
    open: page('order/order_list?status=1'),
    action: 'order/orderPay',
    start: [async () => user.click((await screen.findAllByText('付款'))[0]!)],
    success: '已支付',
  },
  'an order’s page': {
    open: page('order/pay_details?order_id=1000&table=order_info'),
    action: 'order/orderPay',
    start: ['付款'],
    success: '买家已付款，等待卖家发货',
  },
  'a packet for a friend': chatPacket(addresses.single, 'chat_gift/sendredbag'),
  'a packet for a group': chatPacket(addresses.group, 'chat_group/redenvelopeSend', ['填写个数', '2']),
  'an activity’s sign-up': {
    open: page('report/report?id=14&count=0&cid='),
    action: 'activity/pay',
    start: [['请输入真实姓名', '杨一帆'], ['请输入手机号', '13912345678'], '请勾选', button('立即报名'), '确定'],
    resume: [button('立即报名'), '确定'],
    success: arrives(/report\/success/),
  },
  'an activity’s seats': {
    open: page('report/report?id=12&count=5&cid='),
    action: 'activity/paySubs',
    start: ['预约报名', '已阅读', '立即购买'],
    resume: ['立即购买'],
    success: arrives(/report\/success/),
  },
  'a camp': {
    open: page('train/report?id=2&fee=199.00&cid='),
    action: 'activity_tc/pay',
    start: [
      ['请输入姓名', '沈木兮'],
      () => user.tab(),
      () => see('云南省-大理白族自治州-大理市'),
      () => press('请勾选', 'checkbox'),
      '立即报名',
      '确定',
    ],
    resume: ['立即报名', '确定'],
    success: arrives(/train\/success/),
  },
  'a group purchase': {
    open: page('ypjz/confirmation_of_order', {
      ypjzGoodsInfo: { gname: '雨前云雾绿茶', gprice: '99.00', gimg: '', sname: '茶室', simg: '', pid: 1 },
    }),
    action: 'goods_pin/pinJoin',
    start: [() => see(/海棠苑/), button('确认拼团')],
    success: arrives(/ypjz\?source=pay/),
  },
  'a book’s month card': {
    // The reader signs in by itself, so the mobile is not passed on. The payer stays the default,
    // user 1.
    open: prepare => openReader('id=3&cid=3003', { prepare }),
    action: 'book/monthCardPay',
    start: ['确定购买'],
    // Success is shown as a picture here, so its alternative text is awaited.
    success: () => screen.findByAltText('购买成功'),
  },
  'the reading year card': {
    open: page('book/vip'),
    action: 'book/yearCardPay',
    start: [() => see('199.00'), '立即开通'],
    success: '支付成功',
  },
  'an agent’s purchase': {
    payer: 3,
    open: page('bill/purchaseDetail?id=701'),
    action: 'order/orderPay',
    start: ['立即支付'],
    success: '支付成功',
  },
}
/**
 * Anchored at the start only, so that whatever follows in the option's name, such as an amount,
 * does not matter.
 */
const fromBalance: Step[] = [() => press(/^能量余额/, 'radio')]

/* ---- without a pay password ---- */

interface PasswordDetour extends Payment {
  /** From the page to the password's page. */
  leave: Step[]
  /** From the return to the keypad. */
  resume: Step[]
}

/**
 * The question is worded for paying or for withdrawing, depending on the page, and both lead to
 * the same password page.
 */
const acceptOffer: Step[] = [() => see(/^你还没有设置(支付|提现)密码,是否去设置？$/), '确定']
const newPassword = '246810'
/**
 * Starts on the password page and ends once the app has left it. The code is read inside a
 * function because it doesn't exist until the page has asked for it; read while the list is built,
 * it would be missing. The password is entered twice, each time after its field is pressed to
 * direct the keypad there. The skipped 2200 ms let the page close by itself, and the last step
 * waits for the address to change.
 */
const setPassword: Step[] = [
  () => see(/^验证码已发送/),
  button(/^验证码，已输入/),
  () => take(keys(codes.all.at(-1)!.code)),
  button(/^支付密码，已输入/),
  ...keys(newPassword),
  button(/^支付密码，已输入/),
  ...keys(newPassword),
  () => see('密码设置成功'),
  skip(2200),
  () => vi.waitFor(() => expect(location.hash).not.toContain('changePayPwd')),
]

/**
 * The payments from here to `cardTransfer` leave out their steps, because several tables below
 * spread them and add different ones.
 */
const reviewReward: Payment = { open: page('book/comment?id=2'), action: 'book/giveChengdou', success: '打赏成功' }
/**
 * Looks for the button inside the article of one particular review, since other reviews can have a
 * button with the same text.
 */
const chooseReward: Step[] = [
  async () => user.click(within((await see('文字干净，没有一句多余的话。')).closest('article')!).getByText('打赏')),
  'x10',
  '好，赏了',
]
const pointsOrder: Payment = { open: checkout('integral', 62), action: 'order/orderPay', success: payResult }
const pointsTransfer: Payment = {
  open: page('chat/integral/integral?chatUsername=users_2'),
  action: 'transfer/integralSubmit',
  success: arrives(/tabBar/),
}
const cardTransfer: Payment = {
  open: page('free/send?userid=2&phone=13800000002'),
  action: 'vip_card/transfer',
  success: arrives(/tabBar/),
}
const inRoom: Payment['open'] = prepare => openRoom(2701, { prepare })

/**
 * A sheet payment goes from its page to the sheet, picks the balance, presses 去支付 and accepts the
 * offer. Back from the password page, 去支付 alone brings up the keypad, so the `resume` of `bySheet`
 * is overwritten. The review's reward differs: it leaves from the keypad by 忘记密码 and finds the
 * keypad again on its return, hence the empty list.
 */
const passwordDetours: Record<string, PasswordDetour> = {
  ...Object.fromEntries(
    Object.entries(bySheet).map(([name, payment]) => [
      name,
      {
        ...payment,
        leave: [...payment.start, ...fromBalance, button('去支付'), ...acceptOffer],
        resume: [button('去支付')],
      },
    ]),
  ),
  'an order in points': { ...pointsOrder, leave: [...submitOrder, ...acceptOffer], resume: ['继续支付'] },
  'the checkout from one’s own warehouse': {
    open: checkout('daili', 64),
    action: 'cloud_store/deliver',
    leave: ['暂时不用', () => press(/.*/, 'switch'), ...submitOrder, ...acceptOffer],
    resume: submitOrder,
    success: payResult,
  },
  'a shipment from the warehouse': {
    payer: 3,
    open: page('house/index?hid=12'),
    action: 'cloud_store/deliver',
    leave: [
      '阳光青提 2斤装 顺丰冷链',
      ['请输入发货数量', '6'],
      '选择本地地址',
      /沙溪镇寺登街5号/,
      '立即发货',
      '发货',
      ...acceptOffer,
    ],
    resume: ['立即发货', '发货'],
    success: '发货成功',
  },
  'a gift from the warehouse': {
    payer: 3,
    open: page('house/send?hid=12&userid=2', {
      houseSendItem: { id: seededItems.tea, goods_name: '绿茶', can_give_count: '4' },
    }),
    action: 'cloud_store/giving',
    leave: [['请输入转赠数量', '2'], '确定转赠', ...acceptOffer],
    resume: ['确定转赠', '确定'],
    success: '转赠成功',
  },
  'a transfer of points': {
    ...pointsTransfer,
    leave: [['请输入数量', '100'], '确定转赠', ...acceptOffer],
    resume: ['确定转赠', '确定'],
  },
  'a transfer of welfare cards': {
    ...cardTransfer,
    leave: [['请输入数量', '2'], '确定转赠', ...acceptOffer],
    resume: ['确定转赠', '确定'],
  },
  'a review’s reward': { ...reviewReward, leave: [...chooseReward, '忘记密码'], resume: [] },
  'coins in a live': {
    open: inRoom,
    action: 'live/chengCoinRecharge',
    leave: ['送礼', '充值', '¥6', ...acceptOffer],
    resume: ['¥6'],
    success: '充值成功',
  },
  'a reward in a live': {
    open: inRoom,
    action: 'live/giveRedbag',
    leave: ['送礼', '打赏', '6.66元', ...acceptOffer],
    resume: ['6.66元'],
    success: '打赏成功',
  },
  'an anchor’s packet': {
    payer: 4,
    open: prepare => goLive('index', { prepare }),
    action: 'live/sendRedbag',
    leave: [button('红包'), ['0.00', '6.6'], ['请输入红包个数', '3'], '发送红包', ...acceptOffer],
    resume: ['发送红包'],
    success: '红包发送成功',
  },
}

/* ---- with too little ---- */

interface TopUpDetour extends Payment {
  /** What runs short; left out: the energy balance. Exactly the missing amount is bought, so none is left in the end. */
  currency?: Currency
  /** From the page to the top-up, through it, and on until the payment is sent. */
  steps: Step[]
}

/**
 * Begins at the message that the balance is too low. The pause at the end gives the app time to
 * return before the next step looks for its button.
 */
const topUpBalance: Step[] = ['去充值', '确定充值', button('去支付'), () => see(/^充值成功/), '确定', skip(400)]
const topUpPoints: Step[] = ['去充值', '您已同意', /^支付¥/, '完成', skip(400)]

/**
 * For a sheet payment the balance is chosen twice, because the sheet is opened anew after the
 * top-up. The order list, which has no `resume`, simply repeats its `start`. `typePassword` stands
 * here uncalled, so `take` runs it without an argument and it enters its default password, not
 * `newPassword`.
 */
const topUpDetours: Record<string, TopUpDetour> = {
  ...Object.fromEntries(
    Object.entries(bySheet).map(([name, { start, resume = start, ...payment }]) => [
      name,
      {
        ...payment,
        steps: [...start, ...fromBalance, ...topUpBalance, ...resume, ...fromBalance, button('去支付'), typePassword],
      },
    ]),
  ),
  'a review’s reward': { ...reviewReward, steps: [...chooseReward, ...topUpBalance, '好，赏了', typePassword] },
  'an order in points': {
    ...pointsOrder,
    currency: 'points',
    steps: [...submitOrder, ...topUpPoints, ...submitOrder, typePassword],
  },
  'a transfer of points': {
    ...pointsTransfer,
    currency: 'points',
    steps: [['请输入数量', '300'], '确定转赠', ...topUpPoints, '确定转赠', '确定', typePassword],
  },
  'a gift in a live': {
    open: inRoom,
    currency: 'coin',
    action: 'live/sendGift',
    steps: ['送礼', '么么哒', '充值', '自定义', ['输入澄币数量', '9'], '确定', typePassword, '么么哒', '赠送'],
    success: /送出么么哒/,
  },
}

/* ---- only by WeChat Pay or Alipay, which need neither ---- */

const byProvider: Record<string, Payment & { steps: Step[] }> = {
  'a local shop’s service': {
    open: page('around/confirm_order?goods_id=9001&num=1'),
    action: 'order/orderPay',
    steps: ['去支付', () => see('选择支付方式'), button('去支付')],
    success: payResult,
  },
  'a local shop’s bill': {
    open: page('around/check?id=7&name=茶室'),
    action: 'order/orderPay',
    steps: [labelled(/消费总额/, '88.5'), '立即支付', button('去支付')],
    success: payResult,
  },
  'the membership': {
    payer: 6,
    open: page('template/member_center/openvip?price=199.00'),
    action: 'Vip/payVip',
    steps: ['我已阅读并同意', ['请填写你的真实姓名(必填)', '白'], '立即开通', button('去支付')],
    success: '支付成功',
  },
  'welfare cards': {
    open: page('free/buy?num=3&price=9.90'),
    action: 'vip_card/recharge',
    steps: ['确定购买', button('去支付')],
    success: arrives(/tabBar/),
  },
  'a partner’s fee': {
    open: page('tools/partner/detail?id=1'),
    action: 'partner_apply/pay',
    steps: ['立即支付', () => see('线下支付'), button('立即支付')],
    success: '签订合同',
  },
  'a course': {
    open: page(`college/pay?a=380.00&u=${sampleQuote.id}`, { collegeToken: sampleToken }),
    action: 'interest_classes/pay',
    steps: ['去支付'],
    success: arrives(/college\/success/),
  },
  'a shop’s wallet': {
    payer: 4,
    open: prepare => openInOnlineShop('wallet/invest?num=66.6', { prepare }),
    action: 'shop_wallet/recharge',
    steps: ['确定充值', button('去支付')],
    success: /^充值成功/,
  },
}

/* ---- without an answer ---- */

interface LostPayment extends Payment {
  /** From the page until the payment is sent. */
  steps: Step[]
  /** From the page to the question that a second try ends in. Left out: to the pay password. */
  again?: Step[]
  /** What tells that it is paid, so that there is nothing to try again. */
  proof?: Payment['success']
}

const { 'the order list': _, ...onSheet } = bySheet // its paid row leaves the tab
/** The result page, which waits for the host's confirmation, and then says so. */
const waiting = /^支付(中|成功)$/
/**
 * Keys must match the names in `bySheet`, because a name without a proof is taken as one that can
 * be tried again. That is the case for the two chat packets.
 */
const proofs: Record<string, Payment['success']> = {
  'the checkout': '买家已付款，等待卖家发货',
  'an order’s page': '买家已付款，等待卖家发货',
  'an activity’s sign-up': waiting,
  'an activity’s seats': waiting,
  'a camp': waiting,
  'a group purchase': () => screen.findByText(/雨前云雾绿茶/),
  'a book’s month card': () => gone('确定购买'),
  'the reading year card': /^会员有效期至/,
  'an agent’s purchase': () => gone('立即支付'),
}
/**
 * Entries spread from `passwordDetours` lend their page, request and payer; their `leave` and
 * `resume` are not used in this test. Coins need their own `again`, because the gift panel is
 * already open on the second try and 送礼 must not be tapped again.
 */
const lostPayments: Record<string, LostPayment> = {
  ...Object.fromEntries(
    Object.entries(onSheet).map(([name, { start, ...payment }]) => {
      // The password has to be the last step, since the default for `again` drops the last one.
      const steps = [...start, ...fromBalance, button('去支付'), typePassword]
      return [name, { ...payment, steps, again: start, proof: proofs[name] }]
    }),
  ),
  'a transfer of points': {
    ...pointsTransfer,
    steps: [['请输入数量', '100'], '确定转赠', '确定', typePassword],
  },
  'a transfer of welfare cards': {
    ...cardTransfer,
    steps: [['请输入数量', '1'], '确定转赠', '确定', typePassword],
  },
  'a gift from the warehouse': {
    ...passwordDetours['a gift from the warehouse']!,
    steps: [['请输入转赠数量', '2'], '确定转赠', '确定', typePassword],
  },
  'a review’s reward': { ...reviewReward, steps: [...chooseReward, typePassword] },
  'coins in a live': {
    ...passwordDetours['coins in a live']!,
    steps: ['送礼', '充值', '¥6', typePassword],
    again: ['充值', '¥6'],
  },
  'an anchor’s packet': {
    ...passwordDetours['an anchor’s packet']!,
    steps: [button('红包'), ['0.00', '6.6'], ['请输入红包个数', '3'], '发送红包', typePassword],
  },
}

/**
 * Looks the person up on each call instead of keeping the object, so the tables can be built
 * before any payer is needed.
 */
const payerOf = ({ payer = 1 }: Payment) => people.get(payer)!

/**
 * Opens the page, takes the steps, waits for the sign of success and then counts the requests.
 * Reaching success is not enough: a payment sent twice would look the same on the screen.
 */
async function expectPaidOnce(payment: Payment, prepare: Prepare, steps: Step[]) {
  const { open, action, success } = payment
  // Installed before the app opens, so that timers set during its start are fake as well. They
  // still advance with real time, which keeps waiting queries working, while `skip` can jump
  // ahead. Functions not listed here stay real.
  vi.useFakeTimers({
    shouldAdvanceTime: true,
    toFake: ['setTimeout', 'clearTimeout', 'setInterval', 'clearInterval', 'Date', 'performance'],
  })
  const app = await open(prepare, payerOf(payment).mobile)
  await take(steps)
  await (typeof success === 'function' ? success() : see(success))
  // Gives a late second request the chance to be sent before the count.
  await settle()
  expect(app.sentTo(action)).toHaveLength(1)
}

test.each(Object.entries(passwordDetours))(
  '%s is paid with the password that is set on the way',
  async (_, payment) => {
    const { leave, resume } = payment
    // The new password is passed explicitly, as the default of `typePassword` would not match what
    // was just set.
    const steps = [...leave, ...setPassword, ...resume, () => typePassword(newPassword)]
    function prepare() {
      payerOf(payment).payPassword = ''
      // Adds enough to the energy balance that a payment from it doesn't run into the top-up
      // instead.
      changeBalance(payerOf(payment), 'balance', 200_000, 'Test')
    }
    await expectPaidOnce(payment, prepare, steps)
  },
)

test.each(Object.entries(topUpDetours))('%s is paid after a top-up of what was missing', async (_, payment) => {
  const { currency = 'balance', steps } = payment
  // A function, because the balance is read twice: before the payment to work out the change, and
  // afterwards to check what is left.
  const owned = () => balanceOf(payerOf(payment), currency)
  // Brings the balance to exactly 100, whatever the seeds gave: with 5000 owned the change is
  // -4900, with 30 it is +70.
  await expectPaidOnce(payment, () => changeBalance(payerOf(payment), currency, 100 - owned(), 'Test'), steps)
  // Zero proves both amounts at once. At a price of 1000, a top-up of 900 joins the 100 and is
  // spent in full; buying the whole price would leave 100.
  expect(owned()).toBe(0)
})

test.each(Object.entries(byProvider))('%s is paid at the provider, without a pay password', async (_, payment) => {
  await expectPaidOnce(payment, () => (payerOf(payment).payPassword = ''), payment.steps)
  // Matching an array also compares its length, so a second bill fails the test even if it was
  // never paid.
  expect(bills.all).toMatchObject([{ paid: true }])
})

test.each(Object.entries(lostPayments))('%s is paid once although its answer is lost', async (_, payment) => {
  // Without the password step, the default `again` ends where the keypad would come up, which is
  // where the question about the earlier payment is expected.
  const { open, action, steps, again = steps.slice(0, -1), proof } = payment
  const prepare = () => changeBalance(payerOf(payment), 'balance', 200_000, 'Test')
  const app = await open(prepare, payerOf(payment).mobile)
  // Kept because the payment may lead to another page, while `again` starts from this one.
  const start = location.hash
  // Set after the page has opened and before the steps, so that the payment itself is what loses
  // its answer.
  loseReply(action)
  await take(steps)
  await settle()
  // Compares with the very object `waiting`: those payments end on the result page, which does the
  // waiting, so no message has to be dismissed. The checkout has a different proof and shows the
  // message first.
  if (proof !== waiting) {
    await see(/^没有收到支付结果，(可能已经成功，请以.+为准$|红包未能送达对方)/)
    await tap('确定')
  }
  // With a proof, the page itself shows that the money has moved. Without one, the app can't know,
  // so a second try must end in a question.
  if (proof) await (typeof proof === 'function' ? proof() : see(proof))
  else {
    // Returns by address if the payment led away; if the page never changed, the second try goes
    // on from its present state.
    if (location.hash !== start) (await import('@/kit/pages')).openAddress(start)
    await take(again)
    await see('上次支付可能已经成功，仍要再次支付吗？')
    // Declining is what keeps the count at one: the second try gets as far as the question but
    // must not have sent anything by then.
    await tap('取消')
    await settle()
  }
  expect(app.sentTo(action)).toHaveLength(1)
})
