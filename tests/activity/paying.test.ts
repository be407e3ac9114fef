import user from '@testing-library/user-event'
import { describe, expect, test, vi } from 'vitest'
import { payBill } from '../../sandbox'
import { confirmation } from '../../sandbox/areas/activity/signUp/payments'
import { campSignUps, signUps } from '../../sandbox/areas/activity/signUps'
import { coupons } from '../../sandbox/areas/order/coupons'
import { sendSystemNotice } from '../../sandbox/services/chat'
import { isAt } from '../support/address'
import { pause, settle } from '../support/app'
import { owned } from '../support/balances'
import { holdReply } from '../support/holdReply'
import { loseReply, refuseOnce } from '../support/presets'
import { typePassword, valueIn } from '../support/steps'
import { open, submitAttendee } from './signUpSteps'

const placesAt = (activity: number) => signUps.filter(row => row.activity === activity).length
const balance = () => owned(1, 'balance')
const resultOf = (id: number) => `report/success?name=杨一帆&id=${id}&source=report&formId=0`

const confirm = () => sendSystemNotice('users_1', { source: 'activity.sign.pay_ok' })

/** Stops at the payment sheet of an activity that costs 49 yuan. */
async function openSheet(cid = '') {
  const app = await open(`report/report?id=14&count=0&cid=${cid}`, { stored: { meetPayState: 1 } })
  confirmation().delay = undefined
  await submitAttendee()
  await app.tap('确定')
  await app.see('去支付')
  return app
}

describe('a sign-up', () => {
  test('is paid from the balance with its coupon, after a wrong password', async () => {
    const { see, tap, press, sentTo } = await openSheet('18')
    await tap('去支付')
    await typePassword('111112')
    await see('支付密码错误')
    expect(localStorage.meetPayState).toBe('0')
    await pause()
    await press('删除')
    await tap('1')
    await isAt(resultOf(14))
    expect(sentTo('activity/pay').at(-1)).toMatchObject({ pay_amount: '39.20', pay_type: 'balance', pay_source: 'app' })
    expect([balance(), coupons.get(18)!.used, placesAt(14)]).toEqual([52000 - 3920, true, 1])
  })

  test('goes on without a coupon that has been used meanwhile, and keeps the filled form', async () => {
    const { see, tap } = await open('report/report?id=14&count=0&cid=18')
    coupons.get(18)!.used = true
    await submitAttendee()
    await see('优惠券不可用')
    await pause()
    await tap('继续报名')
    await tap('确定')
    await see('49.00')
  })

  test('by WeChat Pay asks before the same child is paid for again, not before the next child', async () => {
    const { see, tap } = await openSheet()
    for (const text of ['微信付款', '去支付']) await tap(text)
    await isAt(resultOf(14))
    const { replacePage } = await import('@/kit/pages')
    for (const [name, next] of [
      ['杨一帆', '上次支付可能已经成功，仍要再次支付吗？'],
      ['杨小帆', '去支付'],
    ]) {
      // The host hasn't heard of the payment yet.
      for (const row of signUps.filter(row => row.activity === 14)) signUps.remove(row)
      await replacePage('pages/report/report', { id: 14, count: 0, cid: '' })
      await submitAttendee(name)
      await tap('确定')
      await see(next!)
    }
  })

  test.each(['before', 'while', 'after'])(
    'cancelled for the next child isn’t shown as paid if the first child’s is confirmed %s the payment window is open',
    async when => {
      const { gone, tap, answers } = await openSheet()
      for (const text of ['微信付款', '去支付']) await tap(text)
      await isAt(resultOf(14))
      await (await import('@/kit/pages')).openPage('pages/report/report', { id: 14, count: 0, cid: '' })
      const confirmed = async () => {
        confirm()
        await vi.waitFor(() => expect(localStorage.meetPayState).toBe('1'))
      }
      answers.pay = async () => {
        if (when === 'while') await confirmed()
        return 'cancelled'
      }
      await submitAttendee('杨小帆')
      if (when === 'before') await confirmed().then(settle)
      for (const text of ['确定', '微信付款', '去支付']) await tap(text)
      await gone('去支付')
      if (when === 'after') await confirmed()
      await settle()
      expect(valueIn('请输入真实姓名')).toBe('杨小帆')
      // The phone was wrong: this one was paid too.
      confirm()
      await isAt(resultOf(14).replace('杨一帆', '杨小帆'))
    },
  )

  test('that was confirmed while the phone had ended the app behind WeChat is shown as paid', async () => {
    const result = { name: '杨一帆', id: 14, source: 'report', formId: 0 }
    await open('report/report?id=14&count=0&cid=', {
      stored: { meetPayState: 0, sentSignUps: [{ source: 'report', id: '14', subject: 'sign-up', result }] },
      prepare: confirm,
    })
    await isAt(resultOf(14))
  })

  test('that is free is sent once, without a sheet or a password, and confirmed by the chat', async () => {
    const { see, sentTo } = await open('report/report?id=1&count=0&cid=')
    confirmation().delay = 0
    await submitAttendee()
    await user.tripleClick(await see('确定'))
    await isAt(resultOf(1))
    expect(sentTo('activity/pay')).toMatchObject([{ pay_type: 'zero', pay_password: '' }])
    await see('恭喜杨一帆')
  })

  test('shows on the activity and in the search that led there, which are not read again', async () => {
    const { see, gone, tap, press, back, sentTo } = await open('report/search?type=3&k=晨跑', { as: '13800000002' })
    await gone('报名记录')
    await tap('洱海生态廊道晨跑')
    await isAt('report/detail?id=1')
    await tap('立即报名')
    await submitAttendee()
    await tap('确定')
    await isAt(resultOf(1))
    await see('恭喜杨一帆')
    await press('关闭')
    back()
    await isAt('report/detail?id=1')
    await see('报名记录')
    back()
    await see('报名记录')
    expect([sentTo('activity/index').length, sentTo('activity/signIndex').length]).toEqual([1, 1])
  })

  test('from the energy income takes the password and opens no payment window', async () => {
    const { tap, asked, sentTo } = await openSheet()
    await tap('能量收益')
    await tap('去支付')
    await typePassword()
    await isAt(resultOf(14))
    expect(sentTo('activity/pay')).toMatchObject([{ pay_type: 'promotion', pay_password: '111111' }])
    expect(asked.map(({ kind }) => kind)).not.toContain('pay')
  })

  test('keeps the sheet after a refusal, and the form after a cancelled payment window', async () => {
    const { see, gone, tap, answers, sentTo } = await openSheet()
    refuseOnce('activity/pay', '微信支付维护中')
    await tap('微信付款')
    await tap('去支付')
    await see('微信支付维护中')
    answers.pay = 'cancelled'
    await pause()
    await tap('支付宝付款')
    await tap('去支付')
    await gone('去支付')
    expect(sentTo('activity/pay').map(({ pay_type }) => pay_type)).toEqual(['wechat', 'alipay'])
    expect([valueIn('请输入真实姓名'), placesAt(14)]).toEqual(['杨一帆', 0])
  })

  test('whose payment got no answer goes on to the result page, which does not call it a success', async () => {
    const { see, tap } = await openSheet()
    loseReply('activity/pay')
    await tap('去支付')
    await typePassword()
    await isAt(`${resultOf(14)}&lost=1`)
    await see('支付中')
    expect([balance(), placesAt(14)]).toEqual([52000 - 4900, 1])
  })

  test('whose request for a payment window got no answer has failed', async () => {
    const { see, tap } = await openSheet()
    loseReply('activity/pay')
    await tap('微信付款')
    await tap('去支付')
    await see('支付失败')
    await isAt('report/report?id=14&count=0&cid=')
  })

  test('masks the page while its sheet waits for the balances, so that no seats are priced in between', async () => {
    const { see, gone, tap } = await open('report/detail?id=14', { as: '13800000002' })
    await see('报名费用：')
    const balances = holdReply('user_money/home')
    await tap('立即报名')
    await submitAttendee()
    await tap('确定')
    await settle()
    await see('加载中')
    await balances.deliver()
    await see('去支付')
    await gone('加载中')
  })

  test('for the last place is refused if somebody else has paid first', async () => {
    const { see, tap } = await open('report/report?id=13&count=0&cid=')
    await submitAttendee()
    await tap('确定')
    signUps.add({ user: 2, activity: 13, at: Date.now(), isSeat: true })
    await tap('去支付')
    await typePassword()
    await see('名额不足')
    expect([balance(), placesAt(13)]).toEqual([52000, 1])
  })
})

describe('seats', () => {
  test('are counted, agreed to and paid, without the coupon', async () => {
    const { see, tap, press, sentTo } = await open('report/report?id=12&count=5&cid=18')
    await tap('预约报名')
    const field = await vi.waitFor(() => document.querySelector<HTMLElement>('[aria-label="购买数量"]')!)
    const counts = [
      ...['0', '05', '1.5'].map(count => [count, '请输入正确的购买数量']),
      ['12', '最大购买数量为5'],
      ['2', '请先阅读并同意预约购买须知'],
    ]
    for (const [count, message] of counts) {
      await user.clear(field)
      await user.type(field, count!)
      await tap('立即购买')
      await see(message!)
    }
    await press('增加')
    for (const text of ['已阅读', '立即购买', '微信付款', '去支付']) await tap(text)
    await isAt('report/success?name=&id=12&source=buy&formId=0')
    expect(sentTo('activity/genPaySubs')).toEqual([{ activity_id: '12', count: '3' }])
    expect(sentTo('activity/paySubs')).toMatchObject([{ pay_amount: '504.00', pay_password: '' }])
    expect(signUps.filter(row => row.activity === 12 && !row.answers)).toHaveLength(4)
  })

  test.each([
    ['while the window is open', 0],
    ['after the window has closed', 1000],
  ])('whose payment the phone calls cancelled are bought once the host confirms them, %s', async (_, delay) => {
    const { see, tap, answers, sentTo } = await open('report/report?id=12&count=5&cid=')
    confirmation().delay = delay
    answers.pay = async ({ order }: { order: string }) => {
      payBill(order)
      if (!delay) await vi.waitFor(() => expect(localStorage.meetPayState).toBe('1'))
      return 'cancelled'
    }
    for (const text of ['预约报名', '已阅读', '立即购买', '微信付款', '去支付']) await tap(text)
    await isAt('report/success?name=&id=12&source=buy&formId=0')
    await see('支付成功！')
    expect(sentTo('activity/paySubs')).toHaveLength(1)
  })

  test('that are free are not taken once the user has left', async () => {
    const { tap, sentTo } = await open('report/detail?id=9', { as: '13800000002' })
    for (const text of ['立即报名', '预约报名', '已阅读']) await tap(text)
    const reply = holdReply('activity/genPaySubs')
    await tap('立即购买')
    await reply.handled
    await (await import('@/kit/pages')).goBack()
    await reply.deliver()
    await settle()
    expect(sentTo('activity/paySubs')).toEqual([])
  })

  test('cannot be bought without a way to pay', async () => {
    const { see, tap } = await open('report/report?id=8&count=3&cid=')
    for (const text of ['预约报名', '已阅读', '立即购买']) await tap(text)
    await see('暂无法支付')
  })
})

describe('a camp', () => {
  async function openSummary(id: number) {
    const app = await open(`train/report?id=${id}&fee=199.00&cid=`)
    await app.type('请输入姓名', '沈木兮')
    await user.tab()
    await app.see('云南省-大理白族自治州-大理市')
    await app.tap('请勾选') // only the tick itself agrees
    await app.tap('立即报名')
    await app.see('请查看并同意协议')
    await app.press('请勾选', 'checkbox')
    await app.tap('立即报名')
    await app.tap('确定')
    return app
  }

  test('sends a flat form and presets the first way to pay', async () => {
    const { tap, sentTo } = await openSummary(2)
    await tap('去支付')
    await isAt('train/success?name=沈木兮&id=2')
    expect(sentTo('activity_tc/genPay')).toMatchObject([
      { gender: '2', meet_name: '周小满', city_id: '532900', on_business: '1', suggest: '', coupon_user_id: '' },
    ])
    expect(campSignUps.find(row => row.camp === 2)!.payment).toEqual({ type: 'wechat', amount: 19900 })
  })

  test('without a way to pay keeps its summary open', async () => {
    const { see } = await openSummary(7)
    await see('暂无法支付')
    await settle()
    await see('报名信息确认')
  })

  test('that is free needs no way to pay', async () => {
    await openSummary(3)
    await isAt('train/success?name=沈木兮&id=3')
  })
})
