import user from '@testing-library/user-event'
import { expect, test, vi } from 'vitest'
import { withdrawalAmount } from '@/common/money/withdrawal'
import { isAt } from '../support/address'
import { owned } from '../support/balances'
import { holdReply } from '../support/holdReply'
import { openApp, pause, restartApp, shopper } from '../support/app'
import { nextCall } from '../support/presets'
import { field } from '../support/steps'
import { decideWithdrawal, wallet } from './support'

async function openForm() {
  const app = await openApp(`${wallet}/balance`, { as: shopper })
  await app.see('520.00')
  await app.tap('提现')
  await vi.waitFor(() => expect(field('请输入企业名称').value).toBe('大理小满农业有限公司'))
  return app
}
async function retype(placeholder: string, text: string) {
  await user.clear(field(placeholder))
  await user.type(field(placeholder), text)
}

test('an amount has any number of decimals, and goes out without trailing zeros', () => {
  const typed = ['0', '120', '3.25', '1.125', '12634.10', '200.00']
  expect(typed.map(withdrawalAmount)).toEqual(['0', '120', '3.25', '1.125', '12634.1', '200'])
  expect(['', '1.', '.5', '05', '1,5', '-1'].filter(withdrawalAmount)).toEqual([])
})

test.each([
  ['Pay out', '已打款', 0],
  ['Refuse', '已驳回', 52000],
] as const)(
  'a withdrawal leaves at once, and once only; the records follow it (%s)',
  async (decision, status, left) => {
    const { tap, press, see, sentTo } = await openForm()
    await see('当前能量余额为520，')
    await tap('全部提现')
    await user.tripleClick(await see('提交申请'))
    await see('提交成功')
    await tap('确定')
    await see('-520.00')
    await see('0.00')
    expect(sentTo('withdraw/submit')).toMatchObject([{ amount: '520', source: 'balance', bank_no: '5300120000841726' }])

    decideWithdrawal(1, decision)
    await press('提现')
    await tap('提现记录')
    expect((await see('¥520.00')).closest('article')!.textContent).toContain(status)
    expect(owned(1, 'balance')).toBe(left)
  },
)

test.each([
  ['stays when the same company is typed after it', '大理小满农业有限公司', '6222000011112222'],
  ['gives way to that of another company', '云南云岭茶业有限公司', '8710060000352918'],
])('a new account number %s', async (_, company, number) => {
  const { sentTo } = await openForm()
  await retype('请输入开户行账号', '6222000011112222')
  await retype('请输入企业名称', company)
  await user.click(field('请填写金额'))
  await vi.waitFor(() => expect(sentTo('withdraw/getHistoryInfo')).toContainEqual({ keyword: company }))
  await pause()
  expect(field('请输入开户行账号').value).toBe(number)
})

test('a company that was typed just before the phone ended the app doesn’t keep the account of the last one', async () => {
  await openForm()
  await retype('请输入企业名称', '云南云岭茶业有限公司')
  await restartApp()
  await vi.waitFor(() => expect(field('请输入开户行账号').value).toBe('8710060000352918'))
  expect(field('请输入企业名称').value).toBe('云南云岭茶业有限公司')
})

test('the typed account stays when the phone ends the app, but the amount must be typed again', async () => {
  const { sentTo } = await openForm()
  await retype('请输入企业名称', '新公司')
  await retype('请输入开户行账号', '6222000011112222')
  await user.type(field('请填写金额'), '20')
  await vi.waitFor(() => expect(sentTo('withdraw/getHistoryInfo')).toHaveLength(2))
  const { see } = await restartApp()
  await see('提交申请')
  await pause()
  expect(['请输入企业名称', '请输入开户行账号', '请填写金额'].map(hint => field(hint).value)).toEqual([
    '新公司',
    '6222000011112222',
    '',
  ])
})

test('the form names what is missing; too much is warned of, sent, and refused by the host', async () => {
  const { tap, see, sentTo } = await openForm()
  await user.clear(field('股东、法人等'))
  await tap('提交申请')
  await see('请输入与企业关系')
  await retype('股东、法人等', '法人')
  await tap('提交申请')
  await see('请输入提现金额')
  await retype('请填写金额', '600.')
  await see('输入数量超过能量余额')
  await tap('提交申请')
  await see('请输入正确的提现金额')
  expect(sentTo('withdraw/submit')).toEqual([])

  await retype('请填写金额', '￥1,600.50')
  await tap('提交申请')
  await see('能量余额不足')
  expect(field('请填写金额').value).toBe('1600.50')
  expect(sentTo('withdraw/submit')).toMatchObject([{ amount: '1600.5' }])
})

test('a company’s earlier account fills the form, but never over what was typed meanwhile', async () => {
  await openForm()
  const seenBank = field('请输入开户行名称').value
  await retype('请输入企业名称', '云南云岭茶业有限公司')
  await user.tab()
  await vi.waitFor(() => expect(field('请输入开户行账号').value).toBe('8710060000352918'))

  await retype('请输入企业名称', '大理小满农业有限公司')
  const lookup = holdReply('withdraw/getHistoryInfo')
  await retype('请输入开户行账号', '622200')
  await lookup.deliver()
  await vi.waitFor(() => expect(field('请输入开户行名称').value).toBe(seenBank))
  expect(field('请输入开户行账号').value).toBe('622200')
})

test('a newly typed company is never sent with the account of the last one', async () => {
  const { tap, see, sentTo } = await openForm()
  await retype('请填写金额', '20')
  const lookup = holdReply('withdraw/getHistoryInfo')
  await retype('请输入企业名称', '云南云岭茶业有限公司')
  await tap('提交申请')
  await lookup.deliver()
  await see('收款账户已更新，请核对后再提交')
  expect(sentTo('withdraw/submit')).toEqual([])
  expect(field('请输入开户行账号').value).toBe('8710060000352918')
})

test.each(['http502', 'noCode'] as const)('a lost answer (%s) opens the records over the filled form', async does => {
  const { tap, see, back } = await openForm()
  await retype('请填写金额', '12.5')
  nextCall('withdraw/submit', { does })
  await tap('提交申请')
  await see('网络异常，请检查网络')
  await isAt(`${wallet}/cashlog?source=balance`)
  await see('审核中')
  await pause()
  back()
  await see('提交申请')
  expect(field('请填写金额').value).toBe('12.5')
  await see('当前能量余额为507.5，')
  await tap('提交申请')
  await see('上次提交可能已经成功，仍要再次提交吗？')
})

test('a withdrawal that the host took just before the phone ended the app is asked about', async () => {
  const { tap } = await openForm()
  await retype('请填写金额', '20')
  const reply = holdReply('withdraw/submit')
  await tap('提交申请')
  await reply.handled
  const app = await restartApp()
  await vi.waitFor(() => expect(field('请输入企业名称').value).toBe('大理小满农业有限公司'))
  await retype('请填写金额', '20')
  await app.tap('提交申请')
  await app.see('上次提交可能已经成功，仍要再次提交吗？')
})

test('an answer that comes after the user has gone back opens nothing over the balance', async () => {
  const { tap, see, gone, back } = await openForm()
  await retype('请填写金额', '20')
  const reply = holdReply('withdraw/submit')
  await tap('提交申请')
  await reply.handled
  back()
  await tap('离开')
  await gone('提交申请')
  await reply.deliver()
  await see('500.00')
  await gone('提交成功')
  await isAt(`${wallet}/balance`)
})
