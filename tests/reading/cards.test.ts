/*
 * Drives the purchase of reading cards through the real pages: the month card that opens a book's
 * locked chapters, and the year card that brings a free printed book. The tests read the sandbox
 * tables and the sent requests to see what was really paid or claimed. Most of them turn on
 * timing: replies are held, lost or refused so that a second tap, a restart or a page change falls
 * at an awkward moment. Presets and held replies therefore have to be set before the tap whose
 * request they catch.
 */
import user from '@testing-library/user-event'
import { describe, expect, test, vi } from 'vitest'
import { people, presets } from '../../sandbox'
import { monthCards, yearCards } from '../../sandbox/areas/reading/books/tables'
import { changeBalance } from '../../sandbox/core/money'
import { isAt } from '../support/address'
import { openApp, pause, restartApp, settle, shopper } from '../support/app'
import { owned } from '../support/balances'
import { holdReply } from '../support/holdReply'
import { loseReply, nextCall } from '../support/presets'
import { typePassword } from '../support/steps'
import { forward, openReader, reach } from './reader'

type App = Awaited<ReturnType<typeof openApp>>
const balance = (id = 1) => owned(id, 'balance')
/**
 * Taps the offer's button, chooses the balance and goes on to the keypad. Without digits
 * typePassword falls back to its own, which the test of the free card sees sent as 111111.
 */
async function payFromBalance(app: App, button: string, digits?: string) {
  for (const text of [button, '能量余额', '去支付']) await app.tap(text)
  await typePassword(digits)
}

describe('the month card', () => {
  test('opens the next chapter at once; a wrong password can be corrected', async () => {
    const app = await openReader('id=3&cid=3002')
    await app.hasRead(3003)
    await forward()
    await payFromBalance(app, '确定购买', '111112')
    await app.see('支付密码错误')
    await pause()
    // The keypad must keep the digits after a refusal: 111112 loses its last digit and becomes
    // 111111 with one key.
    await user.keyboard('{Backspace}1')
    await app.press('购买成功')
    await settle()
    await forward()
    await reach('八佾篇 1')
    // Amounts are in cents: the card costs 30.00, so 49,000 are left. A charge for the refused
    // attempt as well would leave 46,000.
    expect(balance()).toBe(52_000 - 3000)
  })

  test('a free one asks only for the password, and the locked chapter that was opened loads', async () => {
    const app = await openReader('id=4&cid=4002')
    await app.tap('确定购买')
    await app.see('零元支付')
    await typePassword()
    await reach('东皇太一 1')
    // A price of zero skips the choice between balance and WeChat, yet an order still goes out,
    // with the type "zero" and the password.
    expect(app.sentTo('book/monthCardPay')).toEqual([
      { pay_amount: '0.00', pay_type: 'zero', pay_source: 'app', pay_password: '111111', book_id: '4' },
    ])
  })

  test('is not taken for a free one while its price is missing', async () => {
    const app = await openReader('id=3&cid=3003', {
      // Two refusals leave the price unknown at the first tap; the second tap gets an answer and
      // shows 30.00.
      prepare: () => nextCall('book/detail', { msg: '操作失败', times: 2 }),
    })
    await app.tap('确定购买')
    await settle()
    // A missing price read as zero would bring up the password at once, as it does for a free
    // card.
    await app.gone('请输入支付密码')
    await app.tap('确定购买')
    await app.see('30.00')
  })

  test('says so when its price has got no answer', async () => {
    const app = await openReader('id=3&cid=3003', {
      prepare: () => nextCall('book/detail', { does: 'http500', times: 2 }),
    })
    await app.tap('确定购买')
    await app.see('网络异常，请检查网络')
  })

  test('a short balance leads to a top-up of what is missing', async () => {
    // changeBalance takes a difference, so this leaves 1250 cents. With 12.50 in hand and a price
    // of 30.00, the top-up page must be asked for 17.50.
    const prepare = () => changeBalance(people.get(1)!, 'balance', 1250 - 52_000, '')
    const app = await openReader('id=3&cid=3003', { prepare })
    for (const text of ['确定购买', '能量余额']) await app.tap(text)
    await app.see('您的能量余额不足，请问是否充值？')
    await app.tap('去充值')
    await isAt('template/wallet/invest?num=17.50')
  })

  test('WeChat Pay is asked once, without the digits typed before, and its failure brings the offer back', async () => {
    const app = await openReader('id=3&cid=3003')
    app.answers.pay = 'failed'
    await payFromBalance(app, '确定购买', '222222')
    await app.see('支付密码错误')
    await app.press('关闭')
    await pause()
    await app.tap('确定购买')
    // Held before the first tap on the pay button, so that the second tap comes while the order is
    // still unanswered.
    const order = holdReply('book/monthCardPay')
    await app.tap('去支付')
    await pause()
    await app.tap('去支付')
    await order.deliver()
    await app.see('支付失败，请稍后再试')
    await app.see('温馨提示')
    // slice(1) drops the refused balance payment. The match also fixes the length at one, so the
    // second tap sent no order, and 222222 must not have travelled along.
    expect(app.sentTo('book/monthCardPay').slice(1)).toMatchObject([{ pay_type: 'wechat', pay_password: '' }])
  })

  test('bought on another phone, it opens the chapter once the host has refused to sell a second one', async () => {
    const app = await openReader('id=3&cid=3003')
    // Added once the reader is open, so the page still takes the chapter for locked and offers the
    // card.
    monthCards.add({ user: 1, book: 3, until: Date.now() + 60_000 })
    await payFromBalance(app, '确定购买')
    await app.see('您已可以阅读本书')
    await app.press('关闭')
    await reach('八佾篇 1')
    await app.gone('温馨提示')
  })

  test('after a lost answer no second payment starts until the host has said whether the chapter is open', async () => {
    const app = await openReader('id=3&cid=3003')
    loseReply('book/monthCardPay')
    // This failure lasts until the preset is removed below. Until then the app can't learn whether
    // the payment opened the chapter.
    const outage = nextCall('book/sectionDetail', { does: 'http500', times: 0 })
    await payFromBalance(app, '确定购买')
    await app.see('没有收到支付结果，可能已经成功，请以余额为准')
    await app.tap('确定')
    await app.tap('确定购买')
    await settle()
    // With the chapter's state unknown, the offer must not lead on to the choice of payment, or
    // the user could pay twice.
    await app.gone('去支付')
    presets.remove(outage)
    await app.tap('确定购买')
    // Now the host can answer, and the tap that would have started a payment loads the chapter
    // instead.
    await reach('八佾篇 1')
    await app.gone('温馨提示')
    await app.gone('去支付')
  })
})

test('a month card whose payment the host still has to hear of is recognised at another chapter of the book', async () => {
  const app = await openReader('id=3&cid=3004')
  // The payment itself reports success although the host has not opened the chapter. After the
  // restart the question comes up at 3003, while the order was made at 3004, so the reminder has
  // to be kept per book and outlast the running app.
  app.answers.pay = () => 'paid'
  for (const text of ['确定购买', '去支付']) await app.tap(text)
  await app.gone('去支付')
  await settle()
  const restarted = await restartApp('#/pages/book/read?id=3&cid=3003')
  await restarted.tap('确定购买')
  await restarted.see('上次支付可能已经成功，仍要再次支付吗？')
})

describe('the year card', () => {
  test('brings a free book, whose form is checked in order', async () => {
    const app = await openApp('#/pages/book/vip', { as: shopper })
    await app.see('199.00')
    for (const text of ['立即开通', '去支付']) await app.tap(text)
    await app.see('支付成功')
    await app.tap('确定')
    await app.tap('换一批')
    await app.press('宋词选', 'radio')
    // Submits the form and expects one message. Filling one field at a time shows the order of the
    // checks: name, then phone, then the phone's length.
    const refuses = async (text: string) => {
      await app.tap('确认领取')
      await app.see(text)
    }
    await refuses('请输入收货人姓名')
    await app.type('请输入收货人姓名', '林溪')
    await refuses('请输入联系电话')
    // Ten digits, one short of the eleven required.
    await app.type('请输入11位电话号码', '1380000000')
    await refuses('请输入11位联系电话')

    await app.tap('使用本地地址')
    await app.tap('周爸爸')
    await app.gone('请选择所在区域')
    await app.tap('确认领取')
    await app.see('领取成功')
    await app.see('已开通')
    // The claim holds the name and phone of the chosen address, not the ones typed before it.
    expect(yearCards.get(1)!.claim).toMatchObject({
      book: 9,
      name: '周爸爸',
      phone: '13900000020',
      areas: { length: 3 },
    })
  })

  test('the shelf starts again after its last batch, and an empty address book leaves the form as typed', async () => {
    const prepare = () => yearCards.add({ id: 2802, until: Date.parse('2099-03-01T12:00:00+08:00') })
    const app = await openApp('#/pages/book/vip', { as: '13800002802', prepare })
    await app.see('会员有效期至2099-03-01')
    // The first load and four taps make five requests. The shelf has four batches, so the fifth
    // request starts again at page 1.
    for (let i = 0; i < 4; i++) {
      await settle()
      await app.tap('换一批')
    }
    await app.type('请输入收货人姓名', '林溪')
    expect(app.sentTo('book/index').map(({ page }) => page)).toEqual(['1', '2', '3', '4', '1'])
    await app.tap('使用本地地址')
    await vi.waitFor(() => expect(app.sentTo('user_address/index')).toHaveLength(1))
    await settle()
    app.back()
    // The complaint is about the phone, so the name typed earlier has passed and is still in the
    // form.
    await app.tap('确认领取')
    await app.see('请输入联系电话')
  })

  test('a claim that is answered after the user has left opens nothing over the next page', async () => {
    const prepare = () => yearCards.add({ id: 1, until: Date.parse('2099-03-01') })
    const app = await openApp('#/pages/book/index?type=3', { as: shopper, prepare })
    for (const text of [/到期$/, '使用本地地址', '周爸爸']) await app.tap(text)
    await app.gone('请选择所在区域')
    const claim = holdReply('book/postAddress')
    await app.tap('确认领取')
    // The host has already taken the claim and only its answer is outstanding, so leaving now
    // makes that answer arrive over another page.
    await claim.handled
    app.back()
    await app.tap('离开')
    await isAt('#/pages/book/index?type=3')
    await claim.deliver()
    await settle()
    await app.gone('领取成功')
  })

  test('a card that is shared before its code has come waits for it', async () => {
    const app = await openApp('#/pages/book/vip', { as: shopper })
    const code = holdReply('share/url')
    // Makes sure that the code has been asked for but not received when the share button is
    // pressed.
    await code.handled
    await app.press('更多')
    await code.deliver()
    await vi.waitFor(() => expect(app.asked.at(-1)!.fields.path).toBe('/pages/tabBar/index?codeNew=book_year--1'))
  })
})
