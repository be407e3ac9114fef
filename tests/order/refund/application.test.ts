/*
 * Takes refund applications through both forms, up to the refund stored in the sandbox. A test
 * fills in the form by tapping, then compares the requests in `sentTo` with what refundsFor finds.
 * nextOrderCall sets how the next call of a kind turns out, so it has to come before the tap meant
 * to hit it, and holdUploads keeps pictures waiting until the test passes or fails them by name.
 * Each describe block has its own openForm, which returns the app with helpers for that form.
 */
import user from '@testing-library/user-event'
import { describe, expect, test, vi } from 'vitest'
import { refunds } from '../../../sandbox/areas/order/refund/refunds'
import { isAt } from '../../support/address'
import { openApp, settle, shopper } from '../../support/app'
import { holdUploads, photos } from '../../support/pictures'
import { nextOrderCall, openOrderList } from '../support'

const apply = 'order_operate/orderRefundApply'
const refundsFor = (order: number) => refunds.filter(refund => refund.order === order)
type App = Awaited<ReturnType<typeof openApp>>

async function addPhotos({ answers, press, tap }: App, ...names: string[]) {
  // The answer must be in place before the picker opens; settle then lets the chosen pictures
  // reach the form.
  answers.choose = photos(...names)
  await press('添加图片')
  await tap('从相册选择')
  await settle()
}

describe('the current form', () => {
  const hint = '请您填写退款说明，最多170个字~'
  async function openForm() {
    const app = await openOrderList(2019)
    await app.tap('申请退款')
    await app.see('￥296.00')
    async function fill() {
      await app.tap('退款原因')
      await app.tap('缺货')
      await app.type(hint, '不要了')
    }
    return { ...app, fill }
  }

  test('needs a reason and an explanation, gives way to the new refund and marks the row', async () => {
    const { see, tap, type, back, sentTo } = await openForm()
    await tap('确定')
    await see('请选择退款原因')
    await tap('退款原因')
    await tap('缺货')
    await tap('确定')
    await see('请填写退款说明')
    // Two blanks count as an explanation and are sent unchanged; only the empty field is refused.
    await type(hint, '  ')
    await tap('确定')
    await see('等待商家处理')
    await isAt(`template/afterService/afterDetail?or_id=${refundsFor(2019)[0]!.id}`)
    expect(sentTo('order_operate/orderRefundView')).toEqual([{ order_id: '2019', ogdi: '', is_under: '1' }])
    const order = { or_order_id: '2019', or_order_goods_id: '', is_under: '1' }
    expect(sentTo(apply)).toEqual([
      { ...order, or_refund_type: '1', or_refund_reason: '4', or_content: '  ', img_key: '' },
    ])
    // The detail replaced the form, so one step back already shows the order list.
    back()
    await see('退款中')
  })

  test('uploads at most four pictures with the form; one failure stops it, and the next try lists them in the order of the form', async () => {
    const app = await openForm()
    const uploadOf = holdUploads()
    await app.fill()
    await app.tap('退货退款(已取货)')
    await addPhotos(app, 'a', 'b', 'c')
    expect(app.asked.at(-1)!.fields).toMatchObject({ count: 4 })
    await app.tap('确定')
    ;(await uploadOf('a')).pass()
    ;(await uploadOf('c')).pass()
    ;(await uploadOf('b')).fail()
    await app.see('上传失败')
    await app.gone('加载中')
    // `a` and `c` had arrived, but the failure of `b` keeps the application from being sent.
    expect(app.sentTo(apply)).toEqual([])

    await app.tap('确定')
    for (const name of ['c', 'a', 'b']) {
      // The second try uploads all three again. Waiting for the count of running marks to drop
      // makes them finish as c, a, b, so the final a, b, c can only come from the order of the
      // form.
      const running = document.querySelectorAll('[aria-label=上传中]').length
      ;(await uploadOf(name)).pass()
      await vi.waitFor(() => expect(document.querySelectorAll('[aria-label=上传中]').length).toBeLessThan(running))
    }
    await app.see('等待商家处理')
    const { type, pictures } = refundsFor(2019)[0]!
    expect(type).toBe(2)
    expect(await Promise.all(pictures.map(async url => (await fetch(url)).text()))).toEqual(['a', 'b', 'c'])
  })

  test('stays as it is after a refusal and after a lost answer, and another tap makes no second refund', async () => {
    const { see, tap, fill, sentTo } = await openForm()
    await fill()
    nextOrderCall('orderRefundApply', {})
    await tap('确定')
    await see('未知错误')
    // The host carries this one out and only its answer is lost: the list below already shows the
    // refund while the form reports a network error.
    nextOrderCall('orderRefundApply', { does: 'http502' })
    await tap('确定')
    await see('网络异常，请检查网络')
    await vi.waitFor(() => expect(document.querySelector('.under')!.textContent).toContain('退款中'))
    await tap('确定')
    await see('等待商家处理')
    // However often the application was sent, its fields stayed the same, and the sandbox holds
    // one refund for the order.
    expect(new Set(sentTo(apply).map(fields => JSON.stringify(fields))).size).toBe(1)
    expect(refundsFor(2019)).toHaveLength(1)
  })
})

describe('the older form', () => {
  async function openForm(query: string) {
    const app = await openApp(`#/pages/template/AftersalesService/AfterSales?${query}`, { as: shopper })
    await app.see(/^¥\d/)
    // A marked entry counts only after 确定, so the helper confirms each choice.
    async function choose(row: string, entry: string) {
      await app.tap(row)
      await app.press(entry, 'radio')
      await app.tap('确定')
    }
    const explain = (text: string) => app.type('请您详细填写退款说明。（最多170字）', text)
    return { ...app, choose, explain }
  }

  // The numbers sent are the places of the entries in their lists, so the same reason can differ:
  // `其他` is 5 in the first row and 6 in the second.
  test.each([
    ['order_id=2019&is_under=1', '退款退货', { or_refund_type: '2', or_refund_reason: '5' }],
    ['order_id=2012&is_under=2', '仅退款', { or_refund_type: '1', or_refund_reason: '6' }],
  ])('for %s it checks in order, sends the places and sends once', async (query, type, places) => {
    const { see, tap, choose, explain, sentTo } = await openForm(query)
    await tap('提交申请')
    await see('请选择退款类型')
    await choose('退款类型:', type)
    await tap('提交申请')
    await see('请选择退款原因')
    await choose('退款原因:', '其他')
    await tap('提交申请')
    await see('请先填写退款说明')
    await explain('不要了')
    nextOrderCall('orderRefundApply', {})
    await tap('提交申请')
    await see('未知错误,请联系客服解决')
    // The delay keeps the request running during the triple tap. Two applications in all are then
    // expected: the refused one and this one.
    nextOrderCall('orderRefundApply', { does: 'delay', ms: 100 })
    await user.tripleClick(await see('提交申请'))
    await see('退款申请中')
    await isAt(`template/AftersalesService/refundApply?or_id=${refunds.all.at(-1)!.id}&${query}`)
    expect(sentTo(apply)).toMatchObject([places, places])
  })

  test('a mark that was not confirmed is not chosen', async () => {
    const { see, tap, press } = await openForm('order_id=2019&is_under=1')
    await tap('退款类型:')
    await press('仅退款', 'radio')
    await press('关闭')
    await tap('提交申请')
    await see('请选择退款类型')
  })

  test('waits for pictures on their way, and tries one again that had failed', async () => {
    const app = await openForm('order_id=2019&is_under=1')
    const uploadOf = holdUploads()
    await app.choose('退款类型:', '仅退款')
    await app.choose('退款原因:', '缺货')
    await app.explain('不要了')
    await addPhotos(app, 'lost')
    ;(await uploadOf('lost')).fail()
    await app.see('点击重试')
    await addPhotos(app, 'a', 'b')
    expect(app.asked.at(-1)!.fields).toMatchObject({ count: 5, compressed: true })
    // Tapped with uploads unfinished, this also starts the failed `lost` again, which keeps its
    // first place in the stored list.
    await app.tap('提交申请')
    ;(await uploadOf('a')).pass()
    ;(await uploadOf('lost')).pass()
    await app.see('退款申请中')
    const { pictures } = refundsFor(2019)[0]!
    expect(await Promise.all(pictures.map(async path => (await fetch(`/files/${path}`)).text()))).toEqual([
      'lost',
      'a',
      'b',
    ])
  })

  test('changes a pending application from its detail, which then shows the change too', async () => {
    const { see, tap, type, press, back } = await openApp(
      '#/pages/template/AftersalesService/refundApply?or_id=1&order_id=2005&is_under=1',
      { as: shopper },
    )
    await tap('修改申请')
    for (const [row, entry] of [
      ['退款类型:', '退款退货'],
      ['退款原因:', '缺货'],
    ] as const) {
      await tap(row)
      await press(entry, 'radio')
      await tap('确定')
    }
    await type('请您详细填写退款说明。（最多170字）', '改成退货')
    await tap('提交申请')
    await see('退货退款')
    back()
    // Lets the page just left disappear, since it shows the same text that is looked for in the
    // detail below it.
    await settle()
    await see('退货退款')
    expect(refundsFor(2005)).toHaveLength(1)
  })

  test('goes back when the host refuses to prefill it', async () => {
    // Opened directly, the form has no page before it, so going back ends at the tab bar.
    const { see } = await openApp('#/pages/template/AftersalesService/AfterSales?order_id=2020&is_under=1', {
      as: shopper,
    })
    await see('商家已同意退款，请勿重复申请')
    await isAt('tabBar/index')
  })
})
