import type { Route } from 'playwright-core'
import { expect, test } from 'vitest'
import { centreOf, openPhone, putFinger, standStill } from './phone.ts'

const home = '[data-route="pages/tabBar/index"]'

test('while a page slides in, the one below shows but takes no taps, and the reply waits', async () => {
  const { page, see, tap } = await openPhone()
  const card = page.locator('button.goods-card').first()
  await card.waitFor()
  await standStill(page)
  const client = await page.context().newCDPSession(page)
  await client.send('Animation.setPlaybackRate', { playbackRate: 0 })
  const reply = page.waitForEvent('requestfinished', request => request.url().includes('goods/detail'))
  await card.tap()
  await reply
  await page.locator('.sliding .price').waitFor({ state: 'attached' })

  const cart = page.locator(`${home} [aria-label="购物车"]`)
  expect(await cart.isVisible()).toBe(true)
  const { x, y } = (await cart.boundingBox())!
  expect(await page.evaluate(([x, y]) => !!document.elementFromPoint(x!, y!)!.closest('button'), [x + 9, y + 9])).toBe(
    false,
  )
  expect(await page.getByText('快递').count()).toBe(0)

  await client.send('Animation.setPlaybackRate', { playbackRate: 1 })
  await page.getByText('快递').waitFor()
  await page.locator(`${home}[inert]`).waitFor({ state: 'attached' })
  expect(await cart.isVisible()).toBe(false)

  await page.goBack()
  await see('猜你喜欢')
  await tap(cart)
  await page.locator('[data-route="pages/cart/cart"]').waitFor({ state: 'attached' }) // below a guest's login
})

test('the goods page loads before any touch, and another page when a finger comes down on its button', async () => {
  const { page } = await openPhone()
  const hasLoaded = (name: string) =>
    performance.getEntriesByType('resource').some(file => file.name.includes(`/assets/${name}-`))
  await page.waitForFunction(hasLoaded, 'goodsDetails')
  expect(await page.evaluate(hasLoaded, 'cart')).toBe(false)

  await putFinger(page, await centreOf(page.getByLabel('购物车')))
  await page.waitForFunction(hasLoaded, 'cart')
  expect(page.url()).not.toContain('cart')
})

test('a later page brings its icons, and an icon takes taps on its whole box', async () => {
  const { page, tap } = await openPhone()
  await tap(page.locator('button.goods-card').first())
  const icon = page.locator('.i-ri-customer-service-2-line')
  await icon.waitFor()
  await standStill(page)
  expect(
    await icon.evaluate(element => {
      const { left, top, width } = element.getBoundingClientRect()
      const { clipPath, width: drawnWidth } = getComputedStyle(element, '::before')
      return { clipPath, width, drawnWidth, takesCorner: document.elementFromPoint(left + 1, top + 1) === element }
    }),
  ).toEqual({ clipPath: expect.stringMatching(/^polygon/), width: 21, drawnWidth: '21px', takesCorner: true })
})

const settings = '#/pages/template/set/set'
const accountCode = '**/assets/Account-*.js'
const closingCode = '**/assets/cancel-*.js'

test('a page whose code arrives after the user went back does not open', async () => {
  const { page, see, tap } = await openPhone(settings, { as: '13800000001' })
  const request = new Promise<Route>(done => void page.route(closingCode, done))
  await tap('账户与安全')
  await page.getByText('注销账号').tap() // `tap` would wait for the code
  const loading = await request
  await page.goBack()
  await see('字体大小')
  await loading.continue()
  await tap('个人资料')
  await see('昵称')
  expect(await page.locator('.page').count()).toBe(2)
})

test('where the code of a page fails to load, going back stays put and a start offers another try', async () => {
  const { page, see, tap } = await openPhone(settings, { as: '13800000001' })
  await tap('账户与安全')
  await tap('注销账号')
  await see('*注销规则*')
  await page.route(accountCode, call => call.abort())
  await page.reload()
  await see('*注销规则*')
  await page.goBack()
  await see('网络异常，请检查网络')
  await page.waitForURL(/set\/cancel$/)

  await page.route(closingCode, call => call.abort())
  await page.reload()
  await see('刷新')
  await page.unrouteAll()
  await tap('刷新')
  await see('*注销规则*')
})

test('after a deployment a page whose script is gone opens with the new build, and none reloads for ever', async () => {
  const { page, see, tap } = await openPhone(settings, { as: '13800000001' })
  await tap('账户与安全')
  let starts = 0
  page.on('request', request => request.isNavigationRequest() && starts++)
  await page.route(/\/$/, async call => {
    if (call.request().resourceType() !== 'fetch') return call.continue()
    const reply = await call.fetch()
    return call.fulfill({ body: (await reply.text()).replaceAll('assets/index-', 'assets/index-new-') })
  })
  await page.route(closingCode, call => (starts ? call.continue() : call.fulfill({ status: 404 })))
  await tap('注销账号')
  await see('*注销规则*')
  expect(starts).toBe(1)

  await page.route(accountCode, call => call.fulfill({ status: 404 }))
  await page.goBack()
  await see('刷新')
  expect(starts).toBe(2)
  await page.unrouteAll()
  await tap('刷新')
  await see('注销账号')
})

test('a web view that can’t read the app’s scripts asks for an update, without the launch screen', async () => {
  const { page, see } = await openPhone()
  await page.route('**/*.js', call => call.abort())
  await page.addInitScript(() => {
    CSS.supports = () => false
    const SplashScreen = { hide: () => (document.title = 'launched') }
    Object.assign(window, { Capacitor: { Plugins: { SplashScreen } } })
  })
  await page.reload()
  await see('请更新系统的 WebView 或浏览器')
  expect(await page.title()).toBe('launched')
})
