import { screen } from '@testing-library/dom'
import { expect, test, vi } from 'vitest'
import type { ShelfGoods } from '@/areas/merchant/goods/storeList/kinds'
import { menuOf } from '@/areas/merchant/goods/storeList/menu'
import { services } from '../../../sandbox/areas/local/services'
import { goodsNamed } from '../../../sandbox/areas/mall/goods'
import { isAt } from '../../support/address'
import { settle } from '../../support/app'
import { holdReply } from '../../support/holdReply'
import { inOnlineShop, inStore, nextShopCall } from '../backOffice'
import { openInOnlineShop } from '../shop/support'
import { cardWith, cards, tapOnCard } from '../../support/steps'
import { titles } from './steps'

const page = 'goodsManage/goodsManage'
const serviceNamed = (word: string) => services.find(({ shop, title }) => shop === 7 && title.includes(word))!

async function choose(title: string, item: string) {
  if (!(await cardWith(title)).querySelector('[role=menu]')) await tapOnCard(title, '更多操作')
  await tapOnCard(title, item, 'menuitem')
}

test.each([
  [4, undefined, '修改数量 编辑 草稿箱 售馨 下架 删除'],
  [2, undefined, '修改数量 编辑 草稿箱 售馨 上架 删除'],
  [6, undefined, '编辑 草稿箱 删除'],
  [5, false, '编辑 删除'],
  [4, false, '改库存 改运费 编辑 草稿箱 售馨 下架 设为新品 删除'],
  [2, true, '改库存 改运费 编辑 草稿箱 售馨 上架 删除'],
] as const)('the menu under status %i (online and new: %s) is %s', (status, isNew, texts) => {
  const menu = menuOf({ isNew } as ShelfGoods, status, isNew !== undefined)
  expect(menu.map(({ text }) => text).join(' ')).toBe(texts)
})

test('a service is taken off at once; the next pages skip none, retry when refused, and end by the total', async () => {
  const { tap, see, scrollDown, sentTo } = await inStore(page)
  expect((await cardWith('茶位费')).querySelector('img')).toBeNull()
  await choose('古树茶私人品鉴会', '下架')
  await see('操作成功')
  await cards(9)
  expect(sentTo('store_goods/updateDraftBox')).toEqual([{ goods_id: '9004', status: '2' }])
  nextShopCall('store_goods/goodsList', {})
  await scrollDown()
  await tap('加载失败，点击重试')
  await cards(20)
  await scrollDown()
  await cards(21)
  await see('上拉显示更多')
  await scrollDown()
  await see('没有更多数据了')
  expect(new Set(titles()).size).toBe(21)

  await tap('已下架')
  await cardWith('古树茶私人品鉴会')
  await see('没有更多数据了')
})

test('goods that are given away can only change their stock; a refused one stays in the popup', async () => {
  const { tap, type, see, gone, sentTo } = await inStore(page)
  await choose('三道茶', '下架')
  await see('免费领中的商品不能下架')
  await choose('三道茶', '删除')
  await see('免费领中的商品不能删除')
  expect([...sentTo('store_goods/updateDraftBox'), ...sentTo('store_goods/isGoodsDel')]).toEqual([])

  const { stock } = serviceNamed('三道茶').skus[0]!
  await choose('三道茶', '修改数量')
  expect((await screen.findByPlaceholderText<HTMLInputElement>('请输入库存')).value).toBe(String(stock))
  expect(sentTo('store_goods/storeDetails')).toEqual([])
  await type('请输入库存', '-3')
  await tap('确定')
  await settle()
  expect(screen.getByPlaceholderText<HTMLInputElement>('请输入库存').value).toBe('-3')
  await type('请输入库存', '7')
  await tap('确定')
  await see('库存: 7')
  await gone('修改数量')
  expect(serviceNamed('三道茶').skus[0]!.stock).toBe(7)
})

test('a refused change of state keeps the row and its menu, and reads nothing again', async () => {
  const { see, sentTo } = await inStore(page, () => nextShopCall('store_goods/updateDraftBox', { msg: '活动中' }))
  await choose('茶位费', '草稿箱')
  await see('活动中')
  await settle()
  expect((await cardWith('茶位费')).querySelector('[role=menu]')).not.toBeNull()
  expect(sentTo('store_goods/goodsList')).toHaveLength(1)
})

test('a change of one row does not wait for the answer about another', async () => {
  const { sentTo } = await inStore(page)
  const first = holdReply('store_goods/updateDraftBox')
  await choose('茶位费', '草稿箱')
  await choose('古树茶私人品鉴会', '下架')
  await cards(9)
  await first.deliver()
  await cards(8)
  expect(sentTo('store_goods/updateDraftBox')).toHaveLength(2)
})

test('after a change of state without an answer the list is read again', async () => {
  await inStore(page, () => nextShopCall('store_goods/updateDraftBox', { does: 'http502' }))
  await choose('茶位费', '草稿箱')
  await vi.waitFor(() => {
    expect(titles()).toHaveLength(10)
    expect(titles().join()).not.toContain('茶位费')
  })
})

test('a stock that has arrived without an answer closes its popup: another tap would put back what was sold', async () => {
  const { tap, type, see, gone } = await inOnlineShop(page)
  await choose('烤乳扇', '改库存')
  await type('请输入库存', '5')
  nextShopCall('goods/editInventory', { does: 'http502' })
  await tap('确定')
  await see('库存: 5')
  await gone('单规格商品可直接修改总库存')
})

test('a stock that was only looked at is not sent', async () => {
  const { tap, see, gone, sentTo } = await inOnlineShop(page)
  await choose('烤乳扇', '改库存')
  await see('单规格商品可直接修改总库存')
  // The phone lay aside meanwhile, and buyers went on ordering.
  goodsNamed('烤乳扇').skus[0]!.stock = 3
  const { setPageShown, stack } = await import('@/kit/pages')
  for (const shown of [false, true]) setPageShown(stack.at(-1)!, shown)
  await see('库存: 3')
  await tap('确定')
  await gone('单规格商品可直接修改总库存')
  expect(sentTo('goods/editInventory')).toEqual([])
})

test('an online row asks first, is marked new in place, and sends its prices with the stock', async () => {
  const { tap, type, see, sentTo } = await inOnlineShop(page)
  await choose('烤乳扇', '设为新品')
  await see('是否设为新品')
  await tap('确定')
  await settle()
  await tapOnCard('烤乳扇', '更多操作')
  await see('取消新品')

  await choose('烤乳扇', '改库存')
  await type('请输入库存', '5')
  await tap('确定')
  await see('库存: 5')
  const goods_id = String(goodsNamed('烤乳扇').id)
  expect(sentTo('goods/editInventory')).toEqual([
    { goods_id, g_price: '39.00', g_member_discount: '32.00', g_goods_num: '5' },
  ])

  await choose('烤乳扇', '售馨')
  await see('当前商品是否已售罄')
  await tap('确定')
  await cards(9)
  expect(sentTo('goods/updateDraftBox')).toEqual([{ goods_id, g_status: '6' }])
  expect(sentTo('goods/goodsList')).toHaveLength(1)
})

test('the stock of goods with SKUs is changed in the stock editor', async () => {
  await inOnlineShop(page)
  await choose('小青柑', '改库存')
  await isAt('business/goodsManage/SpecificationsDetail')
})

test('a shop that is not open for business cannot publish', async () => {
  const { gone } = await openInOnlineShop(page, { stored: { shopId: '7', shopType: '2', shopStatus: '1' } })
  await cards(10)
  await gone('发布商品')
})
