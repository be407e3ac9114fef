import { screen } from '@testing-library/dom'
import { expect, onTestFinished, test, vi } from 'vitest'
import type { Application } from '@/areas/partner/applications/api'
import { stateOf } from '@/areas/partner/applications/states'
import { applications } from '../../../sandbox/areas/partner/applications/table'
import { vouchers } from '../../../sandbox/areas/partner/applications/vouchers'
import { isAt } from '../../support/address'
import { openApp, pause, settle, shopper } from '../../support/app'
import { holdReply } from '../../support/holdReply'
import { photos } from '../../support/pictures'
import { loseReply, refuseOnce } from '../../support/presets'

type App = Awaited<ReturnType<typeof openApp>>
const openDetail = (id: number, as = shopper) => openApp(`#/pages/tools/partner/detail?id=${id}`, { as })
async function pick(app: App, button: string) {
  app.answers.choose = photos('receipt')
  await app.tap(button)
  await app.tap('从相册选择')
  await pause()
}

const noContract = { contract: { id: 0, name: '' } }
test.each<[number | string, Partial<Application>, (string | boolean | undefined)[]]>([
  // status, what the record lacks, [note, button, contract block, its action]
  [0, {}, [undefined, '立即支付', false, undefined]],
  [1, {}, ['线下转账审核中', undefined, false, undefined]],
  [1, { pay_image: '' }, [undefined, undefined, false, undefined]],
  ['2', {}, [undefined, '签订合同', true, 'sign']],
  [2, noContract, [undefined, undefined, true, undefined]],
  [2, { ...noContract, contract_fill_id: 0 }, [undefined, undefined, false, undefined]],
  [3, {}, ['审核失败：模糊', '确认', false, undefined]],
  [3, { pay_image: '' }, [undefined, undefined, false, undefined]],
  [4, {}, ['签约审核中', undefined, true, 'view']],
  [4, { contract_fill_id: 0 }, ['签约审核中', undefined, true, undefined]],
  [5, {}, [undefined, undefined, true, 'view']],
  [6, {}, ['失败原因：模糊', '重新签约', true, 'sign']],
  [7, {}, [undefined, undefined, true, 'view']],
  [8, {}, [undefined, undefined, false, undefined]],
])('state %s with %j', (status, lacks, expected) => {
  const complete = { status_remark: '模糊', pay_image: 'a.png', contract: { id: 1, name: '' }, contract_fill_id: 2 }
  const state = stateOf({ status, ...complete, ...lacks } as Application)
  expect([state.note, state.button?.text, state.showsContract, state.contractAction]).toEqual(expected)
})

test('the back key only closes the popup; after paying the record is read', async () => {
  const { see, gone, tap, press, back } = await openDetail(1)
  await tap('立即支付')
  await see('线下支付')
  back()
  await gone('线下支付')
  await tap('立即支付')
  await see('线下支付')
  await press('立即支付')
  await see('线上支付')
  await gone('立即支付')
})

test('the popup stays while its payment runs', async () => {
  const { see, tap, press, back, asked } = await openDetail(1)
  await tap('立即支付')
  await see('线下支付')
  const order = holdReply('partner_apply/pay')
  await press('立即支付')
  back()
  await settle()
  await see('线下支付')
  expect(asked.filter(({ kind }) => kind === 'pay')).toEqual([])
  await order.deliver()
  await see('线上支付')
})

test('an application that somebody else has paid offers no other way to pay', async () => {
  const { see, gone, tap, press } = await openDetail(1)
  await tap('立即支付')
  await see('线下支付')
  applications.get(1)!.status = 2
  await press('立即支付')
  await see('该申请已支付或正在审核')
  await gone('线下支付')
})

test('a proof whose reply is lost is found at the host, and the detail shows it', async () => {
  const app = await openDetail(1)
  await app.tap('立即支付')
  await app.tap('线下支付')
  await app.press('立即支付')
  await pick(app, '点击上传转账截图')
  loseReply('partner_apply/payOffline')
  await app.tap('确定')
  await app.see('线下转账审核中')
  expect(app.sentTo('partner_apply/payOffline')).toHaveLength(1)
})

test('a transfer page without its record takes no proof', async () => {
  const app = await openApp('#/pages/tools/partner/underPay?id=1&source=detail', { as: '13800000002' })
  await app.see('没有加载出来')
  await app.gone('点击上传转账截图')
})

test('a refused screenshot goes out again only when a new one is stored, which outlasts a dropped network', async () => {
  const app = await openDetail(4)
  refuseOnce('ali_yun_img_upload/upload', '图片过大')
  await pick(app, '重新上传')
  await app.see('图片过大')
  await app.tap('确认')
  await settle()
  expect(app.sentTo('partner_apply/payOffline')).toEqual([])

  await pick(app, '重新上传')
  app.net.down = true
  await app.tap('确认')
  await app.see('状态没有更新，点击重试')
  app.net.down = false
  await app.tap('状态没有更新，点击重试')
  await pause()
  await app.tap('确认')
  await app.see('线下转账审核中')
  expect(applications.get(4)!.proof).toMatch(/^http.*\/uploads\//)
})

test.each([
  [
    'a stock-in alone opens the applicant’s own warehouse',
    3,
    shopper,
    /已入库云仓，请点击查看/,
    'house/buyList?hid=15',
  ],
  ['a shipment opens the warehouse that it names', 6, '13800000003', /已出库，请点击查看/, 'house/outList?hid=12'],
  ['whoever only filed it can’t follow the goods', 6, shopper, /已出库$/, 'tools/partner/detail?id=6'],
])('%s', async (_, id, as, entry, target) => {
  const { tap } = await openDetail(id, as)
  await tap(entry)
  await settle()
  await isAt(`#/pages/${target}`)
})

test('the contract is shared with its application, as a card and to WeChat', async () => {
  const { tap, asked } = await openDetail(3)
  await tap('分享')
  const card = JSON.parse(localStorage.getItem('shareData')!)
  expect(card).toMatchObject({ title: '业务合伙人协议', source: 'contract', id: 30, codeNew: '' })
  expect(card.intro).toMatch(/^\{"sid":"","ts":\d{10},"source":"partner","aid":"3","name":"","fid":""\}$/)
  await tap('微信好友')
  await vi.waitFor(() =>
    expect(asked.at(-1)!.fields.path).toMatch(/contractDetail\?id=30&ts=\d{10}&aid=3&source=partner$/),
  )
})

test('a signed contract opens as its copy', async () => {
  const { tap, asked } = await openDetail(5)
  await tap('点击查看合同详情')
  await vi.waitFor(() =>
    expect(asked.at(-1)).toMatchObject({ kind: 'openDocument', fields: { url: expect.stringMatching(/\.pdf$/) } }),
  )
})

test('used vouchers are drawn in grey, and the arrows stop at both ends', async () => {
  vi.doMock('@/common/share/canvas', () => ({
    drawCode: async (text: string, { color }: { color: string }) => `blob:${text.split('%3D')[1]}${color}`,
  }))
  onTestFinished(() => void vi.doUnmock('@/common/share/canvas'))
  const { see, press } = await openApp('#/pages/tools/partner/qrcode?id=8', { as: shopper })
  await see('1/3张')
  const codes = await screen.findAllByAltText(/二维码$/)
  expect(codes.map(code => code.getAttribute('src'))).toEqual([
    'blob:salon-8#b6b6b6',
    'blob:camp-8#b6b6b6',
    'blob:summit-8#000000',
  ])
  expect(screen.getByLabelText<HTMLButtonElement>('上一张').disabled).toBe(true)
  await press('下一张')
  await press('下一张')
  await see('3/3张')
  expect(screen.getByLabelText<HTMLButtonElement>('下一张').disabled).toBe(true)

  vouchers.get('summit-8')!.isUsed = true // scanned by staff
  const { readNews } = await import('@/common/data/current')
  readNews()
  await vi.waitFor(() =>
    expect(
      screen
        .getAllByAltText(/二维码$/)
        .at(-1)!
        .getAttribute('src'),
    ).toBe('blob:summit-8#b6b6b6'),
  )
})

test('an application without vouchers shows the empty state', async () => {
  const { see, gone } = await openApp('#/pages/tools/partner/qrcode?id=1', { as: shopper })
  await see('暂无数据')
  await gone('二维码生成中')
})
