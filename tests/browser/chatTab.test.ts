/*
 * Follows the tab bar of the chat pages through what a user does there. Two phones make friends
 * and exchange a message, while the counts on the other's bar rise and fall with each step. A
 * single phone then scrolls the moments under the bar, and another draws its own QR code without
 * an avatar.
 */
import { expect, test } from 'vitest'
import { boxOf, drag, openPhone, scroller } from './phone.ts'

const tab = '#/pages/tabBar/chatNew'

test('two people become friends and talk, and both bars count along', async () => {
  const asker = await openPhone(tab, { as: '13800003005' })
  const other = await openPhone(tab, { as: '13800003001' })
  // Without white space a count stands right behind its tab's name, so "通讯录1" means one new thing
  // under contacts.
  const otherBar = () =>
    other.page
      .locator('nav:visible')
      .innerText()
      .then(text => text.replace(/\s/g, ''))

  await asker.tap(asker.page.getByLabel('更多'))
  await asker.tap('添加好友')
  await asker.page.getByPlaceholder('手机号/昵称').fill('13800003001')
  await asker.page.keyboard.press('Enter')
  await asker.tap('门卫老赵')
  await asker.tap('添加到通讯录')
  await asker.tap('发送')

  // Nothing has been tapped on this phone since it opened, so the count must reach it by itself.
  await expect.poll(otherBar).toBe('商城聊天通讯录1朋友圈')
  await other.tap(other.page.locator('nav:visible button').nth(2))
  await other.tap('新的朋友')
  await other.tap('同意')
  await other.see('发消息')
  await other.page.goBack()
  await expect.poll(otherBar).toBe('商城聊天通讯录朋友圈')

  await asker.tap('发消息')
  await asker.page.getByLabel('消息').fill('赵师傅好')
  await asker.tap('发送')
  await expect.poll(otherBar).toBe('商城聊天1通讯录朋友圈')
  await other.tap(other.page.locator('nav:visible button').nth(1))
  await other.see('赵师傅好')
})

test('the bar stays at the bottom while the moments scroll, and a tap on it returns to the top', async () => {
  const { page, tap } = await openPhone(tab, { as: '13800000001' })
  const bar = page.locator('nav:visible')
  const moments = bar.locator('button').nth(3)
  const scrollTop = () => scroller(page).evaluate(element => element.scrollTop)
  // Measured before any scrolling, as the place that the bar must still have after it.
  const place = await boxOf(bar)
  await tap(moments)
  // The list has to be long enough first: the drag covers 500 px, and more than 300 of them must
  // turn into scrolling.
  await expect.poll(() => scroller(page).evaluate(element => element.scrollHeight)).toBeGreaterThan(2000)
  await drag(page, [200, 700], [200, 200])
  await expect.poll(scrollTop).toBeGreaterThan(300)
  expect(await boxOf(bar)).toEqual(place)
  await tap(moments)
  await expect.poll(scrollTop).toBe(0)
})

test('without a loadable avatar the own code is drawn whole', async () => {
  const { page, tap } = await openPhone(tab, { as: '13800003002' })
  // The route must stand before the code is opened, or the avatar could still load.
  await page.route(/sun-with-face/, route => route.abort())
  await tap(page.getByLabel('更多'))
  await tap('我的二维码')
  const darkShare = await page.getByAltText('我的二维码').evaluate(async (code: HTMLImageElement) => {
    await code.decode()
    const pen = document.createElement('canvas').getContext('2d')!
    pen.drawImage(code, 0, 0, 100, 100)
    // The middle 16 by 16 of 100 by 100 pixels. Each pixel has four bytes, red first, so 256 reds
    // remain. At least 52 must be dark to exceed 0.2, and a blank hole would give 0.
    const reds = pen.getImageData(42, 42, 16, 16).data.filter((_, at) => at % 4 === 0)
    return reds.filter(red => red < 100).length / reds.length
  })
  expect(darkShare).toBeGreaterThan(0.2)
})
