/*
 * Checks the headline lists, the notices and the pages of a single headline, with attention to
 * collecting, praising and sharing. Each test opens a page of the app on the sandbox host and
 * compares the screen with the headlines table, where praisedBy and collectedBy hold user ids. The
 * recurring rule is that "收藏" means "make sure it is collected": it must not work as a toggle when
 * the page's knowledge is out of date. Requests to the platform, such as previews and shares, are
 * read from the app's asked list.
 */
import { screen } from '@testing-library/dom'
import user from '@testing-library/user-event'
import { describe, expect, test, vi } from 'vitest'
import { headlines } from '../../sandbox/areas/reading/headlines'
import { isAt } from '../support/address'
import { isShown, openApp, pause, settle, shopper } from '../support/app'
import { logInAgain } from '../support/logInAgain'
import { loseReply, refuseOnce } from '../support/presets'

describe('the lists', () => {
  test('each type opens its own page, and an unknown one nothing', async () => {
    const { tap, back } = await openApp('#/pages/notice/list')
    for (const [title, page] of [
      ['平台年度报告发布', 'rich?id=1'],
      ['一图看懂会员新权益', 'detail?id=2'],
      [/^澄岫社群走进/, 'webNvue?id=3'],
      [/^洱海边的第三家/, 'webNvue?id=5'],
    ] as const) {
      await tap(title)
      await isAt(`#/pages/notice/${page}`)
      back()
      // The next title can be tapped only when the list is back, so each round waits for the
      // address.
      await isAt('#/pages/notice/list')
    }
    // No address change can be waited for here, so the test lets everything settle and then checks
    // that the list is still open.
    await tap(/^店主访谈/)
    await settle()
    expect(location.hash).toBe('#/pages/notice/list')
  })

  test('a headline is found, collected, found again in the collection and taken out', async () => {
    const { type, tap, see, gone, back } = await openApp('#/pages/notice/list', { as: '13800000002' })
    await type('输入头条标题', '摄影')
    await tap('搜索')
    await gone('平台年度报告发布')
    await tap('第二届乡村摄影展开始征稿')
    await see(/^阅读量 \d+$/)
    await tap('收藏')
    await see('收藏成功')
    back()
    await isAt('#/pages/notice/list')
    await tap('收藏')
    await isAt('#/pages/notice/collect')
    await tap('第二届乡村摄影展开始征稿')
    await tap('取消收藏')
    await see('取消收藏成功')
    back()
    await see('暂无数据')
  })

  test('a guest is led from the collection to the login, and back past it', async () => {
    const { tap, back } = await openApp('#/pages/notice/list')
    await tap('收藏')
    await isAt('#/pages/login/login')
    back()
    await isAt('#/pages/notice/list')
    // The address may be right for a moment and then change, for example if the returning page
    // sent the guest to the login again. The pause gives that time to happen.
    await pause()
    expect(location.hash).toBe('#/pages/notice/list')
  })

  test('only the first notice starts unfolded, and a picture previews those of its notice', async () => {
    const { see, tap, asked } = await openApp('#/pages/notice/imNotice')
    const pictures = () => screen.queryAllByAltText(/张图片$/)
    await see('系统维护通知')
    expect(pictures()).toHaveLength(2)
    await tap('系统维护通知')
    // Tapping the notice that is already open leaves its pictures in place, as the second one can
    // still be clicked. Opening another notice below replaces these two with its one.
    await user.click(pictures()[1]!)
    // Positions count from 0, so the second picture is 1, and the preview gets both pictures of
    // the notice.
    expect(asked.at(-1)).toMatchObject({ kind: 'preview', fields: { at: 1, images: { length: 2 } } })
    await tap('谨防冒充客服的诈骗电话')
    expect(pictures()).toHaveLength(1)
  })
})

describe('a headline', () => {
  test('praise shows the count and can be taken back', async () => {
    const { tap, see } = await openApp('#/pages/notice/detail?id=2', { as: shopper })
    await tap('点赞')
    await pause()
    // After the praise the button carries the count, so it is found by "6". Taking the praise back
    // leaves five users in the table.
    await tap('6')
    await see('点赞')
    expect(headlines.get(2)!.praisedBy).toHaveLength(5)
  })

  test('one that did not load offers a retry and no action', async () => {
    const { see, gone, tap, press } = await openApp('#/pages/notice/rich?id=4', {
      as: shopper,
      prepare: () => refuseOnce('system_notice/detail', '稍后再试'),
    })
    await see('稍后再试')
    await press('share')
    await gone(/收藏|点赞|分享到/)
    await tap('重新加载')
    // The button says "取消收藏" because the retried answer reports this headline as collected; the
    // failed first load must not leave a default behind.
    await see('取消收藏')
  })

  test('what was collected on another phone, while this one slept, stays collected', async () => {
    const { tap, see } = await openApp('#/pages/notice/rich?id=1', { as: shopper })
    await see('收藏')
    for (const state of ['hidden', 'visible'] as const) {
      // The document's visibility can't be set directly, so its getter is replaced and the event
      // sent by hand, first as going to sleep and then as waking.
      vi.spyOn(document, 'visibilityState', 'get').mockReturnValue(state)
      document.dispatchEvent(new Event('visibilitychange'))
    }
    // User 1 enters the table without the page being told, so its button still offers "收藏". A
    // plain toggle would now remove the entry.
    headlines.get(1)!.collectedBy.push(1)
    await tap('收藏')
    await see('取消收藏')
    expect(headlines.get(1)!.collectedBy).toContain(1)
  })

  test('a second tap after a lost answer does not undo the collection', async () => {
    const { tap, see } = await openApp('#/pages/notice/rich?id=1', { as: shopper })
    // The host stores the collection and only the answer is lost. The page reports an error while
    // the table already holds user 1, so a second toggle would undo it.
    loseReply('system_notice/collect')
    await tap('收藏')
    await see('网络异常，请检查网络')
    await tap('收藏')
    await see('取消收藏')
    expect(headlines.get(1)!.collectedBy).toEqual([1])
  })

  // The columns are the page, the users who have collected the headline before the tap, and those
  // after the login. With [1] before, a blind toggle would end with []. On "web" the login does
  // not complete the collection, so both lists are empty.
  test.each([
    ['webNvue', [], [1]],
    ['webNvue', [1], [1]],
    ['web', [], []],
    ['rich', [1], [1]],
  ])('a guest collects on %s and logs in: collected by %j, then by %j', async (page, before, after) => {
    const { tap } = await openApp(`#/pages/notice/${page}?id=3`, {
      prepare: () => (headlines.get(3)!.collectedBy = before),
    })
    await tap('收藏')
    await isAt('#/pages/login/login')
    await pause()
    await logInAgain(1)
    await isAt(`#/pages/notice/${page}?id=3`)
    await settle()
    expect(headlines.get(3)!.collectedBy).toEqual(after)
    // The screen must agree with the table: one visible button to undo, or none. The filter leaves
    // out buttons that are in the document but not shown.
    expect(screen.queryAllByRole('button', { name: /取消\s*收藏/ }).filter(isShown)).toHaveLength(after.length)
  })

  test("without a cover the chat's card has the CDN's logo and WeChat's the app's own", async () => {
    const { see, press, tap, asked } = await openApp('#/pages/notice/rich?id=4', { as: shopper })
    await see('分享')
    await press('share')
    await tap('微信好友')
    expect(JSON.parse(localStorage.getItem('shareData')!)).toEqual({
      image: `${location.origin}/files/zozive_daz/static/log.png`,
      title: '开春好物节今日开启，会员价低至五折',
      source: 'noticeRich',
      intro: '澄岫头条',
      id: '4',
      codeNew: '',
    })
    // The request to WeChat follows later, hence the wait. The pattern leaves open what comes
    // after the question mark.
    await vi.waitFor(() =>
      expect(asked.at(-1)!.fields).toMatchObject({
        path: '/pagesBase/base/notice/rich?id=4',
        image: expect.stringMatching(/^\/static\/log\.png\?/),
      }),
    )
  })
})
