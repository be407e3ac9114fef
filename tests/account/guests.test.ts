import { expect, test, vi } from 'vitest'
import { logOut } from '../../sandbox/core/people'
import { isAt } from '../support/address'
import { openApp, pause, settle, shopper } from '../support/app'
import { logInAgain } from '../support/logInAgain'

const openCode = async (text: string) => (await import('@/common/navigation/scan')).openCode(text)
const site = `https://${location.host}/web/outside`

test.each([
  ['Live/showList', '开启直播'],
  ['template/member_center/member_center', '开始'],
  ['spread/enter', /活动/],
])('%s is open to a guest', async (page, text) => {
  const { see } = await openApp(`#/pages/${page}`)
  await see(text)
  await pause()
  await isAt(page)
})

test('a guest who scans a friend’s code logs in first, and then sees the friend', async () => {
  const { see } = await openApp()
  await see('商城')
  await openCode(JSON.stringify({ s: 'user', id: 3 }))
  await isAt('login/login')
  await pause()
  await logInAgain(1)
  await isAt('chat/mail/userinfo?imAccount=users_3')
  await see('周小满')
})

test('whoever invited a guest learns who he is once he has logged in', async () => {
  const { see, sentTo } = await openApp()
  await see('商城')
  await openCode(`${site}?code=vip_card-1-3`)
  await isAt('free/vipCard')
  await logInAgain(2)
  expect(sentTo('share/bind')).toHaveLength(2)
  expect(JSON.parse(localStorage.shareCodeNew).code).toBe('vip_card-1-3')
  await logInAgain(2)
  await settle()
  expect(sentTo('share/bind')).toHaveLength(2)
})

test('so does whoever invited a user whose login the host has forgotten', async () => {
  const { see, sentTo } = await openApp('', { as: shopper })
  await see('商城')
  logOut(JSON.parse(localStorage.userinfo).token)
  await openCode(`${site}?code=vip_card-1-3`)
  await vi.waitFor(() => expect(localStorage.lapsedShareCode).toBeTruthy())
  await logInAgain(1)
  expect(sentTo('share/bind')).toHaveLength(2)
})
