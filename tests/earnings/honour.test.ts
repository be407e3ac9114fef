import { within } from '@testing-library/dom'
import { expect, test } from 'vitest'
import { pause, settle } from '../support/app'
import { refuseOnce } from '../support/presets'
import { cards, pullDown, tapIn } from '../support/steps'
import { openAsPartner } from './support'

test('an accepted like adds one to a heat sent as text, and a reload does not count it twice', async () => {
  const app = await openAsPartner('template/statistics/honour/cate')
  await app.press('榜单1')
  const [first] = await cards(10)
  await app.see('热度：4200')
  await tapIn(first!, '点赞')
  await app.see('热度：4201')
  await pullDown()
  await app.see('热度：4201')

  await pause()
  refuseOnce('honor_top/like', '暂不可用')
  await tapIn(first!, '点赞')
  await settle()
  expect(app.sentTo('honor_top/like')).toHaveLength(2)
  await app.see('热度：4201')
  await app.gone('暂不可用')
})

test('quick taps on several entries send one like', async () => {
  const app = await openAsPartner('template/statistics/honour/list?id=3')
  const buttons = (await cards(5)).map(card => within(card).getByRole('button'))
  for (const button of buttons) button.click()
  await settle()
  expect(app.sentTo('honor_top/like')).toEqual([{ id: '300' }])
})
