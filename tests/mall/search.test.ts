/*
 * Checks searching from end to end: the stored history, the result page with its sorting, filter
 * and paging, the category page, and a page that starts partner apps. `openResults` opens the
 * result page and waits until its first search is done, so that replies held or changed afterwards
 * meet the next one. Its `searches` lists the fields of the search requests so far, and most
 * result tests compare these with the goods on show.
 */
import { screen } from '@testing-library/dom'
import user from '@testing-library/user-event'
import { describe, expect, test } from 'vitest'
import { isAt } from '../support/address'
import { openApp, settle } from '../support/app'
import { changeReplyOnce } from '../support/changeReply'
import { holdReply } from '../support/holdReply'
import { refuseOnce } from '../support/presets'
import { until } from '../support/wait'
import { firstGoodsIs, shownGoods } from './storefront'

const field = '商品名称、店铺名称'
const storedHistory = () => JSON.parse(localStorage.history)

async function openResults(query: string) {
  const app = await openApp(`#/pages/seach/seach?${query}`)
  await app.see('搜索')
  await settle()
  return { ...app, searches: () => app.sentTo('index/search_list') }
}

describe('the history', () => {
  test('keeps every word once, also those searched for on the result page', async () => {
    const { tap, type, back, see } = await openApp('#/pages/seach/history', { stored: { history: ['伞', '米'] } })
    await tap('米')
    await isAt('seach/seach?searchtype=1&keyword=米&source=1')
    await firstGoodsIs('沙溪软米')
    // Each word searched for moves to the front. 米 gives 米, 伞; the two typed words make it 吉他, 帐篷,
    // 米, 伞; tapping 伞 moves it up instead of adding it twice.
    for (const word of ['帐篷', '吉他']) {
      await type(field, `${word}{Enter}`)
      await firstGoodsIs(word)
    }
    back()
    await see('历史搜索')
    await see('吉他')
    await tap('伞')
    expect(storedHistory()).toEqual(['伞', '吉他', '帐篷', '米'])
  })

  test('can be emptied, and an empty field searches for nothing', async () => {
    const { tap, press, gone, see } = await openApp('#/pages/seach/history', { stored: { history: ['伞'] } })
    await see('热门搜索')
    await press('删除历史搜索')
    await gone('历史搜索')
    // The field is empty here, so the tap must neither leave the page nor write an entry to the
    // history.
    await tap('搜索')
    await settle()
    await isAt('seach/history')
    expect(storedHistory()).toEqual([])
  })
})

describe('the results', () => {
  test('the price turns over on a second tap and keeps its direction under other keys', async () => {
    const { tap, searches } = await openResults('keyword=水果')
    const shows = (direction: string) => screen.findByRole('img', { name: direction })
    await shows('升序')
    // The first tap on the price sorts upwards, the second downwards. Sales are sent without a
    // direction, but the arrow stays at descending.
    for (const key of ['价格', '价格', '销量']) await tap(key)
    await shows('降序')
    // A repeated tap on sales just searches again. Coming back to the price uses the kept
    // descending order; only a tap on the price while it is active turns it over.
    for (const key of ['销量', '价格']) await tap(key)
    await firstGoodsIs('车厘子')
    expect(searches().map(({ order, sort }) => `${order} ${sort}`)).toEqual([
      'recommend ',
      'price asc',
      'price desc',
      'sales ',
      'sales ',
      'price desc',
    ])
  })

  test('the filter counts only once it is applied, and a reset lifts all of it', async () => {
    const { tap, press, type, searches } = await openResults('keyword=水果')
    await tap('筛选')
    await tap('包邮')
    await tap('50-150')
    // Closing without confirming leaves the search untouched, but the choices stay in the panel:
    // free shipping is not tapped again below and still takes effect.
    await press('关闭')
    await tap('销量')
    expect(searches().at(-1)).toMatchObject({ service: '', section: '' })

    await tap('筛选')
    await type('最低价', '100')
    // The tapped range had filled in an upper price. Once it is cleared the range is open at the
    // top and is sent as `100-`.
    await user.clear(screen.getByPlaceholderText('最高价'))
    await tap('确定')
    await until(() => expect(shownGoods()).toEqual(['智利车厘子 空运礼盒']))
    expect(searches().at(-1)).toMatchObject({ type: '', service: 'free_shipping', section: '100-' })

    await tap('筛选')
    // The reset searches at once, without a confirming tap.
    await tap('重置')
    await firstGoodsIs('青提')
    expect(searches().at(-1)).toMatchObject({ type: '', service: '', section: '' })
  })

  test('the next page goes on with the searched word; an empty field loads nothing', async () => {
    const { type, press, tap, scrollDown, searches } = await openResults('keyword=小满')
    // Typed but not searched for, so the second page must still be asked for with the old word.
    await type(field, '茶')
    await scrollDown()
    await until(() => expect(shownGoods()).toHaveLength(12))
    await press('清空')
    await tap('搜索')
    await tap('销量')
    await settle()
    // Neither the search button nor the change of sorting sends a request while the field is
    // empty.
    expect(searches().map(({ keyword, page }) => keyword! + page)).toEqual(['小满1', '小满2'])
  })

  test('a late reply does not replace the results of a later choice', async () => {
    const { tap } = await openResults('keyword=水果')
    // Holds only the reply to the sales search; the price search after it is answered first.
    const held = holdReply('index/search_list')
    await tap('销量')
    await tap('价格')
    await firstGoodsIs('柠檬')
    await held.deliver()
    await settle()
    expect(shownGoods()[0]).toContain('柠檬')
  })

  // With source=2 alone the type is 3, a type in the address wins over that, and with neither it
  // is 1. Matching against a list of one also requires that a single request was sent.
  test.for([
    ['keyword=茶&source=2', { searchtype: '3' }],
    ['keyword=茶&source=2&searchtype=2', { searchtype: '2' }],
    ['selective=2', { searchtype: '1', keyword: '', selective: '2' }],
  ] as const)('opened with %s they ask for %j', async ([query, fields]) => {
    expect((await openResults(query)).searches()).toMatchObject([fields])
  })

  test.for([
    [1, 'template/shop/shop?id=2', 'template/goodsDetails/goodsDetails?id=13'],
    [2, 'around/index?id=2', 'around/goodsInfo?id=13'],
  ] as const)('a shop of type %i and its goods open their own pages', async ([shop_type, shopPage, goodsPage]) => {
    const { tap, press, back } = await openResults('keyword=茶')
    const shop = { shop_id: 2, shop_type, shop_name: '茶室', shop_star: 5, goods: [{ goods_id: 13, thumb: '' }] }
    // The first search is already over, so the replaced reply goes to the one that the shop tab
    // starts.
    changeReplyOnce('index/search_list', () => ({ data: [shop], current_page: 1, last_page: 1 }))
    await tap('店铺')
    await tap('进店')
    await isAt(shopPage)
    back()
    await press('查看商品')
    await isAt(goodsPage)
  })
})

describe('the categories', () => {
  test('are asked for once each, and again only after a refusal', async () => {
    const { tap, see, gone, sentTo } = await openApp('#/pages/classification/classification')
    await see('水果')
    await gone('推荐')
    // Category 3 is refused once. Returning to category 2 uses what was loaded before, while 3 is
    // asked for a second time, which gives 2, 3, 3.
    refuseOnce('index/child_categorylist', '系统繁忙')
    await tap('茶饮酒水')
    await settle()
    await tap('食品生鲜')
    await tap('茶饮酒水')
    await see('咖啡')
    expect(sentTo('index/child_categorylist').map(fields => fields.category_id)).toEqual(['2', '3', '3'])
  })

  test('lead to what lies under them, until a word is typed', async () => {
    const { tap, type, sentTo } = await openApp('#/pages/classification/classification')
    await tap('肉禽蛋')
    await isAt('seach/seach?searchtype=1&keyword=肉禽蛋&source=1&cate_id=203')
    await firstGoodsIs('土鸡蛋')
    await type(field, '帐篷{Enter}')
    await firstGoodsIs('帐篷')
    // The typed word searches everywhere: the category in the address is dropped and 0 is sent.
    expect(sentTo('index/search_list').map(fields => fields.cate_id)).toEqual(['203', '0'])
  })
})

test('a partner app starts by its package name; one that is missing is reported', async () => {
  const { tap, see, gone, answers, asked } = await openApp('#/pages/shopping/index')
  // Stands for the phone's answer on whether the app could be started; false must lead to the
  // message.
  answers.launchApp = true
  await tap('饿了么')
  await settle()
  expect(asked).toContainEqual({ kind: 'launchApp', fields: { packageName: 'me.ele' } })
  await gone('请先安装该APP')
  answers.launchApp = false
  await tap('唯品会')
  await see('请先安装该APP')
})
