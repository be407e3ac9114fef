import { expect, test } from 'vitest'
import { centreOf, drag, flick, openPhone, standStill } from './phone.ts'

const dali = 'lat=25.6934&lan=100.1622'

test('the map loads only when it opens, reloads after a drag, and leads to a tapped shop', async () => {
  const { page, see, tap } = await openPhone('#/pages/tabBar/nearby')
  await tap('Allow')
  await see('大理古城')
  const hasMapCode = () =>
    page.evaluate(() => performance.getEntriesByType('resource').some(({ name }) => name.includes('drawMap')))
  const button = page.getByRole('button', { name: '店铺分布图' })
  await flick(page, await centreOf(button), [100, 400])
  await expect.poll(async () => (await button.boundingBox())!.x).toBeLessThan(100)
  expect(await hasMapCode()).toBe(false)

  await tap(button)
  await expect.poll(() => page.locator('.map-pin').count()).toBe(50)
  expect(await hasMapCode()).toBe(true)
  await page.locator('.map-phone').waitFor()
  const askedLatitude = async (move: () => Promise<unknown>) => {
    const [sent] = await Promise.all([page.waitForRequest(/nearby\/shopList/), move()])
    return Number(new URLSearchParams(sent.postData()!).get('lat'))
  }
  await standStill(page)
  expect(await askedLatitude(() => drag(page, [200, 300], [200, 500]))).toBeGreaterThan(25.695)
  expect(await askedLatitude(() => tap(page.getByRole('button', { name: '回到起点' })))).toBeCloseTo(25.6934, 3)

  await tap('阿岚茶室（古城店）')
  await tap('前往')
  await see('Map: 阿岚茶室（古城店）')
})

test("a place picked on the app's own map becomes the list's point", async () => {
  const { page, see, tap } = await openPhone(`#/pages/around/food?source=&id=&name=更多&${dali}`)
  await tap('成都市环球中心')
  await tap('Allow')
  await tap("Use the app's own map")
  await see('环球中心')
  await page.locator('.leaflet-tile-loaded').first().waitFor()
  await drag(page, [200, 300], [80, 500])
  const name = page.locator('[aria-label="选择位置"] h2').filter({ hasNotText: '环球中心' })
  const picked = (await name.textContent())!
  await tap('确定')
  await page.getByRole('dialog', { name: '选择位置' }).waitFor({ state: 'detached' })
  await see(picked)
})

test("a merchant's remark runs no script", async () => {
  const { page, see } = await openPhone('#/pages/around/goodsInfo?id=9002')
  await see('茶艺师全程带做，约90分钟。')
  expect(await page.locator('.rich-text img').count()).toBe(1)
  expect(await page.locator('.rich-text :is(script, [onload])').count()).toBe(0)
})
