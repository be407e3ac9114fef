import { expect, test, vi } from 'vitest'
import { isAt } from '../support/address'
import { settle } from '../support/app'
import { open } from './signUpSteps'

const stored = { reportInfo: { name: '采茶行', thumb: '' } }
const pass = (ms: number) => vi.advanceTimersByTimeAsync(ms)

async function openResult(address: string) {
  vi.useFakeTimers({ shouldAdvanceTime: true })
  const app = await open(address, { stored })
  await app.see(/请稍后/)
  return app
}

test('a confirmed sign-up congratulates, and opens its custom form once', async () => {
  const { see, tap, back } = await openResult('report/success?name=杨一帆&id=10&source=report&formId=21')
  localStorage.meetPayState = 1
  await pass(2000)
  await isAt('form/form?id=21')
  back()
  await see('您已成功报名“采茶行”')
  await pass(10_000)
  await tap('报名记录')
  await isAt('report/reportList?id=10')
})

test('a page that comes back after its custom form was opened doesn’t open it again', async () => {
  const { see } = await open('report/success?name=杨一帆&id=10&source=report&formId=21', {
    stored: { ...stored, meetPayState: 1, hasOpenedCustomForm: true },
  })
  await see('您已成功报名“采茶行”')
  await isAt('report/success?name=杨一帆&id=10&source=report&formId=21')
})

test('after a seat was filled in, the closed popup leaves the way to the sign-ups', async () => {
  const { see, gone, press, tap } = await open('report/success?name=杨一帆&id=10&source=fill2&formId=0', { stored })
  await see('恭喜杨一帆')
  await press('关闭')
  await gone('恭喜杨一帆')
  await tap('报名记录')
  await isAt('report/reportList?id=10')
})

test('confirmed seats bring neither the popup nor the form', async () => {
  const { gone, tap } = await openResult('report/success?name=&id=10&source=buy&formId=21')
  localStorage.meetPayState = 1
  await pass(2000)
  await gone('恭喜')
  await tap('完成')
  await isAt('report/reportList?id=10')
})

test('an overdue confirmation opens the form, which the modal then replaces by the sign-ups', async () => {
  const { see, tap } = await openResult('report/success?name=&id=10&source=buy&formId=21')
  await pass(10_000)
  await isAt('form/form?id=21')
  await see(/^本次支付异常，请前往查看报名信息/)
  await tap('确定')
  await isAt('report/reportList?id=10')
})

test('the back key on the notice of an overdue confirmation leads to the sign-ups too', async () => {
  const { see, back } = await openResult('report/success?name=&id=10&source=buy&formId=0')
  await pass(10_000)
  await see(/^本次支付异常，请前往查看报名信息/)
  back()
  await isAt('report/reportList?id=10')
})

test('a late confirmation opens the custom form again, for whoever has closed it', async () => {
  const { see } = await openResult('report/success?name=杨一帆&id=10&source=report&formId=21')
  await pass(10_000)
  await see(/^本次支付异常，请前往查看报名信息/)
  localStorage.meetPayState = 1
  await pass(2000)
  const { stack } = await import('@/kit/pages')
  await vi.waitFor(() => expect(stack.filter(({ route }) => route === 'pages/form/form')).toHaveLength(2))
})

test('a camp reports an overdue confirmation, and still takes it when it comes', async () => {
  const { see, tap, press } = await openResult('train/success?name=沈木兮&id=2')
  await see('支付中')
  await pass(10_000)
  await see('支付失败')
  localStorage.trainPayState = 1
  await pass(2000)
  await see('支付成功')
  await see('恭喜沈木兮')
  await press('关闭')
  await tap('立即查看')
  await isAt('train/record')
})

test('a class whose payment got no answer is titled "支付中" until it is confirmed', async () => {
  const { see } = await openResult('college/success?lost=1')
  await see('支付中')
  localStorage.collegePayState = 1
  await pass(2000)
  await see('付款完成')
  await see('所报班级不退不换')
})

test('nothing is reported once the page has been left', async () => {
  await openResult('report/success?name=&id=10&source=report&formId=21')
  await (await import('@/kit/pages')).replacePage('pages/activity/more')
  await pass(12_000)
  await settle()
  expect(document.body.textContent).not.toContain('支付异常')
  await isAt('activity/more')
})
