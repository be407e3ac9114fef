/*
 * Checks the lists of favourites, followed shops and footprints: removing rows, loading further
 * pages and choosing a day. Favourites and follows share one set of tests, fed by a table that
 * names the page, its texts, its request and its sandbox row. The removal request is a toggle, so
 * a second one would bring the row back; this is why the tests compare the host's table and the
 * number of requests together.
 */
import { within } from '@testing-library/dom'
import user from '@testing-library/user-event'
import { describe, expect, test } from 'vitest'
import { favourites } from '../../sandbox/areas/mall/saved/tables'
import { follows } from '../../sandbox/areas/mall/shop/follows'
import { isAt } from '../support/address'
import { openApp, settle, shopper } from '../support/app'
import { holdReply } from '../support/holdReply'
import { refuseOnce } from '../support/presets'
import { see } from '../support/screen'
import { until } from '../support/wait'
import { firstGoodsIs, shownGoods, shownTexts } from './storefront'

const kinds = [
  {
    page: 'collect',
    name: '智利车厘子 空运礼盒',
    removeText: '删除',
    action: 'goods/collectGoods',
    toggleText: '收藏',
    // Looks the row up at each call, so it reflects what the host holds at that moment.
    isKept: () => !!favourites.find(row => row.user === 1 && row.goods === 6),
    // Removes the row directly in the host's table, without a request from the app. The row must
    // still be there.
    giveUp: () => favourites.remove(favourites.find(row => row.user === 1 && row.goods === 6)!),
  },
  {
    page: 'follow',
    name: '阿岚茶室',
    removeText: '取消关注',
    action: 'shop/followShops',
    toggleText: '已关注',
    isKept: () => !!follows.find(row => row.user === 1 && row.shop === 2),
    giveUp: () => follows.remove(follows.find(row => row.user === 1 && row.shop === 2)!),
  },
] as const

async function removeRow(name: string, removeText: string) {
  // Every row carries the same button text, so the search is limited to the swipe cell around the
  // name.
  const row = (await see(name)).closest<HTMLElement>('.van-swipe-cell')!
  await user.click(within(row).getByText(removeText))
}

describe.for(kinds)('$page', ({ page, name, removeText, action, toggleText, isKept, giveUp }) => {
  const open = () => openApp(`#/pages/tabBar/${page}`, { as: shopper })
  const remove = () => removeRow(name, removeText)

  test('a refusal keeps the row; impatient taps toggle once', async () => {
    const { gone, sentTo } = await open()
    refuseOnce(action, '操作太频繁')
    await remove()
    await see('操作太频繁')
    const held = holdReply(action)
    await remove()
    // Sent while the first tap is still unanswered. Together with the refused attempt that makes
    // two requests; a third would toggle the row back.
    await remove()
    await held.deliver()
    await gone(name)
    expect([isKept(), sentTo(action).length]).toEqual([false, 2])
  })

  test('what was given up on its own page leaves without a request', async () => {
    const { tap, back, gone, sentTo } = await open()
    await tap(name)
    await settle()
    await tap(toggleText)
    await settle()
    back()
    await isAt(`tabBar/${page}`)
    // The list still shows the row after the return. The single request is the one from the row's
    // own page.
    await remove()
    await gone(name)
    expect([isKept(), sentTo(action).length]).toEqual([false, 1])
  })

  test('what was given up on another phone is not brought back', async () => {
    const { gone, sentTo } = await open()
    await see(name)
    // The open list does not know of this, and the tap must remove the row without sending the
    // toggle at all.
    giveUp()
    await remove()
    await gone(name)
    expect([isKept(), sentTo(action).length]).toEqual([false, 0])
  })

  test('after a lost answer and a failed reload, the next tap does not bring it back', async () => {
    const { net, gone, sentTo } = await open()
    await see(name)
    const send = fetch
    // Replaces fetch for one call and restores it first. The host carries the request out, but its
    // answer is lost, and the network is then down so that the reload fails too.
    globalThis.fetch = async (...call) => {
      globalThis.fetch = send
      await send(...call)
      net.down = true
      throw new TypeError('Failed to fetch')
    }
    await remove()
    await see('网络异常，请检查网络')
    await settle()
    net.down = false
    await remove()
    await gone(name)
    expect([isKept(), sentTo(action).length]).toEqual([false, 1])
  })
})

test('the page after a removal skips no favourite, one that failed is asked for again, and none after the last', async () => {
  const { tap, gone, scrollDown, sentTo } = await openApp('#/pages/tabBar/collect', { as: shopper })
  await removeRow(kinds[0].name, '删除')
  await gone(kinds[0].name)
  // The removal moved the later rows up by one, so a next page counted from the old length would
  // miss one. The refusal also shows that the same page is asked for again: all 13 remaining rows
  // must appear.
  refuseOnce('order_operate/collectList', '系统繁忙')
  await scrollDown()
  await tap('加载失败，点击重试')
  await see('没有更多了')
  expect(shownTexts('删除')).toHaveLength(13)
  const requests = sentTo('order_operate/collectList').length
  await scrollDown()
  await settle()
  expect(sentTo('order_operate/collectList')).toHaveLength(requests)
})

test('a followed local shop opens its own page', async () => {
  const { tap } = await openApp('#/pages/tabBar/follow', { as: shopper })
  await tap('小满洱海食堂')
  await isAt('around/index?id=8')
})

test('footprints start with today, hold what was just looked at, and stay with their day', async () => {
  // Gives the day of the month as text, the form in which the calendar shows it and the request
  // sends it.
  const dayOf = (daysAgo: number) => String(new Date(Date.now() - daysAgo * 86_400_000).getDate())
  const { tap, back, sentTo } = await openApp('#/pages/tabBar/footprint', { as: shopper })
  await tap('通勤真皮手提包')
  await see('快递：包邮')
  back()
  const held = holdReply('order_operate/browseRecord')
  await tap(dayOf(1))
  // Yesterday's reply is still held here. When it arrives late it must not fill the empty day
  // chosen since.
  await tap(dayOf(3))
  await held.deliver()
  await see('您这一天没有浏览记录哦~')
  await settle()
  expect(shownGoods()).toEqual([])
  await tap(dayOf(0))
  await firstGoodsIs('手提包')
  // Today is asked for at the start and again when chosen; returning from the goods page sends
  // nothing.
  await until(() =>
    expect(sentTo('order_operate/browseRecord').map(({ date }) => date)).toEqual([0, 1, 3, 0].map(dayOf)),
  )
})
