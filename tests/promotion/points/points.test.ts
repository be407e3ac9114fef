import { screen } from '@testing-library/dom'
import { describe, expect, test, vi } from 'vitest'
import { bills } from '../../../sandbox/core/money'
import { isAt } from '../../support/address'
import { openApp, settle, shopper } from '../../support/app'
import { loseReply, refuseOnce } from '../../support/presets'
import { pullDown } from '../../support/steps'
import { controlTime, pointsOf, skip } from '../draw/steps'

const home = '#/pages/template/wallet/integral'
const recharge = '#/pages/integral/recharge'

describe('the points home', () => {
  test('bought points show on the return, and in the log', async () => {
    const { see, tap, type, sentTo, asked } = await openApp(home, { as: shopper })
    await tap('充值')
    await type('请输入充值数量', '150')
    await tap('支付¥1.50')
    await see('请先勾选同意充值规则')
    await tap('您已同意')
    await tap('支付宝支付')
    await tap('支付¥1.50')
    await see('150积分')
    const order = { pay_type: 'alipay', pay_source: 'app', rule: '1', pay_amount: '1.50', amount: '150' }
    expect(sentTo('recharge/integralPayInfo')).toEqual([order])
    expect(asked.filter(({ kind }) => kind === 'pay')).toMatchObject([{ fields: { provider: 'alipay' } }])
    await tap('完成')
    await see('3150')
    await tap('更多')
    await tap('积分明细')
    await see('+150')
  })

  test('a task is done by doing it, and then opens nothing; a refusal keeps the tasks', async () => {
    const { see, tap, back } = await openApp(home, { as: shopper })
    await tap('关注一家店铺')
    await tap('关注')
    await vi.waitFor(() => expect(pointsOf(1)).toBe(3010))
    back()
    await see('3010')
    await see('已完成')
    refuseOnce('integral_task/getIntegralTaskList', '系统繁忙')
    await pullDown()
    await tap('关注一家店铺')
    await vi.waitFor(() => expect(screen.getAllByText('已完成')).toHaveLength(2))
    expect(location.hash).toBe(home)
  })
})

describe('the recharge', () => {
  test.each(['0', '007', '1.5', ''])('"%s" is refused at once, and at the payment', async text => {
    const { see, tap, type, sentTo } = await openApp(`${recharge}?num=250`, { as: shopper })
    await see('支付¥2.50')
    await tap('您已同意')
    if (text) await type('请输入充值数量', text)
    else await type('请输入充值数量', '1{Backspace}')
    await see('充值数量需为正整数')
    await tap(/^支付¥/)
    await settle()
    expect(sentTo('recharge/integralPayInfo')).toEqual([])
  })

  test.each(['cancelled', 'no order'])('%s: the page stays and says that it failed', async how => {
    const { see, tap, answers } = await openApp(`${recharge}?num=250`, { as: shopper })
    if (how === 'cancelled') answers.pay = how
    else loseReply('recharge/integralPayInfo')
    await tap('您已同意')
    await tap('支付¥2.50')
    await see('支付失败')
    expect([location.hash, pointsOf(1)]).toEqual([`${recharge}?num=250`, 3000])
  })

  test('a window that never answers is no failure: the page gives way to the one below', async () => {
    const { see, tap, answers } = await openApp(`${recharge}?num=250`, { as: shopper })
    answers.pay = () => new Promise(() => {})
    await tap('您已同意')
    await tap('支付¥2.50')
    await vi.waitFor(() => expect(bills.all).toHaveLength(1))
    await settle()
    controlTime()
    const { setPageShown, topPage } = await import('@/kit/pages')
    for (const isShown of [false, true]) setPageShown(topPage.value!, isShown)
    await skip(3000)
    await see('没有收到支付结果，可能已经成功，请以积分余额为准')
    await isAt('#/pages/tabBar/index')
  })
})

test('the wins are asked for past their last page, and a refused page is asked for again', async () => {
  const { tap, scrollDown, sentTo } = await openApp('#/pages/template/wallet/lotterylog', { as: shopper })
  const expectRows = (count: number) => vi.waitFor(() => expect(screen.getAllByText('积分抽奖')).toHaveLength(count))
  await expectRows(15)
  refuseOnce('user_draw/getUserAwardLog', '系统繁忙')
  await scrollDown()
  await tap('加载失败，点击重试')
  await expectRows(19)
  await scrollDown()
  await settle()
  expect(sentTo('user_draw/getUserAwardLog').map(({ page }) => page)).toEqual(['1', '2', '2', '3'])
})

test('the points goods turn the price order on a second tap, and keep it for the sales', async () => {
  const { see, tap, type, gone, sentTo } = await openApp('#/pages/integral/goodsList')
  for (const order of ['价格', '价格', '销量']) await tap(order)
  await type('积分', '风筝')
  await tap('搜索')
  await gone(/保温杯/)
  await see(/风筝/)
  expect(sentTo('goods/integralIndex').map(({ keyword, order, desc }) => `${order} ${desc} ${keyword}`)).toEqual([
    'recommend asc ',
    'price asc ',
    'price desc ',
    'sales desc ',
    'sales desc 风筝',
  ])
})
