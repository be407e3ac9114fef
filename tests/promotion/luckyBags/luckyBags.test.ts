import { expect, test } from 'vitest'
import { monthAndDay } from '@/areas/promotion/luckyBags/sale'
import { orders } from '../../../sandbox/areas/order/orders'
import { order, service } from '../../../sandbox/areas/order/seedOrder'
import { people } from '../../../sandbox/core/people'
import { isAt } from '../../support/address'
import { openApp, shopper } from '../../support/app'

test.each([
  ['2026-12-01 10:00:00', '12:01'],
  ['2027/1/9 0:00:00', '01:09'],
])('the sale date %s reads %s', (text, shown) => expect(monthAndDay(text)).toBe(shown))

test.each([
  [/山野土蜂蜜/, '#/pages/template/goodsDetails/goodsDetails?id=1'],
  ['苍山下午茶双人套餐', '#/pages/around/goodsInfo?id=9001'],
])('the goods come in pairs, and %s opens its own kind of page', async (title, hash) => {
  const { see, tap } = await openApp('#/pages/template/wallet/FuBaoGoods', { as: shopper })
  await see(title)
  expect([...document.querySelectorAll('.van-swipe-item')].map(pair => pair.children.length)).toEqual([2, 2, 1])
  await tap(title)
  await isAt(hash)
})

test('the balance names its frozen part, and a purchase leads to its goods', async () => {
  function prepare() {
    const tea = service('新客品茶一盏')
    const buyer = people.get(6)!
    orders.all.length = 0
    orders.add(order(buyer, 1, 0, tea, { luckyOff: 250 }))
    orders.add(order(buyer, 2, 1, tea, { luckyOff: 100 }))
  }
  const { see, tap } = await openApp('#/pages/template/wallet/fubao', { as: '13800000006', prepare })
  await see('（其中冻结金额2.50）')
  await tap('查看商品')
  await isAt('#/pages/around/goodsInfo?id=9003')
})
