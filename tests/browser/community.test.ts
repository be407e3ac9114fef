/*
 * Takes a member through the points of a community: an application with a photo, its approval on
 * the sandbox's panel, one exchange for money and a shared class ranking. A friend on a second
 * phone opens the shared picture and goes on to the class's points. The steps build on each other,
 * since the approved 20 points must be in the balance before the exchange. The last step checks
 * how a notice is rendered.
 */
import { expect, test } from 'vitest'
import { makePhoto } from '../support/photos.mjs'
import { openPhone, pullDown } from './phone.ts'
import { onPanel } from './sandbox.ts'

test('a member applies for points, exchanges them once, and shares a ranking that a friend opens', async () => {
  const { page, see, tap } = await openPhone('#/pages/rereda/indexOld', { as: '13800000003' })
  const top = page.locator('.page:not(.under)')

  await tap('申请积分')
  await page.getByPlaceholder('请输入积分数量').fill('20')
  await page.getByPlaceholder('请输入申请原因').fill('周末义卖')
  const photo = await makePhoto(page, [400, 300])
  // The wait for the chooser starts along with the tap, so the event can't slip by before anyone
  // listens.
  const [chooser] = await Promise.all([page.waitForEvent('filechooser'), tap(page.getByLabel('添加图片'))])
  await chooser.setFiles(photo)
  await page.getByLabel('查看图片').waitFor()
  await tap('提交')
  await see('【审核中】周末义卖')
  await onPanel('Community', 'application 5', 'Approve')
  await page.goBack()
  // The page returns with the balance it had. Pulling down fetches it anew, and 1280 plus the
  // approved 20 makes 1300.
  await see('1280')
  await pullDown(page)
  await see('1300')

  await tap('兑换积分奖励')
  await tap('100')
  await tap(top.locator('.van-picker').getByText(/^500积分/))
  await tap(top.locator('.van-picker__confirm'))
  await see('奖励金额：￥60.00元')
  const confirm = top.locator('footer button')
  // After the first click the button goes on clicking itself every 50 ms, like a very impatient
  // user. Only one exchange may come of it. With `once`, those clicks don't start further timers.
  await confirm.evaluate((button: HTMLElement) =>
    button.addEventListener('click', () => setInterval(() => button.click(), 50), { once: true }),
  )
  await tap(confirm)
  await see('【待发放】兑换60.00元')
  expect(await top.getByText('【待发放】').count()).toBe(1)

  await page.evaluate(() => (location.hash = '#/pages/rereda/class'))
  await see('总人数：302')
  await tap(top.getByLabel('分享'))
  for (const text of ['澄岫好友', '林间小鹿', '发送']) await tap(text)
  await see('已发送')

  const friend = await openPhone('?phone=2#/pages/chat/chat/chat?username=users_3', { as: '13800000002' })
  await friend.tap(friend.page.locator('[role=log] img[src*=classShare]'))
  await friend.see('远山二班')
  await friend.tap('班级积分')
  await friend.page.waitForURL(/classIntegral\?id=2/)

  // The notice has line breaks and brings a script.
  await friend.page.evaluate(() => (location.hash = '#/pages/rereda/notice?id=1'))
  // The `s` flag lets the dot match line breaks, so the pattern spans the whole notice and still
  // demands the empty line after the greeting.
  await expect.poll(() => friend.page.locator('.rich-text').innerText()).toMatch(/^各位伙伴：\n\n.*运营组$/s)
  expect(await friend.page.locator('.rich-text script').count()).toBe(0)
})
