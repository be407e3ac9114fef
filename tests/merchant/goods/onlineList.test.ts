import user from '@testing-library/user-event'
import { expect, test, vi } from 'vitest'
import { checkBounds, noBounds } from '@/areas/merchant/goods/list/choices'
import { goodsNamed } from '../../../sandbox/areas/mall/goods'
import { settle } from '../../support/app'
import { holdReply } from '../../support/holdReply'
import { inOnlineShop, nextShopCall } from '../backOffice'
import { cardWith, cards, tapOnCard } from '../../support/steps'
import { stored, titles } from './steps'

async function openList() {
  const app = await inOnlineShop('manageGoods/goods?shopId=2')
  await app.see('出售中(23)')
  return app
}

test('the keyword, the order and the bounds go with every request and outlast a change of tab', async () => {
  const { type, tap, press, see, sentTo } = await openList()
  const first = { page: '1', shop_id: '2', status: '4', keyword: '', order: 'g_create_time,desc' }
  expect(sentTo('goods/lst')).toEqual([{ ...first, price_range: ',', sales_range: ',' }])

  await type('商品名称、商品ID、商家编码', '茶{Enter}')
  await tap('最新创建时间')
  await press('价格从低到高', 'radio')
  await tap('筛选')
  await type('最低销量', '9')
  await tap('重置')
  await type('最高价', '40')
  await tap('确定')
  await vi.waitFor(() => expect(titles()).toEqual(['港式奶茶粉 12条', '苦荞茶 500g']))
  await tap('待上架')
  await see('待上架(1)')
  const kept = { keyword: '茶', order: 'g_price,asc', price_range: ',40', sales_range: ',' }
  expect(sentTo('goods/lst').at(-1)).toEqual({ ...first, ...kept, status: '2' })
})

test.each([
  [{ priceMin: '-1', saleMin: '-1' }, '最低价不能小于0'],
  [{ priceMin: '10', priceMax: '9.5' }, '最低价不能大于最高价'],
  [{ saleMin: '-1' }, '最低销量不能小于0'],
  [{ saleMin: '100', saleMax: '20' }, '最低销量不能大于最高销量'],
  [{ priceMin: '10', saleMax: '-5' }, undefined],
])('the bounds %o are answered with %s', (bounds, message) => {
  expect(checkBounds({ ...noBounds, ...bounds })).toBe(message)
})

test('a goods that is taken off leaves without a reload, and the next pages skip none', async () => {
  const { tap, see, scrollDown, sentTo } = await openList()
  await tapOnCard('烤乳扇', '下架')
  await see('确定下架吗')
  await tap('确定')
  await see('出售中(22)')
  expect(sentTo('goods/down')).toEqual([{ shop_id: '2', ids: [goodsNamed('烤乳扇').id] }])
  expect(sentTo('goods/lst')).toHaveLength(1)
  await scrollDown()
  await cards(20)
  await scrollDown()
  await cards(22)
  expect(new Set(titles()).size).toBe(22)
})

test('a batch sends the selected goods in the order of the list; a refusal keeps them selected', async () => {
  const { tap, see, sentTo } = await openList()
  await tap('批量操作')
  for (const title of ['苦荞茶 500g', '烤乳扇 10片']) await tap(title)
  await user.click((await cardWith('竹制茶盘')).querySelector('footer')!)
  nextShopCall('goods/down', { msg: '系统繁忙' })
  await tap('批量下架')
  await tap('确定')
  await see('系统繁忙')
  await see('已选3个商品')
  await tap('批量下架')
  await tap('确定')
  await see('出售中(20)')
  await see('已选0个商品')
  expect(sentTo('goods/lst')).toHaveLength(2)
  expect(sentTo('goods/down')[1]!.ids).toEqual(['烤乳扇', '竹制茶盘', '苦荞茶'].map(word => goodsNamed(word).id))
})

test('after a deletion without an answer the list shows what the host did', async () => {
  const { tap, press, see, sentTo } = await openList()
  nextShopCall('goods/del', { does: 'http502' })
  await tapOnCard('烤乳扇', '更多')
  await press('删除')
  await tap('确定')
  await see('出售中(22)')
  expect(titles()).not.toContain('烤乳扇 10片')
  expect(sentTo('goods/del')).toHaveLength(1)
})

test('the last search leaves no rows for a batch while the next one is on its way', async () => {
  const { type, see } = await openList()
  const search = holdReply('goods/lst')
  await type('商品名称、商品ID、商家编码', '竹制茶盘{Enter}')
  expect(titles()).toEqual([])
  await search.deliver()
  await see('出售中(1)')
})

test('sharing stores the card and sends its code to WeChat', async () => {
  const { tap, asked, gone } = await openList()
  await tapOnCard('烤乳扇', '更多')
  await tap('分享')
  await gone('澄岫朋友圈')
  await tap('微信好友')
  await settle()
  const card = stored('shareData')
  expect(card).toMatchObject({ source: 'mall', title: '烤乳扇 10片', intro: '美好事物，都分享给您' })
  expect(asked.find(({ kind }) => kind === 'wechatShare')!.fields).toMatchObject({
    path: `/pages/tabBar/index?codeNew=${card.codeNew}`,
    image: `${card.image}?x-oss-process=image/resize,h_500,w_400,m_fill`,
  })
})

test('an edit leads back to all goods under review, whatever was searched and filtered', async () => {
  const { tap, see, type, sentTo } = await openList()
  await type('商品名称、商品ID、商家编码', '乳扇{Enter}')
  await tap('筛选')
  await type('最高价', '1000')
  await tap('确定')
  await vi.waitFor(() => expect(titles()).toHaveLength(1))
  await tapOnCard('烤乳扇', '编辑')
  await tap('立即发布')
  await see('待审核(2)')
  await cardWith('烤乳扇')
  expect(sentTo('goods/lst').at(-1)).toMatchObject({ keyword: '', price_range: ',' })
})
