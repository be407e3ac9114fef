import { screen } from '@testing-library/dom'
import user from '@testing-library/user-event'
import { describe, expect, test, vi } from 'vitest'
import { people } from '../../sandbox'
import { applications, decide, isPaid } from '../../sandbox/areas/agent/applications/applications'
import { goods, skuOf } from '../../sandbox/areas/mall/goods'
import { orders } from '../../sandbox/areas/order/orders'
import { changeBalance, yuan } from '../../sandbox/core/money'
import { isAt } from '../support/address'
import { pause, restartApp, settle } from '../support/app'
import { owned } from '../support/balances'
import { photos } from '../support/pictures'
import { loseReply, nextCall, refuseOnce } from '../support/presets'
import { rowOf, typePassword } from '../support/steps'
import { openAsAgent, section, tapInSection } from './steps'

type App = Awaited<ReturnType<typeof openAsAgent>>

const priceField = () => screen.getByPlaceholderText<HTMLInputElement>('请输入铺货价格')
const bandShown = ({ see }: App) => see(/^可填/)
const openOwnList = () => openAsAgent('bill/index', { data: { tab: 'own' } })
/** The row of a seeded application. No two have the same goods. */
const rowOfApplication = (id: number) => rowOf(applications.get(id)!.line.goods.title)

async function uploadLicence({ answers, press, tap }: App, name: string) {
  answers.choose = photos(name)
  await press('营业执照')
  await tap('从相册选择')
}

describe('the form', () => {
  test('asks for what is missing in order, files the application and returns past the goods page', async () => {
    const app = await openAsAgent('bill/index')
    const { see, tap, type, press, sentTo, back } = app
    await user.click((await screen.findAllByText(/^销量：/))[1]!)
    await tap('立即申购')
    await press('立即申购')
    await bandShown(app)
    const minimum = Number(priceField().value)
    await see('退回：0')

    const submitFor = async (text: string) => (await tap('提交审核'), await see(text))
    await submitFor('请输入店铺名称')
    await type('请输入店铺名称', '新店')
    await submitFor('请选择店铺地址')
    app.answers.choosePlace = { latitude: 25.6, longitude: 100.2, address: '人民路1号' }
    await press('选择位置')
    await submitFor('请输入联系方式')
    await type('请输入联系方式', '13800000003')
    await submitFor('请上传营业执照')
    loseReply('ali_yun_img_upload/upload') // the next tap on 提交审核 tries it again
    await uploadLicence(app, 'licence')
    await app.gone('*营业执照不能为空')
    await app.gone('上传中')
    await press('减少')
    await see('商品数量不能小于1')
    await press('增加')
    await type('请输入铺货价格', String(minimum + 0.504))
    await see('退回：1.01')
    await submitFor('请选择随货同行单地址')

    // A visit without a choice must not leave its field listening.
    await tapInSection('商品收货地址', '添加地址')
    await isAt('#/pages/template/address/address?source=1')
    back()
    await tapInSection('随货同行单收货地址', '添加地址')
    await tap('周满仓')
    await (await section('随货同行单收货地址')).findByText(/寺登街5号/)
    await submitFor('请选择商品收货地址')
    await tapInSection('商品收货地址', '添加地址')
    await tap('周满仓')
    await tap('提交审核')
    await tap('我知道')
    await isAt('#/pages/bill/index')

    expect(sentTo('goods_shengou/shengouSubmit')).toMatchObject([
      {
        shop_address: '人民路1号',
        shop_longitude: '100.2',
        shop_business_licenses: expect.stringMatching(/^\["http.+"\]$/),
        shop_attachment: '[]',
        goods_count: '2',
        shengou_price: String(minimum + 0.504),
        total_amount: (minimum * 2 + 1.01).toFixed(2),
        refund_amount: '1.01',
        cheng_dou_total_amount: '',
      },
    ])
  })

  test('the chosen number and a typed price stay when the phone ends the app', async () => {
    const app = await openAsAgent('template/goodsDetails/goodsDetails?id=2&source=bill')
    await app.press('立即申购')
    await app.press('增加')
    await app.press('立即申购')
    await bandShown(app)
    const price = String(Number(priceField().value) + 1)
    await app.type('请输入铺货价格', price)
    await bandShown(await restartApp(undefined, { keepsHistory: true }))
    expect(priceField().value).toBe(price)
    expect(screen.getByLabelText<HTMLInputElement>('商品数量').value).toBe('2')
  })

  test('a refused application keeps its price and, through a refused upload, its licence', async () => {
    const app = await openOwnList()
    const refused = applications.get(702)!
    refused.licences.push('pic/scroll.png')
    await user.click((await rowOfApplication(702)).getByText('审核被拒'))
    await app.see(`拒绝原因：${refused.reason}`)
    await bandShown(app)
    expect(Number(priceField().value) * 100).toBeCloseTo(refused.line.price)

    refuseOnce('ali_yun_img_upload/upload', '图片太大')
    await uploadLicence(app, 'other')
    await app.see('图片太大')
    await app.tap('提交审核')
    await app.tap('我知道')
    await isAt('#/pages/bill/index')
    await (await rowOfApplication(702)).findByText('待审核')
    expect(refused.licences).toEqual([expect.stringMatching(/licence/), expect.stringMatching(/scroll/)])
  })

  test('without its band nothing is sent, and the next tap asks for the band again', async () => {
    const app = await openAsAgent('bill/purchase?bid=704', {
      prepare: () => refuseOnce('goods_shengou/shengouConf', '稍后再试'),
    })
    await app.see('稍后再试')
    await app.tap('提交审核')
    await app.see('请调整商品价格')
    await bandShown(app)
    expect(app.sentTo('goods_shengou/shengouSubmit')).toEqual([])
    await app.tap('提交审核')
    await app.see('我知道')
    expect(applications.get(704)!.status).toBe(1)
  })

  test('a price that has changed meanwhile is refused, and the form then shows and takes the new one', async () => {
    const app = await openAsAgent('bill/purchase?bid=702')
    await bandShown(app)
    const { goods: ordered, sku: variant } = applications.get(702)!.line
    const sku = skuOf(goods.get(ordered.id)!, variant.id)
    sku.price += 1000
    await app.tap('提交审核')
    await app.see(`可填 ￥${yuan(sku.price)} - ￥${yuan(sku.fullPrice * 2)}`)
    await app.type('请输入铺货价格', yuan(sku.price))
    await pause()
    await app.tap('提交审核')
    await app.see('我知道')
  })

  test('a lost answer opens the own applications, where the new one shows', async () => {
    const app = await openAsAgent('bill/purchase?bid=704')
    await bandShown(app)
    await app.type('请输入店铺名称', '第二家店')
    loseReply('goods_shengou/shengouSubmit')
    const button = await app.see('提交审核')
    button.click()
    button.click()
    await app.see('网络异常，请检查网络')
    await isAt('#/pages/bill/index')
    await (await rowOf('第二家店')).findByText('待审核')
    expect(app.sentTo('goods_shengou/shengouSubmit')).toHaveLength(1)
  })

  // A row that still read "审核被拒" would open the form again, which files an application in review as a new one.
  test('after a lost correction the list below the form no longer shows the refusal', async () => {
    const app = await openOwnList()
    await user.click((await rowOfApplication(702)).getByText('审核被拒'))
    await bandShown(app)
    loseReply('goods_shengou/shengouUpdate')
    await app.tap('提交审核')
    await isAt('#/pages/bill/index')
    await app.press('返回')
    await isAt('#/pages/bill/purchase?bid=702')
    await app.press('返回')
    await isAt('#/pages/bill/index')
    await (await rowOfApplication(702)).findByText('待审核')
  })

  test("somebody else's application shows a retry, not a form", async () => {
    const { see } = await openAsAgent('bill/purchase?bid=1')
    await see('重新加载')
    expect(screen.queryByText('提交审核')).toBeNull()
  })
})

describe('the lists', () => {
  test('a paid application leads to the parcel of its bill once that is sent, also when its states come as texts', async () => {
    const { see, tap } = await openAsAgent('bill/index', {
      prepare: () => Object.assign(applications.get(705)!, { status: '1' }),
    })
    await tap('我的申购')
    await user.click((await rowOfApplication(705)).getByText('同行单物流'))
    await see('暂无物流信息')
    await tap('确定')
    await user.click((await rowOfApplication(704)).getByText('同行单物流'))
    await isAt('#/pages/order/logistics_details?ogid=SF1428800731')
  })

  test('only the search shows beans, and its next page keeps the searched word', async () => {
    const { tap, type, sentTo, scrollDown } = await openOwnList()
    expect((await rowOfApplication(706)).queryAllByAltText('澄豆')).toEqual([])
    await tap('商品名称')
    await type('搜索', '山木{Enter}')
    expect((await rowOfApplication(706)).getAllByAltText('澄豆')).toHaveLength(3)
    await type('搜索', '别的')
    await scrollDown()
    await vi.waitFor(() => expect(sentTo('goods_shengou/shengouIndex').at(-1)).toEqual({ page: '2', keyword: '山木' }))
  })
})

test('a search whose goods are lost does not say that there are none', async () => {
  const { tap, type } = await openAsAgent('bill/search')
  nextCall('goods_shengou/goodsIndex', { does: 'http500' })
  await type('搜索', '山{Enter}')
  await tap('重新加载')
  await (await section('申购广场')).findAllByText(/^销量/)
})

describe('the payment', () => {
  const balance = () => owned(3, 'balance')
  async function chooseAndPay({ tap, press }: App, way: string) {
    await tap('立即支付')
    await tap(new RegExp(`^${way}`))
    await press('去支付')
  }

  test('an approved application is paid once from the balance, and the list follows', async () => {
    const app = await openAsAgent('bill/index', { data: { tab: 'own' }, prepare: () => decide(applications.get(703)!) })
    const before = balance()
    await user.click((await rowOfApplication(703)).getByText('去支付'))
    await chooseAndPay(app, '能量余额')
    await typePassword()
    await app.see('支付成功')
    await app.tap('确定')
    await isAt('#/pages/bill/index')
    await (await rowOfApplication(703)).findByText('再次申购')
    expect(before - balance()).toBe(applications.get(703)!.total)
  })

  test('a failed Alipay payment carries no password, and the next try pays the same order', async () => {
    const app = await openAsAgent('bill/purchaseDetail?id=701')
    const payAtProvider = app.answers.pay
    app.answers.pay = 'cancelled'
    await chooseAndPay(app, '支付宝')
    await app.see('支付失败，请稍后再试')
    await app.tap('确定')
    await pause()
    app.answers.pay = payAtProvider
    await chooseAndPay(app, '微信')
    await app.see('支付成功')
    const [order, ...others] = orders.filter(({ application }) => application === 701)
    expect(others).toEqual([])
    expect(app.sentTo('order/orderPay')).toMatchObject(
      ['alipay', 'wxpay'].map(pay_type => ({ pay_type, main_orderid: String(order!.id), pay_password: '' })),
    )
  })

  test('an amount of 0 takes only the password; after a lost answer the page shows that it is paid', async () => {
    const app = await openAsAgent('bill/purchaseDetail?id=707')
    loseReply('order/orderPay')
    await app.tap('立即支付')
    await app.see('零元支付')
    await typePassword()
    await app.see('没有收到支付结果，可能已经成功，请以订单状态为准')
    await app.gone('立即支付')
    expect(app.sentTo('order/orderPay')).toMatchObject([{ pay_type: 'zero' }])
    expect(isPaid(applications.get(707)!)).toBe(true)
  })

  test('a short balance leads to a top-up of the difference', async () => {
    const prepare = () =>
      changeBalance(people.get(3)!, 'balance', applications.get(701)!.total - 7050 - balance(), '测试')
    const { tap } = await openAsAgent('bill/purchaseDetail?id=701', { prepare })
    await tap('立即支付')
    await tap(/^能量余额/)
    await tap('去充值')
    await isAt('#/pages/template/wallet/invest?num=70.50')
  })

  test('an application whose order has closed says so, and stays', async () => {
    const { see, tap, sentTo } = await openAsAgent('bill/purchaseDetail?id=708')
    await tap('立即支付')
    await see('订单已关闭，请重新申购')
    await settle()
    await isAt('#/pages/bill/purchaseDetail?id=708')
    expect(sentTo('order/orderPay')).toEqual([])
  })

  test.each(['goods_shengou/shengouPay', 'order_operate/orderDetail'] as const)(
    'a refused %s ends before the sheet',
    async action => {
      const { see, tap } = await openAsAgent('bill/purchaseDetail?id=701')
      refuseOnce(action, '操作失败')
      await tap('立即支付')
      await see('操作失败')
      await settle()
      expect(screen.queryByText(/^支付宝/)).toBeNull()
    },
  )
})
