import { screen } from '@testing-library/dom'
import { expect, test, vi } from 'vitest'
import { skipDay } from '../../../sandbox/areas/promotion/calendar'
import { openApp, shopper } from '../../support/app'
import { loseReply, refuseOnce } from '../../support/presets'
import { pullDown } from '../../support/steps'
import { pointsOf } from '../draw/steps'

const page = '#/pages/template/set/checkin'
const expectState = (marks: number, bar: string | undefined, isDisabled: boolean) =>
  vi.waitFor(() =>
    expect([
      screen.queryAllByLabelText('已签到').length,
      screen.queryByRole('progressbar')?.style.width,
      screen.getByRole<HTMLButtonElement>('button', { name: '签到' }).disabled,
    ]).toEqual([marks, bar, isDisabled]),
  )

test('the seventh day fills the bar and pays most; the next day starts anew', async () => {
  const { see, tap } = await openApp(page, { as: '13800000003' })
  await tap('签到')
  await see('签到成功')
  await expectState(7, '100%', true)
  expect(pointsOf(3)).toBe(3050)
  skipDay()
  await pullDown()
  await expectState(0, undefined, false)
})

test('a refusal changes nothing; after a lost reply the page shows what the host did', async () => {
  const { see, tap } = await openApp(page, { as: shopper })
  refuseOnce('user_sign_in/postUserSignIn', '')
  await tap('签到')
  await see('签到失败')
  await pullDown()
  loseReply('user_sign_in/postUserSignIn')
  await tap('签到')
  await see('网络异常，请检查网络')
  await expectState(4, '50%', true)
})

test('rewards that come as a list are not marked a day early', async () => {
  const { see } = await openApp(page, { as: shopper })
  await see('签到')
  const sign_in_award = Array.from({ length: 7 }, () => ({ money: 9, money_type_text: '积分' }))
  vi.stubGlobal('fetch', async () =>
    Response.json({ code: 200, data: { successive_day: 1, is_sign_in: false, sign_in_award } }),
  )
  await pullDown()
  await expectState(1, '0%', true)
})
