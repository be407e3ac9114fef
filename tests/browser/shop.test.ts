import { expect, test } from 'vitest'
import { drag, openPhone, scroller, standStill } from './phone.ts'

test('the shop home keeps its search row and tabs in sight, and asks once for each arrival at the bottom', async () => {
  const { page, see } = await openPhone('#/pages/template/shop/shop?id=1')
  await see('热销榜单')
  const pastEnd: string[] = []
  page.on('request', call => call.url().includes('shopGoodsList?page=3') && pastEnd.push(call.url()))
  async function scrollTo(top: number) {
    await scroller(page).evaluate((element, top) => (element.scrollTop = top), top)
    await standStill(page)
  }

  await scrollTo(800)
  await see('没有更多了')
  const tops = await Promise.all(['请输入商品名称', '全部商品'].map(text => page.getByText(text).boundingBox()))
  expect(tops.map(box => box!.y >= 0 && box!.y < 60)).toEqual([true, true])
  expect(pastEnd).toHaveLength(0)

  for (const arrivals of [1, 2]) {
    const answered = page.waitForResponse(/shopGoodsList/)
    await scrollTo(9999)
    await answered
    await scrollTo(9999)
    expect(pastEnd).toHaveLength(arrivals)
    await scrollTo(800)
  }
})

test('a favourite is swiped away and deleted', async () => {
  const { page, see, tap } = await openPhone('#/pages/tabBar/collect', { as: '13800000001' })
  await see('智利车厘子 空运礼盒')
  await drag(page, [300, 110], [120, 112])
  await tap(page.getByText('删除').first())
  await page.getByText('智利车厘子 空运礼盒').waitFor({ state: 'detached' })
  expect(page.url()).toContain('tabBar/collect')
})
