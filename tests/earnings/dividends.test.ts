import { fireEvent, screen, within } from '@testing-library/dom'
import { expect, test, vi } from 'vitest'
import { yuan } from '../../sandbox/core/money'
import { isAt } from '../support/address'
import { pause, settle } from '../support/app'
import { owned } from '../support/balances'
import { holdReply } from '../support/holdReply'
import { loseReply, nextCall, refuseOnce } from '../support/presets'
import { cards, tapIn } from '../support/steps'
import { openAsPartner } from './support'

const withdraw = 'dividend_stat/withdraw'
const balance = () => owned(3, 'balance')
const withdrawable = () => Number(screen.getByText('可提（能量）').closest('section')!.querySelector('b')!.textContent)

test('a withdrawal moves a dividend to the balance, and the report shows what is left', async () => {
  const app = await openAsPartner('bonusNew/bonus')
  await app.see('可提（能量）')
  const before = { balance: balance(), withdrawable: withdrawable() }
  await app.tap('提取')
  const [holding] = await cards(10)
  const amount = within(holding!).getByText(/^￥/).textContent!.slice(1)
  await tapIn(holding!, '提现')
  await app.see('您的分红收益已到能量余额')
  await app.tap('确定')
  await app.see('￥0.00')
  expect(yuan(balance() - before.balance)).toBe(amount)
  const { moneyInfo } = await import('@/areas/wallet/moneyInfo')
  await vi.waitFor(() => expect(moneyInfo.value?.balance).toBe(yuan(balance())))

  await app.press('提取记录')
  await app.see(`+${amount}`)
  app.back()
  await isAt('bonusNew/cashList')
  app.back()
  await vi.waitFor(() => expect(withdrawable()).toBeCloseTo(before.withdrawable - Number(amount)))
})

test.each(['沙溪软米 5kg', '古树普洱熟茶饼 357g'])(
  '%s, whose flag is 0 as text or number, only says why',
  async name => {
    const app = await openAsPartner('bonusNew/cashList')
    await tapIn((await app.see(name)).closest('article')!, '提现')
    await app.see(/考核业绩未达标/)
    await app.gone('取消')
    expect(app.sentTo(withdraw)).toEqual([])
  },
)

test('a slow withdrawal is sent once, however often it is tapped', async () => {
  const app = await openAsPartner('bonusNew/cashList')
  const [holding] = await cards(10)
  const reply = holdReply(withdraw)
  await tapIn(holding!, '提现')
  await pause()
  await tapIn(holding!, '提现')
  await reply.deliver()
  await app.see('您的分红收益已到能量余额')
  expect(app.sentTo(withdraw)).toHaveLength(1)
})

test('after a lost reply nothing can be withdrawn until the list has been read again', async () => {
  const app = await openAsPartner('bonusNew/cashList')
  const [holding] = await cards(10)
  loseReply(withdraw)
  nextCall('dividend_stat/withdrawIndex', { does: 'http500' })
  await tapIn(holding!, '提现')
  await app.see('加载失败，点击重试')
  await app.gone('提现')
  await app.tap('加载失败，点击重试')
  await app.see('￥0.00')
  await app.gone('您的分红收益已到能量余额')
})

test('the report can be retried, hides its amounts, and marks the page of its logos', async () => {
  const app = await openAsPartner('bonusNew/bonus', () => refuseOnce('dividend_stat/home', '暂不可用'))
  await app.tap('重新加载')
  await cards(3)
  await app.press('隐藏金额')
  expect(screen.getAllByText('****')).toHaveLength(3)

  const strip = (await app.see('苍')).closest('button')!.parentElement!
  Object.defineProperty(strip, 'clientWidth', { value: 350 })
  for (const [first, dot] of [
    [1, 2],
    [5, 2],
    [6, 3],
    [0, 1],
  ] as const) {
    fireEvent.scroll(strip, { target: { scrollLeft: first * 70 } })
    await screen.findByRole('img', { name: `第${dot}页，共3页` })
  }
})

test("yesterday's block opens the log at yesterday, which the goods filter narrows", async () => {
  const app = await openAsPartner('bonusNew/bonus')
  await app.tap('昨日收益(能量)')
  await app.see('2026-03-04至2026-03-04')
  await app.press('全部')
  await app.press('木雕茶盘', 'radio')
  await settle()
  const asked = { page: '1', date_type: 'day', date_value: '2026-03-04,2026-03-04', shop_id: '' }
  expect(app.sentTo('dividend_stat/earnIndex')).toEqual([
    { ...asked, goods_id: '' },
    { ...asked, goods_id: '7012' },
  ])
})

test("a company's page opens its first goods alone and leads to its own earnings", async () => {
  const app = await openAsPartner('bonusNew/bonusCompany?id=901')
  await app.see('小满农场')
  await app.see('分红比例')
  await app.tap('沙溪软米 5kg')
  expect(screen.getAllByText('分红比例')).toHaveLength(2)
  await app.type('搜索参股商品', '鸡蛋')
  await app.tap('搜索')
  await cards(1)
  await app.see('分红比例')

  await app.tap('累计收益(能量)')
  await app.see('2026-03')
  await settle()
  expect(app.sentTo('dividend_stat/earnIndex')[0]).toMatchObject({ shop_id: '901', date_value: '2026-03' })
  expect(app.sentTo('dividend_stat/home')).toEqual([])
})

test("the orders' period waits in the panel until it is confirmed, and stays for the other tab", async () => {
  const app = await openAsPartner('bonusNew/bonusOrder?id=7001')
  const paidAt = (await cards(10))[0]!.querySelector('time')!.textContent
  await app.tap('筛选')
  await app.tap('2026-03')
  await app.tap('按月选择')
  await app.tap('按日选择')
  await app.tap('完成')
  await app.gone('完成')
  app.back()
  await app.gone('日期')
  await app.tap('筛选')
  await app.see('2026')
  expect(app.sentTo('dividend_stat/orderIndex')).toMatchObject([{ status: '1', date_type: '', date_value: '' }])

  await app.tap('确定')
  await app.tap('已结算')
  await settle()
  await app.gone('加载中')
  await app.gone(paidAt!)
  expect(app.sentTo('dividend_stat/orderIndex').at(-1)).toMatchObject({ status: '2', date_value: '2026' })
})

test('a search without an answer does not pass the earlier rows off as its result', async () => {
  const app = await openAsPartner('bonusNew/bonusSearch')
  await app.see('沙溪软米 5kg')
  loseReply('dividend_stat/goodsIndex')
  await app.type('输入名称', '鸡蛋')
  await app.tap('搜索')
  await app.tap('以下是上次的数据，点击重新加载')
  await cards(1)
})

test.each([
  ['bonusNew/bonus', 'dividend_stat/home'],
  ['bonusNew/bonusCompany?id=901', 'dividend_stat/companyHome'],
  ['template/statistics/goods/stock', 'goods_stock_stat/home'],
  ['template/statistics/honour/cate', 'honor_top/home'],
  ['template/wallet/incomeDetail?id=800150', 'user_money/promotionShow'],
  ['share-income-statistics/share-income-statistics', 'share/stat'],
])('%s offers a retry after a success without its record', async (address, action) => {
  const app = await openAsPartner(address, () => nextCall(action, { msg: '暂不可用', code: 200 }))
  await app.tap('重新加载')
  await app.gone('没有加载出来')
})
