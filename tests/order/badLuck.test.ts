import { within } from '@testing-library/dom'
import user from '@testing-library/user-event'
import { describe, expect, test, vi } from 'vitest'
import { logIn, people } from '../../sandbox'
import { isAt } from '../support/address'
import { openApp, pause, settle, shopper } from '../support/app'
import { changeReplyOnce, numbersAsTexts } from '../support/changeReply'
import { holdReply } from '../support/holdReply'
import { holdUploads, photos } from '../support/pictures'
import { cards } from '../support/steps'
import { nextOrderCall, openOrderList } from './support'

type App = Awaited<ReturnType<typeof openApp>>

async function fillApplication() {
  const app = await openOrderList(2019)
  await app.tap('申请退款')
  await app.see('￥296.00')
  await app.tap('退款原因')
  await app.tap('缺货')
  await app.type('请您填写退款说明，最多170个字~', '不要了')
  return app
}
async function fillEvaluation() {
  const app = await openOrderList(2019)
  await app.tap('评价')
  await app.see('发布')
  for (const line of await cards(2)) await user.type(within(line).getByRole('textbox'), '好')
  return app
}
async function fillParcel() {
  const app = await openApp('#/pages/template/afterService/afterDetail?or_id=2', { as: shopper })
  await app.tap('填写单号')
  await app.tap('物流公司')
  await app.press('中通快递', 'radio')
  await app.type('请选择', '7891200999')
  return app
}

describe.each<[string, () => Promise<App>, string, string, string]>([
  ['an application', fillApplication, '确定', 'orderRefundApply', '等待商家处理'],
  ['an evaluation', fillEvaluation, '发布', 'commentStore', '已完成'],
  ['a parcel', fillParcel, '提交', 'orderRefundLogistics', '等待商家收货'],
])('%s', (_, fill, button, action, result) => {
  test('that is accepted under another page leaves that page open, and gives way on the return', async () => {
    const { tap, see, back } = await fill()
    const reply = holdReply(action)
    await tap(button)
    await reply.handled
    await (await import('@/kit/pages')).openPage('pages/template/contact/contact')
    await reply.deliver()
    // The evaluation closes half a second after its answer.
    await pause()
    await pause()
    await isAt('template/contact/contact')
    back()
    await see(result)
  })

  test('that is answered without a code counts as unanswered', async () => {
    const { tap, see } = await fill()
    nextOrderCall(action, { does: 'noCode' })
    await tap(button)
    await see('网络异常，请检查网络')
  })
})

test('a form that waits for its pictures is not sent for somebody who has logged in meanwhile', async () => {
  const app = await fillApplication()
  const uploadOf = holdUploads()
  app.answers.choose = photos('proof')
  await app.press('添加图片')
  await app.tap('从相册选择')
  await settle()
  await app.tap('确定')
  const upload = await uploadOf('proof')
  const { session } = await import('@/config/session')
  session.start(logIn(people.get(2)!, location.origin))
  upload.pass()
  await app.gone('加载中')
  expect(app.sentTo('order_operate/orderRefundApply')).toEqual([])
})

test('a tap on the revoke card while it fades out does not revoke again', async () => {
  const { tap, see, sentTo } = await openApp('#/pages/template/AftersalesService/refundApply?or_id=1', { as: shopper })
  await tap('撤销申请')
  const confirm = await see('确定取消')
  await tap('确定取消')
  await see('已撤销')
  confirm.click()
  await settle()
  expect(sentTo('order_operate/orderRefundRevoke')).toHaveLength(1)
})

/** Opens a page whose first reply to `action` is changed. */
async function openWithReply(address: string, action: string, change: (data: unknown) => unknown) {
  const app = await openApp('#/pages/order/verification', { as: shopper })
  await app.see('订单不存在')
  changeReplyOnce(action, change)
  ;(await import('@/kit/pages')).openAddress(`pages/${address}`)
  await vi.waitFor(() => expect(app.sent.some(call => call.action.endsWith(action))).toBe(true))
  return app
}

test.each([
  ['order/orderDetail?order_id=2004', 'order/orderDetail', ['待验证', '验证二维码', '取消订单']],
  ['template/afterService/refundList', 'orderRefundList', ['撤销申请']],
  ['template/afterService/afterDetail?or_id=2', 'orderRefundApplyView', ['填写单号']],
  ['template/AftersalesService/refundApply?or_id=1', 'orderRefundApplyView', ['撤销申请']],
])('%s keeps its buttons when states come as texts', async (address, action, texts) => {
  const { see } = await openWithReply(address, action, numbersAsTexts)
  for (const text of texts) await see(text)
})

test.each([
  ['order/orderDetail?order_id=2004', 'order/orderDetail', null],
  ['template/AftersalesService/inputLogistics?or_id=2', 'orderRefundDetail', null],
  ['template/afterService/afterApply?order_id=2019&is_under=1', 'orderRefundView', []],
  ['around/goodsInfo?id=9001', 'goodsDetail', null],
  ['around/confirm_order?goods_id=9001&num=1', 'nearByConfirmOrder', []],
])('%s offers another try after a success without a record', async (address, action, data) => {
  const { tap, gone } = await openWithReply(address, action, () => data)
  await tap('重新加载')
  await gone('重新加载')
})
