import user from '@testing-library/user-event'
import { screen } from '@testing-library/dom'
import { expect, test, vi } from 'vitest'
import { payBill } from '../../../sandbox'
import { warehouseOf } from '../../../sandbox/areas/agent/warehouse/stock'
import { applications } from '../../../sandbox/areas/partner/applications/table'
import { bills } from '../../../sandbox/core/money'
import { people } from '../../../sandbox/core/people'
import { isAt } from '../../support/address'
import { openApp, pause, settle, shopper, toasts } from '../../support/app'
import { holdReply } from '../../support/holdReply'
import { photos } from '../../support/pictures'
import { loseReply, nextCall, refuseOnce } from '../../support/presets'
import { declineSecondTry, valueIn } from '../../support/steps'

type App = Awaited<ReturnType<typeof openApp>>
const partnerField = '请输入澄岫视界账号'
const assistantField = '请输入服务助教账号'
const newDetail = '#/pages/tools/partner/detail?id=10'
const nickname = () => screen.getByPlaceholderText<HTMLInputElement>('请输入合伙人昵称').value

async function openForm(item = '创业三大训') {
  const app = await openApp('#/pages/tools/partner/list', { as: shopper })
  await app.tap('发起申请')
  await app.tap(item)
  await app.see('*请确保输入信息正确')
  return app
}
async function fillAccounts({ type }: App) {
  await type(partnerField, '13800000002')
  await type(assistantField, '13800000003')
}
async function file(app: App) {
  await fillAccounts(app)
  await app.tap('立即支付')
  await app.tap('确定')
}
async function openPopup() {
  const app = await openForm()
  await file(app)
  await app.see('￥6800.00')
  return app
}

test('the list is searched by name, and only approved vouchers can be used from it', async () => {
  const { see, gone, tap, type } = await openApp('#/pages/tools/partner/list', { as: shopper })
  await see('业务合伙人:阿岚的茶室')
  expect(screen.getAllByText('使用')).toHaveLength(2)
  await type('业务合伙人姓名', '阿岚')
  await tap('搜索')
  await gone('业务合伙人:周小满')
  await tap('查看详情')
  await isAt('#/pages/tools/partner/detail?id=2')
})

test('goods are applied for with a receiver, paid online, and then lie in the partner’s warehouse', async () => {
  const app = await openForm('云仓合伙人（含土蜂蜜 2 箱）')
  const { see, tap, type, sentTo, asked } = app
  const expectFault = async (text: string) => {
    await tap('立即支付')
    await vi.waitFor(() => expect(toasts()).toEqual([text]))
  }
  await expectFault('请输入业务合伙人账号')
  await type(partnerField, '13800000002')
  await expectFault('请输入服务助教账号')
  await type(assistantField, '13899999999')
  await expectFault('请输入正确的服务助教账号')
  await type(assistantField, '13800000003')
  await expectFault('请输入收件人姓名')
  await type('请输入收件人姓名', '小鹿')
  await expectFault('请输入联系电话')
  await type('请输入联系电话', '0872-21234567')
  await expectFault('请选择所在区域')
  for (const text of ['请选择所在区域', '云南省', '曲靖市', '沾益区', '确定']) await tap(text)
  await expectFault('请输入详细地址')
  await type('请输入详细地址', '龙华路7号')
  await tap('立即支付')
  await see('请确认输入信息是否正确')
  await tap('确定')
  await see('￥3980.00')
  await tap('立即支付')

  await isAt(newDetail)
  await see('签订合同')
  await see('云南省曲靖市沾益区')
  expect(sentTo('partner_apply/infoSubmit')).toMatchObject([{ item_key: 'honey', receive_tel: '0872-21234567' }])
  expect(sentTo('partner_apply/pay')).toMatchObject([{ pay_source: 'app', pay_amount: '3980.00', pay_type: 'wechat' }])
  expect(asked.find(({ kind }) => kind === 'pay')!.fields.provider).toBe('wxpay')
  expect(warehouseOf(people.get(2)!)).toBeDefined()
})

test('a nickname goes with its account, and the button waits for the lookup', async () => {
  const app = await openForm()
  await fillAccounts(app)
  await vi.waitFor(() => expect(nickname()).toBe('林间小鹿'))
  await app.type(partnerField, '13800000004')
  expect(nickname()).toBe('')

  await settle()
  const lookup = holdReply('user/search')
  await app.tap('立即支付')
  await lookup.handled
  await app.gone('请确认输入信息是否正确')
  await lookup.deliver()
  await app.see('请确认输入信息是否正确')
  expect(nickname()).toBe('阿岚的茶室')

  await app.tap('取消')
  await app.type(partnerField, '13800000005')
  nextCall('user/search') // refused without a reason
  await app.tap('立即支付')
  await app.see('未知错误')
  await settle()
  await app.gone('请确认输入信息是否正确')
})

test('what the host says about its items or an account is not replaced by a text of ours', async () => {
  const prepare = () => refuseOnce('partner_apply/config', '系统繁忙')
  const app = await openApp('#/pages/tools/partner/list', { as: shopper, prepare })
  await app.see('业务合伙人:阿岚的茶室')
  await pause()
  refuseOnce('partner_apply/config', '申请暂停')
  await app.tap('发起申请')
  await vi.waitFor(() => expect(toasts()).toEqual(['申请暂停']))
  await pause()

  await app.type('业务合伙人姓名', '阿岚')
  await app.tap('搜索')
  await app.tap('发起申请')
  await app.tap('创业三大训')
  await fillAccounts(app)
  await settle()
  await app.type(assistantField, '13800000004')
  refuseOnce('user/search', '查询过于频繁')
  await app.tap('立即支付')
  await app.see('查询过于频繁')
  await settle()
  expect(toasts()).not.toContain('请输入正确的服务助教账号')
  app.back()
  await app.see('业务合伙人:阿岚的茶室')
  expect(valueIn('业务合伙人姓名')).toBe('阿岚')
  await app.gone('业务合伙人:周小满')
})

test('a refusal keeps the question; a lost reply opens the list instead of filing again', async () => {
  const app = await openForm()
  refuseOnce('partner_apply/infoSubmit', '名额已满')
  await file(app)
  await app.see('名额已满')
  await pause()
  loseReply('partner_apply/infoSubmit')
  const confirm = await app.see('确定')
  await app.tap('确定')
  await app.see('业务合伙人:林间小鹿')
  await pause()
  confirm.click()
  await settle()
  expect(applications.filter(({ partner }) => partner === 2)).toMatchObject([{ item: 'training', receiver: undefined }])

  app.back()
  await app.tap('立即支付')
  await declineSecondTry('确定')
  expect(applications.filter(({ partner }) => partner === 2)).toHaveLength(1)
})

test('nothing can be paid before the record is there; if it never comes, the detail takes over', async () => {
  const app = await openForm()
  refuseOnce('partner_apply/detail', '系统繁忙')
  const record = holdReply('partner_apply/detail')
  await file(app)
  await app.see('线下支付')
  await user.click(await app.see('立即支付'))
  await record.deliver()
  await isAt(newDetail)
  expect(app.sentTo('partner_apply/pay')).toEqual([])
})

test('a payment that is given up or refused leaves the popup, and the back key leaves the form', async () => {
  const app = await openPopup()
  app.answers.pay = 'cancelled'
  await app.tap('支付宝')
  await app.tap('立即支付')
  await pause()
  refuseOnce('partner_apply/pay', '通道维护中')
  await app.tap('立即支付')
  await app.see('通道维护中')
  expect(app.asked.filter(({ kind }) => kind === 'pay')).toMatchObject([{ fields: { provider: 'alipay' } }])

  await user.click([...document.querySelectorAll('.van-overlay')].at(-1)!)
  await settle()
  await app.see('线下支付')
  app.back()
  await app.see('业务合伙人:林间小鹿')
})

test('impatient taps while the provider is open pay once', async () => {
  const app = await openPopup()
  let finish!: () => void
  app.answers.pay = ({ order }: { order: string }) =>
    new Promise(done => (finish = () => (payBill(order), done('paid'))))
  const button = await app.see('立即支付')
  await app.tap('立即支付')
  await pause()
  await user.click(button)
  await vi.waitFor(() => finish())
  await isAt(newDetail)
  expect(bills.filter(({ kind }) => kind === 'partner application')).toHaveLength(1)
})

test('a fee that the provider has taken is shown as paid until the host has heard of it', async () => {
  const app = await openPopup()
  let order = ''
  app.answers.pay = (fields: { order: string }) => ((order = fields.order), 'paid')
  await app.tap('立即支付')
  await isAt(newDetail)
  await app.see('已支付，请等待申请状态更新')
  await app.gone('立即支付')
  payBill(order)
  await app.see('签订合同')
})

test('a payment whose order never comes has paid nothing and can be tried again', async () => {
  const app = await openPopup()
  nextCall('partner_apply/pay', { does: 'noCode' })
  await app.tap('立即支付')
  await app.see('网络异常，请检查网络')
  await pause()
  await app.tap('立即支付')
  await isAt(newDetail)
  expect(bills.filter(({ paid }) => paid)).toHaveLength(1)
})

test('a transfer needs a screenshot, and its pages give way to the detail, above the list', async () => {
  const app = await openPopup()
  await app.tap('线下支付')
  await app.tap('立即支付')
  await app.see('5300 0000 1234 5678 901')
  await app.tap('确定')
  await app.see('请上传转账截图')
  app.answers.choose = photos('receipt')
  await app.tap('点击上传转账截图')
  await app.tap('从相册选择')
  await app.gone('点击上传转账截图')
  await app.tap('确定')
  await app.see('线下转账审核中')
  await isAt(newDetail)
  app.back()
  await app.see('发起申请')
})
