import { screen } from '@testing-library/dom'
import { expect, test, vi } from 'vitest'
import { cardWith, cards, tapIn } from '../../support/steps'
import { openWarehouse } from './support'

const ticked = () => screen.getAllByRole('checkbox', { checked: true }).map(({ textContent }) => textContent!.trim())

test('only "确定" applies the filter, with its ids in the order of the options', async () => {
  const app = await openWarehouse('buyList')
  await cards(10)
  await app.tap('筛选')
  for (const option of ['转赠', '进货', /雨前云雾绿茶/, /阳光青提/]) await app.press(option, 'checkbox')
  await app.press('结束时间')
  await app.tap('确认')
  await app.tap('确定')
  await cardWith('转赠人：陈掌柜')
  await cards(6)
  await app.see('38')
  expect(app.sentTo('cloud_store/purchaseIndex').at(-1)).toEqual({
    page: '1',
    cloud_store_id: '12',
    csg_id: '2,6',
    type: '0,1',
    start_at: '',
    end_at: expect.stringMatching(/^\d{4}-\d\d-\d\d \d\d:\d\d$/),
    keyword: '',
  })

  await app.tap('筛选')
  await app.tap('重置')
  await app.tap('筛选')
  await app.tap('筛选')
  await vi.waitFor(() => expect(ticked()).toHaveLength(4))
  expect(app.sentTo('cloud_store/purchaseIndex')).toHaveLength(2)
})

test('the next page keeps the searched word, and a return keeps the ticks of the applied filter', async () => {
  const app = await openWarehouse('outList')
  await app.tap('筛选')
  await app.press(/山野土蜂蜜/, 'checkbox')
  await app.tap('确定')
  await app.type('搜索发货记录', '蜂蜜')
  await app.tap('搜索')
  await cards(10)
  await app.type('搜索发货记录', '杨春燕')
  await app.scrollDown()
  await vi.waitFor(() =>
    expect(app.sentTo('cloud_store/shippingIndex').at(-1)).toMatchObject({ page: '2', keyword: '蜂蜜', csg_id: '1' }),
  )

  await tapIn(await cardWith('杨春燕'), '编辑')
  await app.see('收货信息')
  await app.press('返回')
  await app.tap('筛选')
  await vi.waitFor(() => expect(app.sentTo('cloud_store/searchConf')).toHaveLength(2))
  expect(ticked()).toEqual([expect.stringContaining('山野土蜂蜜')])
})

test('the money records send both filters, each as soon as it is chosen', async () => {
  const app = await openWarehouse('moneyRecord')
  await cards(10)
  await app.tap('类型筛选')
  await app.press('澄豆', 'radio')
  await app.tap('商品筛选')
  await app.press(/沙溪软米/, 'radio')
  await app.see('暂无数据')
  await app.see('0.00')
  expect(app.sentTo('cloud_store/settleIndex').slice(1)).toMatchObject([
    { goods_id: '', money_type: 'cheng_dou' },
    { goods_id: '7', money_type: 'cheng_dou' },
  ])
})
