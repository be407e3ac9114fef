import { beforeEach, expect, test } from 'vitest'
import { app, logIn, people, resetState } from '../../../sandbox'
import { cart } from '../../../sandbox/areas/mall/cart'
import { goodsNamed } from '../../../sandbox/areas/mall/goods'
import { approveGoods } from '../../../sandbox/areas/merchant/goods/review'
import { close, orders } from '../../../sandbox/areas/order/orders'

const [buyer, neighbour, merchant] = [1, 3, 4]
beforeEach(resetState)

async function call(user: number, action: string, fields: object) {
  const headers = { token: logIn(people.get(user)!).token, 'content-type': 'application/json' }
  return (await app.request(`/${action}`, { method: 'POST', headers, body: JSON.stringify(fields) })).json()
}
const preview = (goods_id: number, count = 1, address_id = 1) =>
  call(buyer, 'api/order/confirmShow', { source: 'mall', address_id, goods_arr: [{ goods_id, sku_id: 0, count }] })
const submit = (order_key: string) => call(buyer, 'api/order/confirmSubmit', { order_key, messages: [] })

test.each([
  ['a free province', 9, 1, '0.00'],
  ['the first fee', 5, 21, '16.00'],
  ['a step that is begun', 6, 21, '19.00'],
  ['two steps', 8, 21, '22.00'],
])('the checkout charges by the template: %s', async (_, count, address, freight) => {
  expect((await preview(501, count, address)).data.freight_amount).toBe(freight)
})

test('goods that are taken off can be neither found, nor opened, nor ordered from an open checkout', async () => {
  const { order_key } = (await preview(506)).data
  await call(merchant, 'business/goods/down', { shop_id: 2, ids: [506] })
  expect((await submit(order_key)).msg).toBe('商品已下架')
  expect((await call(buyer, 'api/goods/detail', { id: 506 })).msg).toBe('商品已下架')
})

test('an edit leaves old orders as they were and carts their lines; a cancelled order returns its stock', async () => {
  const cakes = goodsNamed('鲜花饼 8枚')
  const { stock } = cakes.skus[0]!
  const [order_id] = (await submit((await preview(cakes.id, 2)).data.order_key)).data.orderInfo_ids
  const order = orders.get(order_id)!
  const before = structuredClone(order.lines)

  const { data } = await call(merchant, 'business/goods/detail', { id: cakes.id })
  const changed = { g_title: '新饼', spec_str: '口味:玫瑰;', spec_list: [{ ...data.spec_list[0], price: '99' }] }
  expect((await call(merchant, 'business/goods/edit', { ...data, ...changed, id: cakes.id })).code).toBe(200)
  approveGoods(cakes)
  expect(order.lines).toEqual(before)
  expect(cart.filter(row => row.goods === cakes.id)).toMatchObject([{ sku: cakes.skus[0]!.id }])
  close(order)
  expect(cakes.skus).toMatchObject([{ fullPrice: 9900, stock }])
})

test.each([
  ['goods/del', { shop_id: 1, ids: [506] }],
  ['goods/goodsDetails', { goods_id: 506 }],
  ['goods/editFreight', { goods_id: 1, g_template_id: 26 }],
  ['store_goods/isGoodsDel', { goods_id: 9001 }],
  ['freight_template/del', { shop_id: 1, ft_id: 26 }],
])('%s refuses what belongs to another merchant', async (action, fields) => {
  expect((await call(neighbour, `business/${action}`, fields)).msg).toMatch(/不存在$/)
})
