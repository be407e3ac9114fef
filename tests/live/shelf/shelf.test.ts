import { expect, test, vi } from 'vitest'
import { roomOf } from '../../../sandbox/areas/live/rooms'
import { goodsNamed, goodsOnSale } from '../../../sandbox/areas/mall/goods'
import { isAt } from '../../support/address'
import { openApp, shopper } from '../../support/app'
import { loseReply } from '../../support/presets'

const shelf = () => roomOf({ id: 1 }).shelf.map(({ goodsId }) => goodsId)

test('choices outlast searches, come back ticked and are imported once each', async () => {
  const app = await openApp('#/pages/Live/goods-choose?live_id=1001', { as: shopper })
  await app.tap('确定')
  await app.see('请选择需要导入的商品')
  async function find(word: string) {
    await app.type('输入进行搜索', word)
    await app.tap('搜索')
    await vi.waitFor(() => expect(document.querySelectorAll('[role=checkbox]')).toHaveLength(1))
    return goodsNamed(word)
  }
  const chosen = []
  for (const word of ['沃柑', '民谣吉他']) {
    chosen.push(await find(word))
    await app.tap(chosen.at(-1)!.title)
  }
  const again = await app.see((await find('沃柑')).title)
  expect(again.closest('[role=checkbox]')!.getAttribute('aria-checked')).toBe('true')
  await app.tap('确定')
  await isAt('tabBar/index')
  expect(shelf()).toHaveLength(4)
  expect(app.sentTo('live_new/goodsStore')).toEqual([{ goods_ids: chosen.map(({ id }) => id).join(',') }])
})

test('a removal asks first; without an answer the shelf is read again and the console is told', async () => {
  const app = await openApp('#/pages/Live/goods-delete?live_id=1001', { as: shopper })
  const onRemoved = vi.fn()
  ;(await import('@/kit/events')).listen('updateGoodes1', onRemoved)
  loseReply('live_new/goodsDestroy')
  await app.tap(/固体水彩/)
  await app.tap('删除')
  await app.see('你确定要删除选择商品吗')
  expect(shelf()).toHaveLength(2)
  await app.tap('确定')
  await app.see('网络异常，请检查网络')
  await app.gone(/固体水彩/)
  expect(onRemoved).toHaveBeenCalledOnce()
  await app.tap('删除')
  await app.see('请先选择商品')
})

test('a shelf that the host sends in several pages is shown whole', async () => {
  await openApp('#/pages/Live/goods-delete?live_id=1001', {
    as: shopper,
    prepare() {
      const goods = goodsOnSale().slice(0, 21)
      roomOf({ id: 1 }).shelf = goods.map(({ id }) => ({ goodsId: id, isTop: false, isExplained: false }))
    },
  })
  await vi.waitFor(() => expect(document.querySelectorAll('[role=checkbox]')).toHaveLength(21))
})

test('a price that changes during the live is current when a viewer opens the shelf', async () => {
  const app = await openApp('#/pages/Live/play?liveId=2701', { as: shopper })
  await app.see(/雨前云雾绿茶/) // the explained goods: the shelf has been read
  for (const sku of goodsNamed('古树普洱').skus) sku.price = 1234
  await app.press(/^商品/)
  await app.see('￥12.34')
})
