import { screen } from '@testing-library/dom'
import { expect, test, vi } from 'vitest'
import type { CompanyIncome } from '@/areas/earnings/company/api'
import { isAt } from '../support/address'
import { openApp, settle, shopper } from '../support/app'
import { nextCall, refuseOnce } from '../support/presets'
import { cards, pullDown, tapIn } from '../support/steps'
import { editReplies, openAsPartner } from './support'

const overview = 'template/statistics/companyIncome'

test('a refusal means that no company is signed, a lost reply does not', async () => {
  const app = await openApp(`#/pages/${overview}`, {
    as: shopper,
    prepare: () => nextCall('company_stat/home', { does: 'http500' }),
  })
  await app.see('没有加载出来')
  await app.gone('您还未签约服务公司~')
  await app.tap('重新加载')
  await app.see('您还未签约服务公司~')
  await app.gone('未签约服务公司')
})

test('a company that is not signed yet says so', async () => {
  const app = await openAsPartner(overview)
  await app.see(/有限公司$/)
  editReplies<CompanyIncome>('company_stat/home', data => (data.company.is_virtual = 1))
  await pullDown()
  await app.see(/有限公司\(待签约\)$/)
})

test.each([
  ['散养土鸡蛋 30枚', { goods_id: '7003', output_company_id: '' }],
  ['阿岚茶室', { goods_id: '', output_company_id: '902' }],
])('the orders of %s are asked for by its id alone', async (name, fields) => {
  const app = await openAsPartner(overview)
  await tapIn((await app.see(name)).closest('article')!, '查看订单')
  await app.see(/^单量：[1-9]/)
  expect(app.sentTo('company_stat/orderList')).toEqual([
    { page: '1', keyword: '', date_type: 'month', date_value: '2026-3', ...fields },
  ])
})

test('the next page of orders keeps the searched word and the chosen period', async () => {
  const app = await openAsPartner('template/statistics/companyOrder?gid=&cid=901')
  await app.tap('2026年3月')
  await app.tap('按年选择')
  await app.tap('确定')
  await cards(10)
  await app.type('搜索', '蜂蜜')
  await app.tap('搜索')
  await vi.waitFor(() => expect(screen.getAllByText('山野土蜂蜜 500g')).toHaveLength(10))
  await app.type('搜索', '鸡蛋')
  await app.scrollDown()
  await settle()
  expect(app.sentTo('company_stat/orderList').at(-1)).toMatchObject({ page: '2', keyword: '蜂蜜', date_value: '2026' })
})

test('no total stands above a period that has not come', async () => {
  const app = await openAsPartner('template/statistics/companyOrder?gid=&cid=901')
  await app.see(/^单量：[1-9]/)
  refuseOnce('company_stat/orderList', '系统繁忙')
  await app.tap('2026年3月')
  await app.tap('按年选择')
  await app.tap('确定')
  await app.see('系统繁忙')
  await app.gone(/^单量/)
  await app.tap('加载失败，点击重试')
  await app.see(/^单量：[1-9]/)
})

test("the settlement log and a goods' log open from the overview with its total", async () => {
  const app = await openAsPartner(overview)
  const head = (await app.see('总收益')).closest('section')!
  const total = head.querySelector('p')!.textContent!.trim()
  await tapIn(head, '查看明细')
  await app.see('小满农场服务收益')
  await app.see(total)

  app.back()
  await isAt(overview)
  await tapIn((await app.see('沙溪软米 5kg')).closest('article')!, '查看明细')
  await app.see(/^收益：\d+\.\d\d$/)
  expect(app.sentTo('company_stat/promotionLogList')[0]).toMatchObject({ goods_id: '7002', date_value: '2026-3' })
})
