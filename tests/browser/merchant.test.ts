import { expect, test } from 'vitest'
import { makePhoto } from '../support/photos.mjs'
import { openAs, type Phone } from './merchantSteps.ts'
import { drag, pullDown } from './phone.ts'
import { onPanel } from './sandbox.ts'

async function applyForShop({ page, top, tap, tapAll, fill, see, backTo }: Phone) {
  const photo = await makePhoto(page, [400, 300])
  async function upload(slot: string, taps: string[], { isCropped = false } = {}) {
    await tap(top.getByLabel(slot))
    const [chooser] = await Promise.all([page.waitForEvent('filechooser'), tapAll(...taps)])
    const uploaded = page.waitForResponse(/ali_yun_img_upload/)
    await chooser.setFiles(photo)
    if (isCropped) await tap('完成')
    await uploaded
  }
  async function proceedTo(text: string) {
    await tap('下一步')
    await see(text)
  }
  await tapAll('店铺申请', '添加店铺', '下一步', '我准备好了')
  await fill('输入店主姓名', '李岚')
  await fill('请输入店主手机号', '13800000004')
  await fill('请输入和门面招牌一致的名称', '阿岚茶')
  await tapAll('选择店铺地址', '天津市', '天津市', '河东区', '确定', '选择店铺详细地址', 'Allow', '大理古城')
  await upload('上传店铺头像', ['从相册选择'], { isCropped: true })
  await upload('上传店铺照片', ['相册上传'], { isCropped: true })
  await fill('请输入联系人姓名', '周小满')
  await fill('请输入联系人电话', '13800000003')
  await proceedTo('填写信息方式')
  await tap('使用已有信息')
  await proceedTo('营业执照')
  await upload('上传营业执照', ['从相册选择', 'Allow'])
  await upload('上传经营许可证', ['从相册选择'])
  await proceedTo('材料已成功提交')

  await onPanel('Shop applications', 9003, 'Refuse', { remark: '店名与招牌不符' })
  await tapAll('完成', '审核失败', '去修改')
  await fill('请输入和门面招牌一致的名称', '阿岚茶器')
  await proceedTo('填写信息方式')
  await proceedTo('营业执照')
  await proceedTo('材料已成功提交')
  await onPanel('Shop applications', 9003, 'Approve')
  await tap('完成')
  await backTo('shop/shops')
  await see('阿岚茶器')
  expect(await top.getByText(/审核/).count()).toBe(0)
}

/** Returns the ids of the three orders. */
async function buy({ page, top, tap, tapAll, see, go, card }: Phone) {
  async function choose(goods: string, button: string) {
    await go('template/shop/shop?id=2')
    await tap(goods)
    await tap(top.locator('footer').getByText(button).first())
    await tap(top.locator('.van-popup').getByText(button))
  }
  async function payFromBalance() {
    const submitted = page.waitForResponse(/confirmSubmit/)
    await tapAll('提交订单', '能量余额', '去支付')
    for (let digit = 0; digit < 6; digit++) await tap(top.getByRole('button', { name: '1', exact: true }))
    await see('支付成功')
    return String((await (await submitted).json()).data.orderInfo_ids[0])
  }
  const basket = ['港式奶茶粉 12条', '手工黄油曲奇 礼盒装']
  for (const goods of basket) {
    await choose(goods, '加入购物车')
    await see('成功加入购物车')
  }
  await tap(top.getByLabel('购物车').first())
  for (const goods of basket) await tap(card(goods).getByLabel('选择', { exact: true }))
  await tap(top.getByRole('button', { name: /结算/ }))
  const kept = await payFromBalance()

  await choose('洱海青梅酒 330ml 12度', '立即购买')
  const returned = await payFromBalance()

  await go('around/confirm_order?goods_id=9002&num=1')
  await tap('去支付')
  await see('选择支付方式')
  await tapAll('去支付', 'Paid')
  await page.waitForURL(/pay_result/)
  return { kept, returned, service: /order_id=(\d+)/.exec(page.url())![1]! }
}

async function ship({ top, tap, see, card }: Phone, order: string, parcels: Record<string, RegExp>) {
  await tap(card(order).getByText('添加物流'))
  await see('包裹1')
  for (const [index, [number, goods]] of Object.entries(parcels).entries()) {
    if (index) await tap('添加物流信息')
    const parcel = card(`包裹${index + 1}`)
    await parcel.getByPlaceholder('请输入物流单号').fill(number)
    await tap(parcel.getByText('选择商品'))
    await tap(top.getByRole('radio', { name: goods }))
    await tap('确定')
  }
  await tap('发货')
  await see('订单管理')
}

test('a merchant opens a shop, ships, answers, refunds, withdraws and verifies; the books agree', async () => {
  const buyer = await openAs('13800000001', '#/')
  const seller = await openAs('13800000004', '?phone=2#/pages/business/shop/index')
  const balance = seller.top.locator('section', { hasText: '总资产' }).locator('b')
  await seller.see('阿岚茶室')
  const before = Number(await balance.textContent())

  const [{ kept, returned, service }] = await Promise.all([buy(buyer), applyForShop(seller)])

  await seller.tapAll('阿岚茶室', '订单管理')
  await seller.card(kept).waitFor()
  await drag(seller.page, [340, 500], [60, 510])
  await seller.page.getByRole('tab', { name: /待发货/, selected: true }).waitFor()
  await ship(seller, kept, { SF3000100020: /奶茶/, SF3000100031: /曲奇/ })
  await ship(seller, returned, { SF3000100042: /青梅酒/ })
  await seller.backTo('shop/index')
  expect(Number(await balance.textContent())).toBe(before)

  await buyer.go('order/order_list')
  await buyer.tap(buyer.card('港式奶茶粉').getByText('查看物流'))
  for (const number of ['SF3000100020', 'SF3000100031']) await buyer.card(number).waitFor()
  await buyer.backTo('order_list')
  await buyer.tap(buyer.card('港式奶茶粉').getByText('确认收货'))
  await buyer.tap('确定')
  await buyer.tap(buyer.card('港式奶茶粉').getByText('评价', { exact: true }))
  await buyer.see('发布')
  for (const box of await buyer.top.getByLabel('评价内容').all()) await box.fill('发货快，很好吃')
  await buyer.tap('发布')
  await buyer.tap(buyer.card('洱海青梅酒').getByText('申请退款'))
  await buyer.tapAll('退货退款(已取货)', '退款原因', '其他')
  await buyer.fill('请您填写退款说明', '瓶口渗漏')
  await buyer.tap('确定')
  await buyer.see('等待商家处理')

  await seller.tap('评价管理')
  await seller.tap(seller.top.getByText('详情').first())
  await seller.see('发货快，很好吃')
  await seller.fill('请输入你的回复', '谢谢，欢迎再来')
  await seller.tap('回复')
  await seller.see('回复成功')
  await seller.backTo('discussManage')
  await seller.backTo('shop/index')
  await seller.tap('退款售后')
  await seller.tap(seller.card('山有木兮').getByText('查看详情'))
  await seller.tapAll('同意退货', '茶仓 老杨', '确认')
  await seller.see('请等待买家退货')

  await pullDown(buyer.page)
  await buyer.top.getByText(/滇红路6号/).waitFor()
  await buyer.tapAll('填写单号', '物流公司', '顺丰速运')
  await buyer.fill('请选择', 'SF3000100053')
  await buyer.tap('提交')
  await buyer.see('等待商家收货')

  await pullDown(seller.page)
  await seller.see('买家已退货')
  await seller.tapAll('已收到货，同意退款', '确定')
  await seller.see('退款成功')
  await seller.backTo('afterOrder')
  await seller.backTo('shop/index')

  // What was kept cost 24.90 + 42.00, less a coupon of 5.00. The buyer began with 520.00.
  await seller.see((before + 61.9).toFixed(2))
  await buyer.go('template/wallet/wallet')
  await buyer.see('458.10')
  await seller.tapAll('提现', '全部提现', '提交申请', '确定')
  await expect.poll(() => balance.textContent()).toBe('0.00')

  await seller.tapAll('店铺申请', '阿岚茶室（古城店）', '订单管理')
  await seller.card(service).getByText('待消费').waitFor()
  expect(await seller.card(kept).count()).toBe(0)
  await seller.backTo('shop/index')
  await seller.tap(seller.top.getByLabel('扫码核销'))
  await seller.tap('Allow')
  await seller.tap(seller.page.getByText(`Order ${service}:`))
  await seller.tapAll('确认核销', '核销')
  await seller.see('核销时间：')
})
