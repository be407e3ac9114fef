/*
 * Checks a user's own timeline: how it groups moments by year, what a visitor sees of it, and that
 * a deletion on a moment's page reaches the list below.
 */
import { screen } from '@testing-library/dom'
import user from '@testing-library/user-event'
import { expect, test, vi } from 'vitest'
import { moments } from '../../../sandbox/areas/chat/moments/store'
import { isAt } from '../../support/address'
import { articles, card, inCard, openMoments, own } from './support'

test('a year that spans two pages has one heading, the current year has none, and no row comes twice', async () => {
  const thisYear = new Date().getFullYear()
  const { see, scrollDown } = await openMoments('momentsUser/momentsUser?id=1', {
    prepare() {
      const newestFirst = moments.filter(({ userId }) => userId === 1)
      // Spreads the shopper's moments over two years, one day apart: the first eight run from 25
      // down to 18 January of this year, the ninth falls on 17 January of the last.
      newestFirst.forEach((moment, at) => (moment.at = Date.UTC(thisYear - (at < 8 ? 0 : 1), 0, 25 - at)))
    },
  })
  await see(own)
  expect(card(own).textContent).toMatch(/^01\s*25日/)
  expect(card('今天的晚饭').textContent).toContain('共5张')
  // The card tells of five pictures but draws four of them.
  expect(card('今天的晚饭').querySelectorAll('img')).toHaveLength(4)

  // A moment newer than the rest pushes the host's rows down by one, so the next page starts with
  // a row that is already shown. Twelve articles mean that the repeat was dropped.
  moments.add({ ...moments.all[1]!, id: undefined, at: Date.UTC(thisYear, 1) })
  await scrollDown()
  await see('没有更多了')
  expect(screen.getAllByRole('heading', { level: 2 }).map(year => year.textContent)).toEqual([String(thisYear - 1)])
  expect(articles()).toHaveLength(12)
})

test('another user’s page has his cover, and neither the menu nor the change of cover', async () => {
  const { see, sentTo } = await openMoments('momentsUser/momentsUser?id=4')
  await see('阿岚的茶室')
  expect(sentTo('chat_moments/userHome')).toEqual([{ user_id: '4' }])
  expect(screen.queryByRole('button', { name: /发表动态|更换封面/ })).toBeNull()
})

test('a moment deleted on its own page leaves the timeline below', async () => {
  const { see, tap, gone } = await openMoments('momentsUser/momentsUser?id=1')
  await tap(own)
  await see('下次带上我')
  await user.click(inCard(own, '删除'))
  await see('删除该朋友圈？')
  await tap('确定')
  await see('删除成功')
  // The deletion closes the moment's page by itself; the test doesn't go back.
  await isAt('find/momentsUser/momentsUser?id=1')
  await gone(own)
  await vi.waitFor(() => expect(articles()).toHaveLength(10))
})
