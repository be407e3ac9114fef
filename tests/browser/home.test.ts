import { expect, test } from 'vitest'
import { drag, openPhone, scroller, standStill } from './phone.ts'

test('only a long pull from the very top of the home tab leads to the page above it', async () => {
  const { page, see } = await openPhone('#/pages/tabBar/index')
  const verse = page.locator('.verse')
  const pull = (to: number) => drag(page, [200, 200], [200, to])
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

test('the home tab looks the same before the whole style sheet has come, and the next page waits for that', async () => {
  const { page, see, tap } = await openPhone()
  const address = await page.locator('link[data-whole-sheet]').getAttribute('data-whole-sheet')
  let release = () => {}
  const released = new Promise<void>(resolve => (release = resolve))
  await page.route(`**${address}`, route => released.then(() => route.continue()))
  await page.reload({ waitUntil: 'commit' })
  await see('云朵抱枕小熊 40cm')
  await standStill(page)

  // Both sheets are compared within one task, so that no banner can move in between.
  const css = await (await fetch(new URL(address!, page.url()))).text()
  const changes = await page.evaluate(text => {
    const elements = [...document.querySelectorAll('#app *')]
    const looks = () =>
      elements.map(element =>
        [null, '::before', '::after'].flatMap(part => {
          const style = getComputedStyle(element, part)
          return [...style]
            .filter(name => !name.startsWith('--'))
            .map(name => `${name}: ${style.getPropertyValue(name)}`)
        }),
      )
    const before = looks()
    const sheet = Object.assign(document.createElement('style'), { textContent: text })
    document.querySelector('link[data-whole-sheet]')!.after(sheet)
    const after = looks()
    sheet.remove()
    return elements.flatMap((element, i) =>
      after[i]!.filter((value, j) => value !== before[i]![j]).map(value => `${element.className} ${value}`),
    )
  }, css)
  expect(changes).toEqual([])

  const localTab = page.locator('[data-route="pages/tabBar/nearby"]')
  await tap('本地')
  expect(await localTab.count()).toBe(0)
  release()
  await localTab.waitFor()
})
