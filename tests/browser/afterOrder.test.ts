import jsQR from 'jsqr'
import { expect, test } from 'vitest'
import { addPhotos, makePhoto } from '../support/photos.mjs'
import { centreOf, openPhone, pullDown, putFinger } from './phone.ts'
import { onPanel } from './sandbox.ts'

const as = '13800000001'

test('a scanner reads the order from its code, and the merchant verifies it', async () => {
  const { page, see, tap } = await openPhone('#/pages/order/orderDetail?order_id=2003&table=service_order', { as })
  await tap('验证二维码')
  const pixels = await page.getByAltText('订单二维码').evaluate(async (image: HTMLImageElement) => {
    await image.decode()
    const context = new OffscreenCanvas(200, 200).getContext('2d')!
    context.drawImage(image, 0, 0, 200, 200)
    return [...context.getImageData(0, 0, 200, 200).data]
  })
  expect(jsQR(new Uint8ClampedArray(pixels), 200, 200)?.data).toBe('../order/orderDetail?order_id=2003')
  await onPanel('Merchants', 2003, 'Verify')
  await page.goBack()
  await see('待验证')
  await pullDown(page)
  await see('核销时间：')
})

test('a large photo is made small, and another phone sees it under the goods', async () => {
  const { page, see, tap } = await openPhone('#/pages/template/AftersalesService/discuss?order_id=1031&is_under=1', {
    as,
  })
  await see('发布')
  await page.getByLabel('评价内容').fill('茶汤清亮，还会再来')
  await addPhotos(page, [await makePhoto(page, [3000, 2250])])
  const sent = page.waitForRequest('**/commentStore')
  await tap('发布')
  await see('评价成功')

  const [{ goods_id, images }] = (await sent).postDataJSON().goods_comments
  const other = await openPhone(`?phone=2#/pages/template/goodsDetails/goodsDetails?id=${goods_id}`)
  await other.see('茶汤清亮，还会再来')
  await other.tap('查看全部')
  const size = await other.page.locator(`img[src^="${images[0]}"]`).evaluate(async (image: HTMLImageElement) => {
    const { width, height } = await createImageBitmap(await (await fetch(image.src)).blob())
    return [width, height]
  })
  expect(size).toEqual([1920, 1440])
})

test('proofs are sorted by dragging; the goods go back in a parcel and the money returns', async () => {
  const { page, see, tap } = await openPhone('#/pages/template/afterService/afterApply?order_id=1030&is_under=1', {
    as,
  })
  await tap('退货退款(已取货)')
  await tap('退款原因')
  await tap('缺货')
  await page.getByPlaceholder('请您填写退款说明').fill('少发了配件')
  await addPhotos(page, await Promise.all([40, 50, 60].map(width => makePhoto(page, [width, 30]))))
  const tiles = page.locator('.page [data-tile] img')
  const widths = () => tiles.evaluateAll((images: HTMLImageElement[]) => images.map(image => image.naturalWidth))
  await expect.poll(widths).toEqual([40, 50, 60])

  await page.locator('.page .scroll').evaluate(scroller => scroller.scrollTo(0, scroller.scrollHeight))
  const [x, y] = await centreOf(tiles.last())
  const finger = await putFinger(page, await centreOf(tiles.first()))
  await page.locator('.sortable-chosen').waitFor()
  await finger.moveTo([x + 10, y])
  await expect.poll(widths).toEqual([50, 60, 40])
  await finger.lift()
  await tap(page.getByLabel('删除图片').first())
  await expect.poll(widths).toEqual([60, 40])

  await tap('确定')
  await see('等待商家处理')
  const id = Number(/or_id=(\d+)/.exec(page.url())![1])
  await onPanel('Refunds', id, 'Agree')
  await pullDown(page)
  await tap('填写单号')
  await tap('物流公司')
  await tap('顺丰速运')
  await page.getByPlaceholder('请选择').fill('SF2000300040')
  await tap('提交')
  await see('等待商家收货')
  await onPanel('Couriers', 'SF2000300040', 'Next station')
  await onPanel('Refunds', id, 'Refund')
  await pullDown(page)
  await see('退款成功')
  await tap('查看物流')
  await see('【大理市】快件已发往楚雄转运中心')
})
