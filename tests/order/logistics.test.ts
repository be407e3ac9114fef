import { within } from '@testing-library/dom'
import user from '@testing-library/user-event'
import { expect, test, vi } from 'vitest'
import type { Preset } from '../../sandbox'
import { advance, shipmentOf } from '../../sandbox/areas/order/logistics/shipments'
import { fulfil, orders } from '../../sandbox/areas/order/orders'
import { openApp, settle, shopper } from '../support/app'
import { nextCall } from '../support/presets'
import { cards, pullDown } from '../support/steps'

const query = 'common/expressQuery'
const courierAnswers = (outcome: Partial<Preset>) => nextCall(query, { times: 0, ...outcome })
const openParcels = (id: number, prepare?: () => unknown) =>
  openApp(`#/pages/order/logistics?id=${id}`, { as: shopper, prepare })
const stationCounts = (parcels: HTMLElement[], counts: number[]) =>
  vi.waitFor(() => expect(parcels.map(card => card.querySelectorAll('li').length)).toEqual(counts))

test.each([
  ['different numbers', 2014, [5, 2]],
  ['the same number', 2015, [3, 3]],
])('two parcels with %s each get their trace', async (_, id, counts) => {
  const { sentTo } = await openParcels(id)
  await stationCounts(await cards(2), counts)
  expect(sentTo(query)).toEqual(orders.get(id)!.parcels!.map(({ number }) => ({ express_no: number, phone: shopper })))
})

test('each courier state has its label, and the head copies company and number as one text', async () => {
  const { asked } = await openParcels(2016)
  const parcels = await cards(8)
  const labels = parcels.map(card => card.querySelector('h2')!.textContent)
  expect(labels).toEqual(['运输中', '已揽收', '疑难', '已签收', '退签', '派件中', '退回', '转投'])
  await user.click(within(parcels[0]!).getAllByText('复制')[0]!)
  expect(asked.at(-1)).toEqual({ kind: 'copy', fields: { text: '韵达快递433009172600' } })
})

test('twenty parcels show before any trace has come', async () => {
  await openParcels(2018, () => courierAnswers({ does: 'silence' }))
  await cards(20)
})

test.each([
  ['an unknown number', 2017, ['查询不到该单号的物流信息', '暂无物流信息']],
  ['no parcels', 2002, ['暂无物流信息']],
])('an order with %s says so, and its pull-down ends', async (_, id, texts) => {
  const { see } = await openParcels(id)
  for (const text of texts) await see(text)
  await pullDown()
})

test('a trace that the network has lost is not told as missing, and can be loaded again', async () => {
  const { tap, gone } = await openParcels(2014, () => nextCall(query, { does: 'http502' }))
  await tap('重新加载')
  await stationCounts(await cards(2), [5, 2])
  await gone('暂无物流信息')
})

test('pull-downs follow a parcel from the shop to the door', async () => {
  const { see } = await openParcels(2002, () => fulfil(orders.get(2002)!))
  await see('已揽收')
  await stationCounts(await cards(1), [1])
  for (let station = 2; station <= 6; station++) {
    advance(shipmentOf('SF1073002002')!)
    await pullDown()
    expect((await cards(1))[0]!.querySelectorAll('li')).toHaveLength(station)
  }
  await see('已签收')
})

test('the tracking page shows two stations, then all, and keeps them after an empty answer', async () => {
  const { tap, gone, sentTo } = await openApp('#/pages/order/logistics_details?ogid=SF1428800731&tel=139')
  await stationCounts([document.body], [2])
  await tap('点击查看更多物流详情')
  await gone('点击查看更多物流详情')
  courierAnswers({ code: 200 })
  await pullDown()
  await settle()
  await stationCounts([document.body], [5])
  expect(sentTo(query).at(-1)).toEqual({ express_no: 'SF1428800731', phone: '139' })
})

test('the tracking page asks nothing without a number', async () => {
  const { see, sentTo } = await openApp('#/pages/order/logistics_details?ogid=')
  await see('暂无物流信息')
  expect(sentTo(query)).toEqual([])
})
