import { expect, test } from 'vitest'
import { addPhotos, makePhoto } from '../support/photos.mjs'
import { openAs, type Phone } from './merchantSteps.ts'
import { centreOf, putFinger } from './phone.ts'
import { onPanel, sandboxAddress } from './sandbox.ts'

const title = '今早的春茶 100g'
/** The next id after the seeded goods. */
const goodsId = 522

async function pickPhoto({ page, tap }: Phone, { source = '从相册选择', isCropped = false } = {}) {
  const photo = await makePhoto(page, [300, 200])
  const [chooser] = await Promise.all([page.waitForEvent('filechooser'), tap(source)])
  const uploaded = page.waitForResponse(/ali_yun_img_upload/)
  await chooser.setFiles(photo)
  if (isCropped) await tap('完成')
  await uploaded
}

/** Adds five photos of rising width, and drags the first behind the second. */
async function addSortedPictures({ page, top }: Phone) {
  await addPhotos(page, await Promise.all([101, 102, 103, 104, 105].map(width => makePhoto(page, [width, 100]))))
  const tiles = top.locator('[data-tile]')
  const second = await centreOf(tiles.nth(1))
  const finger = await putFinger(page, await centreOf(tiles.first()))
  await top.locator('.sortable-chosen').waitFor()
  await finger.moveTo(second)
  await top.locator('[data-tile]:nth-child(2).sortable-chosen').waitFor()
  await finger.lift()
}

async function makeTemplate({ top, tap, tapAll, fill }: Phone) {
  await tapAll('请选择运费模板', '添加', '云南省')
  await fill('请输入', '春茶运费')
  for (const [head, fee] of Object.entries({ 件内: '1', 运费: '8', 增加件: '1', 续费: '2' }))
    await top.getByLabel(`云南省${head}`).fill(fee)
  await tapAll('选择城市', '西藏自治区')
  await tap(top.getByRole('dialog').getByText('保存'))
  await tap(top.getByText('保存').first())
  await tap('春茶运费')
}

async function addValue({ top, tap }: Phone, spec: string, position: number, value: string) {
  if (position > 1) await tap(top.locator('section', { hasText: spec }).getByText('添加规格值'))
  await top.getByLabel(`${spec}${position}`).fill(value)
}

async function priceSixAtOnce(seller: Phone) {
  const { top, tap, tapAll, fill } = seller
  await tap(top.getByLabel('多规格'))
  await tap('去设置')
  for (const [spec, values] of Object.entries({ 包装: ['罐装', '礼盒'], 口味: ['清香', '浓香', '花香'] })) {
    await tap(spec)
    for (const [index, value] of values.entries()) await addValue(seller, spec, index + 1, value)
  }
  await tapAll('确定，设置价格与库存', '批量操作', '全选', '设置价格库存')
  for (const hint of ['请输入价格', '请输入业务合伙人价', '请输入库存']) await fill(hint, '50')
  await tapAll('保存', '完成')
  for (let row = 0; row < 6; row++) {
    await tap(top.getByLabel(/的图片$/).nth(row))
    await pickPhoto(seller)
  }
  await tap('完成')
}

async function describeTea(seller: Phone) {
  const { page, top, tap } = seller
  await tap('商品详情')
  const area = top.getByLabel('开始输入...')
  await tap(area)
  await area.evaluate(element => {
    const clipboardData = new DataTransfer()
    clipboardData.setData(
      'text/html',
      `<b onclick="alert(1)" style="position: fixed; margin: 0 8px; font: 12px/2 serif">清晨采摘</b><script>document.title = 'script ran'</script>`,
    )
    element.dispatchEvent(new ClipboardEvent('paste', { clipboardData, bubbles: true, cancelable: true }))
  })
  await page.keyboard.insertText('中午发货')
  expect(await area.innerHTML()).not.toMatch(/alert|script|fixed/)
  const { fontSize, lineHeight, marginLeft } = await area.locator('b').evaluate(text => ({ ...text.style }))
  expect([fontSize, lineHeight, marginLeft]).toEqual(['12px', '2', '8px'])
  for (let letters = 0; letters < 4; letters++) await page.keyboard.press('ArrowLeft')
  await tap('插入图片')
  await pickPhoto(seller)
  await tap('保存')
}

/** Returns the service's id. */
async function publishService(seller: Phone) {
  const { page, top, tap, tapAll, fill, see, backTo } = seller
  await backTo('shop/index')
  await tapAll('店铺申请', '阿岚茶室（古城店）')
  await see('总资产')
  await tapAll('商品管理', '发布商品')
  await fill('请输入商品名称', '雪山茶会')
  for (const tile of ['商品主图', '添加图片']) {
    await tap(top.getByLabel(tile))
    await pickPhoto(seller, { source: '从本地相册选择', isCropped: true })
  }
  await tapAll('商品分类', '确定', '详情', '添加', '详情名称')
  await fill('请输入名称', '茶点')
  await tap('保存')
  await page.waitForURL(/goodsManage\/info\?/)
  await tapAll('保存', '使用规则', '添加')
  await fill('输入标题', '预约')
  await fill('输入内容', '提前一天')
  await tap('保存')
  await fill('请输入价格', '99')
  await fill('请输入数量', '20')
  await tap('提交审核')
  await see('添加成功')
  const panel = await (await fetch(`${await sandboxAddress()}/sandbox/parts`)).text()
  return Math.max(...[...panel.matchAll(/Goods under review&quot;,(\d+)/g)].map(([, id]) => Number(id)))
}

async function showTab(seller: Phone, label: string, count: number) {
  await seller.tap(label)
  await seller.see(`${label}(${count})`)
}

test('a merchant publishes tea with a template of his own and a service, and a buyer pays for both', async () => {
  const seller = await openAs('13800000004', '#/pages/business/shop/index')
  await seller.see('阿岚茶室')
  await seller.tapAll('商品管理', '发布商品')
  await seller.fill('请输入商品标题', '今早的春茶')
  await addSortedPictures(seller)
  await seller.tapAll('请选择类目', '茶饮酒水', '茶叶')
  await makeTemplate(seller)
  await seller.tap('请输入参数')
  await seller.fill('请输入生产企业名称', '阿岚茶厂')
  await seller.tapAll('完成', '请设置权益保障', '正品保障')
  await seller.tap(seller.top.getByRole('dialog').getByText('保存'))
  await priceSixAtOnce(seller)
  await describeTea(seller)
  await seller.tap('立即发布')
  await seller.see('待审核(2)')

  await onPanel('Goods under review', goodsId, 'Refuse', { remark: '请写明净含量' })
  await showTab(seller, '审核驳回', 2)
  await seller.tap(seller.card('今早的春茶').getByText('编辑'))
  await seller.see('驳回原因：请写明净含量')
  const widths = () =>
    seller.top.locator('[data-tile] img').evaluateAll(all => all.map(image => (image as HTMLImageElement).naturalWidth))
  await expect.poll(widths).toEqual([102, 101, 103, 104, 105])
  await seller.fill('请输入商品标题', title)
  await seller.tap('立即发布')
  await seller.see('待审核(2)')
  await onPanel('Goods under review', goodsId, 'Approve')

  const buyer = await openAs('13800000001', `?phone=2#/pages/template/goodsDetails/goodsDetails?id=${goodsId}`)
  await buyer.see(title)
  const description = buyer.top.locator('.rich-text')
  await expect.poll(() => description.innerHTML()).toMatch(/清晨采摘.*<img [^>]*alt="图片1".*中午发货/)
  await buyer.tap(buyer.top.locator('footer').getByText('立即购买').first())
  await buyer.tap(buyer.top.locator('.van-popup').getByText('立即购买'))
  await buyer.tap(buyer.top.getByText(/海棠苑/))
  await buyer.tap(buyer.top.getByText(/八廓街道/))
  await buyer.see('卓玛')
  await buyer.tap('提交订单')
  await buyer.see('当前地址不支持配送')
  await buyer.tap(buyer.top.getByText(/八廓街道/))
  await buyer.tap(buyer.top.getByText(/寺登街18号/))
  await buyer.see('外婆')
  const submitted = buyer.page.waitForResponse(/confirmSubmit/)
  await buyer.tapAll('提交订单', '微信付款', '去支付', 'Paid')
  await buyer.see('支付成功')
  // 50.00 for the tea and 8.00 for its freight, less a coupon of 5.00.
  expect((await (await submitted).json()).data.total).toBe('53.00')

  await showTab(seller, '出售中', 24)
  await seller.tapAll('批量操作', title, '烤乳扇 10片', '棉麻茶席 手工蓝染', '批量下架', '确定')
  await seller.see('出售中(21)')

  const serviceId = await publishService(seller)
  await onPanel('Goods under review', serviceId, 'Approve')
  await buyer.go(`around/goodsInfo?id=${serviceId}`)
  await buyer.see('预约：提前一天')
  await buyer.tap('生成订单')
  await buyer.tap('去支付')
  await buyer.see('选择支付方式')
  await buyer.tapAll('去支付', 'Paid')
  await buyer.page.waitForURL(/pay_result/)
})
