import { expect, test } from 'vitest'
import { drag, openPhone, scroller, standStill } from './phone.ts'

test('only a long pull from the very top of the home tab leads to the page above it', async () => {
  const { page, see } = await openPhone('#/pages/tabBar/index')
  const verse = page.locator('.verse')
  const pull = async (to: number) => {
    await drag(page, [200, 200], [200, to])
    await standStill(page)
  }
  await page.waitForSelector('[inert] img')
  await see('云朵抱枕小熊 40cm')

  await pull(280)
  await scroller(page).evaluate(element => (element.scrollTop = 300))
  await pull(700)
  expect(await scroller(page).evaluate(element => element.scrollTop)).toBe(0)
  expect(await page.locator('.home').evaluate(element => element.getAnimations().length)).toBe(0)

  await pull(700)
  await verse.waitFor()
  expect(await page.locator('nav').count()).toBe(0)
  await page.goBack()
  await see('本地')
  await verse.waitFor({ state: 'detached' })
  expect(page.url()).toContain('tabBar/index')
})
