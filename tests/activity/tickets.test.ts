import { screen } from '@testing-library/dom'
import user from '@testing-library/user-event'
import { expect, onTestFinished, test, vi } from 'vitest'
import { app as server, logIn, people } from '../../sandbox'
import { tickets } from '../../sandbox/areas/activity/tickets/table'
import { isAt } from '../support/address'
import { openApp, shopper } from '../support/app'
import { loseReply } from '../support/presets'
import { gone, press, see, tap, type } from '../support/screen'

const openTickets = () => openApp('#/pages/report/ticket?id=&type=activity', { as: shopper })
const usableCountIs = (count: number) =>
  vi.waitFor(() => expect(screen.queryAllByLabelText('可用的福利券')).toHaveLength(count))

async function chooseDeer() {
  await press('可用的福利券')
  await tap('转赠')
  await isAt('report/sendUser?id=1')
  await type('请输入受赠者', '小鹿{Enter}')
  await tap('林间小鹿')
  await see('受赠人账号：13800000002')
}

async function redeem(id: number) {
  const { token } = logIn(people.get(3)!, location.origin)
  const body = new URLSearchParams({ id: String(id) })
  return (await server.request('/api/ticket/use', { method: 'POST', headers: { token }, body })).json()
}

test('only a usable ticket offers its actions, and "使用" shows its code unchanged', async () => {
  const drawCode = vi.fn<(text: string) => Promise<string>>(async () => 'blob:code')
  vi.doMock('@/common/share/canvas', () => ({ drawCode }))
  onTestFinished(() => void vi.doUnmock('@/common/share/canvas'))
  await openTickets()
  await press('可用的福利券')
  await see('使用')
  await press('失效的福利券')
  await gone('使用')

  await press('可用的福利券')
  await tap('使用')
  expect((await screen.findByAltText('福利券二维码')).getAttribute('src')).toBe('blob:code')
  expect(drawCode.mock.calls).toEqual([[`${location.origin}/web/outside?qrcode=ticket%3Fid%3D1`]])
  await gone('转赠')
})

test('a ticket changes hands once: the old code is worthless, and the new one is redeemed', async () => {
  const { sentTo } = await openTickets()
  await usableCountIs(2)
  await chooseDeer()
  await user.dblClick(await see('确定'))
  await isAt('report/ticket?id=&type=activity')
  await usableCountIs(1)
  expect(sentTo('ticket/give')).toEqual([{ id: '1', user_id: '2' }])

  expect(await redeem(1)).toMatchObject({ msg: '该票券已转赠' })
  const received = tickets.all.at(-1)!
  expect(received.user).toBe(2)
  expect(await redeem(received.id)).toMatchObject({ code: 200 })
})

test('after no answer to the transfer, the list below shows what the host holds', async () => {
  const { back } = await openTickets()
  loseReply('ticket/give')
  await chooseDeer()
  await tap('确定')
  await see('没有收到结果，可能已经转赠成功，请返回核对')
  back() // closes the question
  await gone('确定')
  back()
  await isAt('report/ticket?id=&type=activity')
  await usableCountIs(1)
})
