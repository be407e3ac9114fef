import user from '@testing-library/user-event'
import { expect, test, vi } from 'vitest'
import { people } from '../../../sandbox'
import { gridDraw } from '../../../sandbox/areas/promotion/points/grid'
import { changeBalance } from '../../../sandbox/core/money'
import { openApp, shopper } from '../../support/app'
import { holdReply } from '../../support/holdReply'
import { loseReply, refuseOnce } from '../../support/presets'
import { controlTime, pointsOf, skip } from '../draw/steps'

const marked = () => document.querySelector('[aria-current=true]')?.textContent.trim()

async function openGrid(prize: string, points = 3000) {
  function prepare() {
    gridDraw.fixNext(prize)
    changeBalance(people.get(1)!, 'points', points - 3000, 'test')
  }
  const app = await openApp('#/pages/template/wallet/lottery', { as: shopper, prepare })
  await app.see(`剩余积分：${points}`)
  controlTime()
  return app
}
/** Runs the draw up to the moment at which the balance changes, and returns the cell marked then. */
async function markAtBalance(points: number) {
  await vi.waitFor(() => expect(document.body.textContent).toContain(`剩余积分：${points}`))
  return marked()
}

test.each([
  ['20积分', '20积分', 3015, '恭喜您获得'],
  ['谢谢参与', '谢谢参与', 2995, '很遗憾'],
  ['88积分', undefined, 3083, '恭喜您获得'],
])('a draw of %s stops on %s; then come the balance and the result', async (prize, cell, points, title) => {
  const { see, tap, gone, sentTo } = await openGrid(prize)
  const reply = holdReply('user_draw/startDraw')
  await tap('抽一次')
  await skip(5000)
  await user.click(await see('抽一次'))
  expect(marked()).toBeDefined()
  await reply.deliver()
  expect(await markAtBalance(points)).toBe(cell)
  await gone(title)
  await skip(500)
  await see(title)
  expect([marked(), pointsOf(1), sentTo('user_draw/startDraw').length]).toEqual([undefined, points, 1])
  await tap('再试一次')
  await vi.waitFor(() => expect(sentTo('user_draw/startDraw')).toHaveLength(2))
})

test.each([
  ['a refusal', () => refuseOnce('user_draw/startDraw', '活动维护中'), '活动维护中', 3000],
  ['a lost reply', () => loseReply('user_draw/startDraw'), '网络异常，请检查网络', 2995],
])('after %s the mark stops, no result opens, and the next draw works', async (_, spoil, text, points) => {
  const { see, tap, gone } = await openGrid('谢谢参与')
  spoil()
  await tap('抽一次')
  await see(text)
  await skip(7000)
  await see(`剩余积分：${points}`)
  await gone('再试一次')
  expect(marked()).toBeUndefined()
  gridDraw.fixNext('10积分')
  await tap('抽一次')
  expect(await markAtBalance(points + 5)).toBe('10积分')
})

test('with the last points gone, another try only closes the result', async () => {
  const { see, tap, gone, sentTo } = await openGrid('谢谢参与', 5)
  await tap('抽一次')
  await skip(7000)
  await tap('再试一次')
  await gone('很遗憾')
  expect((await see('抽一次')).closest('button')!.disabled).toBe(true)
  expect(sentTo('user_draw/startDraw')).toHaveLength(1)
})
