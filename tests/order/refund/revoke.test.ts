import { describe, expect, test, vi } from 'vitest'
import { orders } from '../../../sandbox/areas/order/orders'
import { isAt } from '../../support/address'
import { openApp, shopper } from '../../support/app'
import { nextOrderCall } from '../support'
import { cards, tapIn } from '../../support/steps'

const revoke = 'order_operate/orderRefundRevoke'

describe('the refund list', () => {
  const openList = () => openApp('#/pages/template/afterService/refundList', { as: shopper })

  test('asks before it revokes; the card goes, and the next pages lose no refund', async () => {
    const { see, tap, gone, scrollDown, sentTo } = await openList()
    await tap('撤销申请')
    await see('确定撤销申请吗')
    await tap('取消')
    nextOrderCall('orderRefundRevoke', { msg: '商家已处理' })
    await tap('撤销申请')
    await tap('确定')
    await see('商家已处理')
    await tap('撤销申请')
    await tap('确定')
    await see('撤销成功')
    await gone('撤销申请')
    await cards(9)
    expect(sentTo(revoke)).toHaveLength(2)
    expect(orders.get(2005)!.refund).toBe(0)

    await scrollDown()
    await cards(11)
    await scrollDown()
    await vi.waitFor(() => expect(sentTo('order_operate/orderRefundList').at(-1)).toEqual({ page: '3' }))
  })

  test('is read again when a revoke gets no answer', async () => {
    const { see, tap, gone } = await openList()
    nextOrderCall('orderRefundRevoke', { does: 'http502' })
    await tap('撤销申请')
    await tap('确定')
    await see('网络异常，请检查网络')
    await gone('撤销申请')
    expect((await cards(10))[0]!.textContent).toContain('申请已撤销')
  })

  test.each([
    [0, 2005, 'template/goodsDetails/goodsDetails'],
    [3, 2006, 'around/goodsInfo'],
  ])('the goods of card %i open their own kind of page', async (index, order, route) => {
    await openList()
    const { id, title } = orders.get(order)!.lines[0]!.goods
    await tapIn((await cards(10))[index]!, title)
    await isAt(`${route}?id=${id}`)
  })
})

describe.each([
  ['detail', 'refundApply?or_id=1'],
  ['return step', 'inputLogistics?or_id=2'],
])('the older %s', (_, address) => {
  test.each([
    ['answered', undefined, '撤销申请成功'],
    ['lost', { does: 'http502' }, '网络异常，请检查网络'],
  ] as const)(
    'stays after a refusal, and ends on 已撤销 after a revoke whose reply is %s',
    async (_, outcome, told) => {
      const { see, tap, gone } = await openApp(`#/pages/template/AftersalesService/${address}`, { as: shopper })
      nextOrderCall('orderRefundRevoke', {})
      await tap('撤销申请')
      await tap('确定取消')
      await see('操作失败')
      await gone('确定取消')
      if (outcome) nextOrderCall('orderRefundRevoke', outcome)
      await tap('撤销申请')
      await tap('确定取消')
      await see(told)
      await see('已撤销')
      await gone('撤销申请')
    },
  )
})
