import { screen } from '@testing-library/dom'
import user from '@testing-library/user-event'
import { describe, expect, test, vi } from 'vitest'
import { people } from '../../../sandbox'
import { goodsNamed } from '../../../sandbox/areas/mall/goods'
import { orders } from '../../../sandbox/areas/order/orders'
import { giftDraw, giftWins } from '../../../sandbox/areas/promotion/membership/gifts'
import { advanceRefund, isMember, memberships } from '../../../sandbox/areas/promotion/membership/members'
import { bills } from '../../../sandbox/core/money'
import { isAt } from '../../support/address'
import { openApp, pause, restartApp, settle, shopper } from '../../support/app'
import { owned } from '../../support/balances'
import { loseReply, refuseOnce } from '../../support/presets'
import { pullDown } from '../../support/steps'
import { controlTime, pointedAt, skip } from '../draw/steps'

const folder = '#/pages/template/member_center'
const centre = `${folder}/member_center`
const nonMember = '13800000006'
const refundButton = () => screen.queryByRole('button', { name: 'more' })
const giftOrders = () => orders.filter(({ main }) => main === 60001)

describe('the gift wheel', () => {
  test('it draws once for impatient taps, and tells the gift only when the disc has stopped on it', async () => {
    const { see, tap, gone, sentTo } = await openApp(centre, { as: nonMember })
    await tap('开通会员')
    await see('请先抽取奖品再开通')
    await tap('去抽奖')
    giftDraw.fixNext('雨前云雾绿茶')
    controlTime()
    await tap('开始')
    await skip(1000)
    await user.click(await see('开始'))
    await gone(goodsNamed('雨前云雾绿茶').title)
    await skip(3500)
    await see('开通会员领取')
    expect([pointedAt(), sentTo('vip/giftPull').length]).toEqual(['雨前云雾绿...', 1])
    await user.click(screen.getAllByText(goodsNamed('雨前云雾绿茶').title)[0]!)
    await see('请先开通会员')
    await tap('开通会员领取')
    await isAt(`${folder}/openvip?price=199.00&default_invitation_code=880003`)
  })

  test('a gift that is on no sector is shown, and the pointer is on no other', async () => {
    const { see, tap } = await openApp(centre, { as: nonMember, prepare: () => giftDraw.fixNext('大豆香薰蜡烛') })
    await see('开始')
    controlTime()
    await tap('开始')
    await skip(4500)
    await see('开通会员领取')
    expect([pointedAt(), screen.getAllByText('大豆香薰蜡烛').length]).toEqual([undefined, 2])
  })

  test('after a lost reply the gift comes from the record; a refusal is a modal', async () => {
    const { see, tap } = await openApp(centre, { as: nonMember, prepare: () => giftDraw.fixNext('复古钢笔') })
    loseReply('vip/giftPull')
    await tap('开始')
    await see('网络异常，请检查网络')
    await see(goodsNamed('复古钢笔').title)
    await pause()
    await tap('开始')
    await see('每人只能抽取一次会员礼品')
    await see('提示')
  })
})

describe('buying the membership', () => {
  async function openSheet(query = '?price=199.00&default_invitation_code=880003') {
    const app = await openApp(centre, { as: nonMember })
    await app.see('开始')
    const { openAddress } = await import('@/kit/pages')
    openAddress(`${folder}/openvip${query}`)
    await app.tap('我已阅读并同意')
    await app.type('请填写你的真实姓名(必填)', '白')
    await app.tap('立即开通')
    await app.see(/199\.00/)
    return app
  }
  const pay = async () => user.click(await screen.findByRole('button', { name: '去支付' }))

  test('the tick and the name are asked for first', async () => {
    const { see, tap, sentTo } = await openApp(`${folder}/openvip?price=199`, { as: nonMember })
    await tap('立即开通')
    await see('请仔细阅读并勾选【隐私政策和服务条款】')
    await tap('确定')
    await tap('我已阅读并同意')
    await tap('立即开通')
    await see('请填写真实姓名')
    expect(sentTo('Vip/payVip')).toEqual([])
  })

  test('the sheet outlasts a refusal and a lost request; the paid membership brings the refund button', async () => {
    const { see, sentTo } = await openSheet()
    expect(refundButton()).toBeNull()
    refuseOnce('Vip/payVip', '邀请码不存在')
    await pay()
    await see('邀请码不存在')
    await pause()
    loseReply('Vip/payVip')
    await pay()
    await see('未知错误')
    await pause()
    await pay()
    await see('支付成功')
    await isAt(centre)
    await vi.waitFor(() => expect(refundButton()).not.toBeNull())
    const order = { payment_type: 'wechat', method: 'app', invitation_code: '880003', vip_level: '1', realname: '白' }
    expect(sentTo('Vip/payVip').at(-1)).toEqual(order)
    expect(bills.filter(bill => bill.paid).map(bill => bill.amount)).toEqual([19900])
  })

  test("without a price it pays the host's, and a cancelled window shows the failure", async () => {
    const { see, answers } = await openSheet('')
    answers.pay = 'cancelled'
    await pay()
    await see('支付失败')
    await see('我知道了')
    expect(isMember(people.get(6)!)).toBe(false)
  })
})

describe('claiming the gift', () => {
  async function openClaim() {
    const app = await openApp(centre, { as: shopper })
    await app.tap('去领取')
    await app.see('提交订单')
    return app
  }

  test('the order goes to the picked address with the message, and only once', async () => {
    const { see, tap, type, back } = await openClaim()
    await tap('收货地址')
    await tap('外婆')
    await isAt(`${folder}/receive-award?gift_log_id=1`)
    await type('在这里写下你的备注信息', '周末送')
    await tap('提交订单')
    await see('支付成功')
    expect(giftOrders()).toMatchObject([{ status: 1, cash: 0, message: '周末送', to: { name: '外婆' } }])
    expect(location.hash).toBe(`#/pages/order/pay_result?order_id=${giftOrders()[0]!.id}&table=order`)
    back()
    await tap('已领取')
    await see('您已经领取过了哦')
  })

  test('the picked address and the message outlast an app that the phone ends', async () => {
    const { see, tap, type } = await openClaim()
    await tap('收货地址')
    await tap('外婆')
    await type('在这里写下你的备注信息', '周末送')
    await see('外婆')
    const reloaded = await restartApp()
    await reloaded.tap('提交订单')
    await reloaded.see('支付成功')
    expect(giftOrders()).toMatchObject([{ message: '周末送', to: { name: '外婆' } }])
  })

  test('a claim whose reply is lost returns to the centre, which shows it as done', async () => {
    const { see, tap } = await openClaim()
    loseReply('order/commitVipGift')
    await tap('提交订单')
    await see('已领取')
    expect(giftOrders()).toHaveLength(1)
  })

  test('without an address nothing is sent; after an empty address book the host answers', async () => {
    const prepare = () => giftWins.add({ user: 8, goods: 1 })
    const { see, tap, back, sentTo } = await openApp(`${folder}/receive-award?gift_log_id=2`, {
      as: '13800000008',
      prepare,
    })
    await tap('提交订单')
    await see('请先选择收货地址')
    await tap('选择你的收货地址')
    await vi.waitFor(() => expect(sentTo('user_address/index')).toHaveLength(1))
    await pause()
    back()
    await tap('提交订单')
    await see('收货地址不存在')
    expect(sentTo('order/commitVipGift')).toMatchObject([{ address_id: '' }])
  })

  test('the chosen gift costs nothing, and replaces what the checkout last held', async () => {
    const stored = { orderGoodsArr: { source: 'mall', buy_type: 'now', goods_arr: [{ goods_id: 2, count: 3 }] } }
    const { see, gone, tap, sentTo } = await openApp(`${folder}/vipGift`, { as: shopper, stored })
    const { id, title } = goodsNamed('铸铁平底煎锅')
    await tap(title)
    await tap('确定选择')
    await see('配送方式：普通配送')
    expect(sentTo('order/confirmShow')[0]!.goods_arr).toEqual([{ goods_id: id, sku_id: 0, count: 1 }])
    expect((await see(/^小计/)).textContent).toContain('¥0.00')
    await gone('已选1张') // a coupon would be lost for nothing
  })
})

describe('the refund', () => {
  test('it is asked for, can be withdrawn, and in the end pays back and takes the button away', async () => {
    const { see, tap, press, gone, back } = await openApp(centre, { as: shopper })
    async function apply() {
      await press('more')
      await tap('会员退款')
      await see('您确定要放弃会员权益么？')
      await tap('确定')
      await see('退款正在处理中...')
    }
    const membership = memberships.get(60001)!
    await apply()
    await tap('取消退款')
    await isAt(centre)
    expect(membership.refundTimes).toEqual([])
    await settle()

    await apply()
    advanceRefund(membership)
    advanceRefund(membership)
    membership.refundTimes[0] = new Date(2024, 2, 3, 8, 7, 5).getTime()
    await pullDown()
    for (const text of ['退款成功', '2024/03/03', '08:07:05']) await see(text)
    await gone('取消退款')
    back()
    await see('开通会员')
    await vi.waitFor(() => expect(refundButton()).toBeNull())
    expect(owned(1, 'balance')).toBe(52000 + 19900)
  })

  test('one that is under way opens without a second application', async () => {
    const { see, tap, press, sentTo } = await openApp(centre, { as: '13800000005' })
    await press('more')
    await tap('会员退款')
    await see('退款正在处理中...')
    expect(sentTo('Vip/applyVipRefund')).toEqual([])
  })
})
