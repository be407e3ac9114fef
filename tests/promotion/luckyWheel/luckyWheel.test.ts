import user from '@testing-library/user-event'
import { expect, test, vi } from 'vitest'
import { people } from '../../../sandbox'
import { giveTries, wheelDraw, wheelWins } from '../../../sandbox/areas/promotion/luckyWheel/actions'
import { isAt } from '../../support/address'
import { openApp, pause, shopper } from '../../support/app'
import { loseReply, nextCall, refuseOnce } from '../../support/presets'
import { rowOf, valueIn } from '../../support/steps'
import { controlTime, pointedAt, skip } from '../draw/steps'

const page = '#/pages/template/member_center/activity'

async function openWheel(prize = '云雾绿茶') {
  const app = await openApp(page, { as: shopper, prepare: () => wheelDraw.fixNext(prize) })
  await app.see('剩余次数 3')
  async function giveAddress(name: string) {
    await app.type('请输入姓名', name)
    await app.type('请输入手机号码', '13900000023')
    await app.type('请输入详细地址', '寺登街18号')
    await app.tap('确定')
  }
  return { ...app, giveAddress }
}
const receivers = () => wheelWins.filter(win => win.user === 1).map(win => win.delivery?.receive_name)

test.each([
  ['云雾绿茶', '云雾绿茶'],
  ['神秘礼盒', undefined],
])('a draw of %s leaves the pointer on %s, and then asks where to send it', async (prize, sector) => {
  const { see, tap, gone, giveAddress, sentTo } = await openWheel(prize)
  controlTime()
  await tap('抽奖')
  await skip(3000)
  await user.click(await see('抽奖'))
  await gone('收货人：')
  await skip(3500)
  await see('剩余次数 2')
  await giveAddress('外婆')
  await see('提交成功')
  expect([pointedAt(), sentTo('lottery/click').length]).toEqual([sector, 1])
  expect(receivers()).toEqual(['周小满', undefined, '外婆'])
})

test('an older prize that is opened during the turn keeps the form; the new one follows', async () => {
  const { see, tap, giveAddress } = await openWheel()
  controlTime()
  await tap('抽奖')
  await skip(1000)
  await tap('点击领取')
  await skip(5500)
  await see('剩余次数 2')
  await giveAddress('旧奖品')
  await vi.waitFor(() => expect(receivers()).toEqual(['周小满', '旧奖品', undefined]))
  await pause()
  await giveAddress('新奖品')
  await vi.waitFor(() => expect(receivers()).toEqual(['周小满', '旧奖品', '新奖品']))
})

test('a draw that ends just after a win first asks where to send the prize', async () => {
  const { see, tap, giveAddress } = await openWheel()
  controlTime()
  await tap('抽奖')
  nextCall('lottery/info', { msg: '活动已结束', times: 9 })
  await skip(6500)
  await giveAddress('外婆')
  await see('活动已结束')
  expect(receivers()).toEqual(['周小满', undefined, '外婆'])
  await tap('确定')
  await isAt('#/pages/tabBar/index')
})

test('the form checks its fields in order, and keeps them after a refusal', async () => {
  const { see, tap, type, sentTo } = await openWheel()
  await tap('点击领取')
  for (const [fault, hint, text] of [
    ['请填写收货人', '请输入姓名', '外婆'],
    ['请填写手机号码', '请输入手机号码', '1390000002'],
    ['请填写正确的手机号码', '请输入手机号码', '23900000023'],
    ['请填写详细地址', '请输入详细地址', '寺登街18号'],
  ] as const) {
    await tap('确定')
    await see(fault)
    await type(hint, text)
  }
  await tap('确定')
  await see('手机号码格式错误')
  await pause()
  await type('请输入手机号码', '13900000023')
  await tap('确定')
  await see('提交成功')
  expect(sentTo('lottery/receive')).toMatchObject([{ log_id: '7' }, { receive_name: '外婆' }])
})

test('the address typed for one prize is still there after a look at another', async () => {
  const { tap, type } = await openWheel()
  await tap('点击领取')
  await type('请输入姓名', '外婆')
  await tap('取消')
  await tap('修改地址')
  await vi.waitFor(() => expect(valueIn('请输入姓名')).toBe('周小满'))
  await tap('取消')
  await tap('点击领取')
  await vi.waitFor(() => expect(valueIn('请输入姓名')).toBe('外婆'))
  expect(valueIn('请输入手机号码')).toBe('')
})

test('a corrected phone number leaves the address that another phone has stored meanwhile', async () => {
  const { see, tap, type } = await openWheel()
  await see('修改地址')
  const win = wheelWins.find(({ user, delivery }) => user === 1 && !!delivery)!
  win.delivery = { ...win.delivery!, receive_address: '人民路8号' }
  await tap('修改地址')
  await type('请输入手机号码', '13900000023')
  await tap('确定')
  await see('提交成功')
  expect(win.delivery).toMatchObject({ receive_phone: '13900000023', receive_address: '人民路8号' })

  await tap('修改地址')
  await type('请输入姓名', '外婆')
  refuseOnce('lottery/info', '活动已结束')
  await tap('确定')
  await vi.waitFor(() => expect(win.delivery).toMatchObject({ receive_name: '外婆' }))
})

test('after a lost reply nothing is drawn until the tries have been read again', async () => {
  const { see, tap, sentTo } = await openWheel()
  loseReply('lottery/click')
  loseReply('lottery/info')
  await tap('抽奖')
  await see('网络异常，请检查网络')
  await pause()
  await tap('抽奖')
  await see('剩余次数 2')
  await (await rowOf('活动价：128.00')).findByText('点击领取')
  expect(sentTo('lottery/click')).toHaveLength(1)
})

test('without tries nothing is sent', async () => {
  const { see, tap, sentTo } = await openApp(page, { as: shopper, prepare: () => giveTries(people.get(1)!, -3) })
  await tap('抽奖')
  await see('抽奖次数已用完')
  expect(sentTo('lottery/click')).toEqual([])
})

test.each([
  ['a guest who agrees logs in', undefined, '请先登录', '确定', '#/pages/login/login'],
  ['a guest who declines leaves', undefined, '请先登录', '取消', '#/pages/tabBar/index'],
  ['a refused activity closes the page', shopper, '活动已结束', '确定', '#/pages/tabBar/index'],
])('%s', async (_, as, text, button, hash) => {
  const { see, tap } = await openApp(page, { as, prepare: () => refuseOnce('lottery/info', '活动已结束') })
  await see(text)
  await tap(button)
  await isAt(hash)
})
