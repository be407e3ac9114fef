import { within } from '@testing-library/dom'
import user from '@testing-library/user-event'
import { describe, expect, test } from 'vitest'
import { orders } from '../../../sandbox/areas/order/orders'
import { refunds } from '../../../sandbox/areas/order/refund/refunds'
import { isAt } from '../../support/address'
import { openApp, settle, shopper } from '../../support/app'
import { nextOrderCall } from '../support'
import { cards, declineSecondTry, tapIn } from '../../support/steps'

const save = 'order_operate/orderRefundLogistics'
const [shoes, boots] = ['轻量缓震跑鞋 男女同款', '防水登山徒步靴']
const idOf = (title: string) => String(orders.get(2020)!.lines.find(line => line.goods.title === title)!.goods.id)

describe('the current form', () => {
  async function openForm(prepare?: () => unknown) {
    const app = await openApp('#/pages/template/afterService/afterDetail?or_id=2', { as: shopper, prepare })
    await app.tap('填写单号')
    await app.see('提交')
    async function fill(number: string) {
      await app.tap('物流公司')
      await app.press('中通快递', 'radio')
      await app.type('请选择', number)
    }
    return { ...app, fill }
  }

  test('starts with all goods, checks in order, and the detail then shows the parcel in place of the address', async () => {
    const { see, tap, press, type, gone, sentTo } = await openForm()
    await see(`${shoes},${boots}`)
    await tap('提交')
    await see('请选择物流公司')
    await tap('物流公司')
    await press('中通快递', 'radio')
    await tap('提交')
    await see('请填写物流单号')
    await type('请选择', ' 7891200999')
    await tap('提交')
    await see('等待商家收货')
    await gone('填写单号')
    const goods = { orl_goods_id: `${idOf(shoes)},${idOf(boots)}`, goods_name: `${shoes},${boots}` }
    const courier = { orl_logistics_id: 2, logistics_name: '中通快递', orl_logistics_num: '7891200999' }
    expect(sentTo(save)).toEqual([{ or_id: '2', data: [{ orl_refund_id: '2', ...goods, ...courier }] }])
    await tap('查看物流')
    await isAt('order/logistics_details?ogid=7891200999&tel=13800000002')
    await see(/已上门揽收/)
  })

  test('marks count once they are confirmed, and a parcel without goods is not sent', async () => {
    const { see, tap, press, fill, sentTo } = await openForm()
    await fill('7891200999')
    await tap('选择商品')
    await press(shoes, 'checkbox')
    await press('关闭')
    await see(`${shoes},${boots}`)
    await tap('选择商品')
    await press(boots, 'checkbox')
    await tap('确认')
    await tap('提交')
    await see('请选择商品')
    expect(sentTo(save)).toEqual([])
  })

  test('a list that did not arrive is asked for again when its sheet opens', async () => {
    const { see, tap, fill } = await openForm(() => nextOrderCall('logisticsCode', { does: 'http500' }))
    await settle()
    await fill('7891200999')
    await tap('提交')
    await see('等待商家收货')
  })

  test('after a lost answer the detail shows the parcel, and the form asks before it sends another', async () => {
    const { see, tap, back, fill } = await openForm()
    await fill('7891200999')
    nextOrderCall('orderRefundLogistics', { does: 'http502' })
    await tap('提交')
    await see('网络异常，请检查网络')
    await declineSecondTry('提交')
    back()
    await see('等待商家收货')
    expect(refunds.get(2)!.parcels).toHaveLength(1)
  })
})

describe('the older form', () => {
  async function openForm() {
    const app = await openApp('#/pages/template/AftersalesService/inputLogistics?or_id=2', { as: shopper })
    await app.tap('我要寄件')
    await app.see('添加物流')
    async function mark(card: HTMLElement, ...titles: string[]) {
      await tapIn(card, /^选择商品/)
      for (const title of titles) await app.press(title, 'checkbox')
      await app.press('确定')
      await settle()
    }
    async function chooseCourier(card: HTMLElement) {
      await tapIn(card, /^物流公司/)
      await app.press('顺丰速运', 'radio')
      await settle()
    }
    const enter = (card: HTMLElement, number: string) => user.type(within(card).getByRole('textbox'), number)
    return { ...app, mark, chooseCourier, enter }
  }

  test('takes several parcels, each with marks of its own, once; then the return step gives way to the detail', async () => {
    const { see, tap, mark, chooseCourier, enter, sentTo } = await openForm()
    await tap('添加物流')
    await tap('添加物流')
    const [first, deleted, last] = (await cards(3)) as [HTMLElement, HTMLElement, HTMLElement]
    await mark(first, boots, shoes)
    await chooseCourier(first)
    await enter(first, 'SF100001')
    await tap('提交申请')
    await see('请选择商品')
    await mark(last, boots)
    await tapIn(deleted, '删除')
    await tap('提交申请')
    await see('请选择物流')
    await chooseCourier(last)
    await tap('提交申请')
    await see('请选填写物流单号')
    await enter(last, 'SF100002')

    nextOrderCall('orderRefundLogistics', { does: 'delay', ms: 100 })
    await user.tripleClick(await see('提交申请'))
    await isAt('template/AftersalesService/refundApply?or_id=2')
    const data = [
      { orl_goods_id: `${idOf(shoes)},${idOf(boots)}`, goods_name: shoes, orl_logistics_num: 'SF100001' },
      { orl_goods_id: idOf(boots), goods_name: boots, orl_logistics_num: 'SF100002' },
    ]
    expect(sentTo(save)).toMatchObject([{ data }])
  })

  test('after a lost answer it is ready again and tells the return step nothing', async () => {
    const { see, tap, mark, chooseCourier, enter } = await openForm()
    const { listen } = await import('@/kit/events')
    let told = 0
    listen('update_detail', () => told++)
    const [card] = (await cards(1)) as [HTMLElement]
    await mark(card, shoes)
    await chooseCourier(card)
    await enter(card, 'SF100001')
    nextOrderCall('orderRefundLogistics', { does: 'http500' })
    await tap('提交申请')
    await see('网络异常，请检查网络')
    expect((await see('提交申请')).getAttribute('aria-busy')).toBe('false')
    expect(told).toBe(0)
  })
})
