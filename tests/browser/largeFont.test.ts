/*
 * Checks that the app stays usable on small screens with the font at 130 %. One part walks through
 * the popups of sample pages and looks, inside the page, for controls that a finger couldn't get
 * at, at two screen sizes. The others open single pages at 360 × 640 and compare boxes: crosses,
 * choices, a wheel, and what remains in view when the height shrinks.
 */
import type { Page } from 'playwright-core'
import { afterAll, describe, expect, inject, test } from 'vitest'
import { connect } from './chromium.mjs'
import { fetchListedPages, inspectPage } from './inspect.mjs'
import { boxOf, centreOf, openPhone, putFinger } from './phone.ts'
import { startSandbox } from './sandbox.ts'

/** The app on a small phone, with the largest font. */
async function openSmallPhone(hash: string, as: string) {
  const phone = await openPhone(hash, { as })
  await phone.page.setViewportSize({ width: 360, height: 640 })
  await phone.page.evaluate(() => (localStorage.fontPercent = 130))
  // The font size is written to storage while the app is already running, so it is loaded again to
  // start with it.
  await phone.page.reload()
  return phone
}
const resize = (page: Page, height: number) => page.setViewportSize({ width: 360, height })

/** Runs in the page. Opens one popup after the other and lists the controls that a finger can't reach. */
async function findOutOfReach() {
  const popups: any[] = []
  // Walks Vue's tree of virtual nodes instead of the document, so that popups which are closed and
  // have rendered nothing are found as well. It follows lists, the rendered tree of each
  // component, and children that are arrays.
  function collect(node: any) {
    if (Array.isArray(node)) return node.forEach(collect)
    if (node?.component?.type.name === 'van-popup') popups.push(node.component)
    if (node?.component) collect(node.component.subTree)
    if (Array.isArray(node?.children)) collect(node.children)
  }
  // Vue keeps the root of the rendered tree under this key on the element it is mounted on.
  collect(Reflect.get(document.querySelector('#app')!, '_vnode'))

  // Scrolling into view also moves boxes with hidden overflow, which a finger can't scroll. A
  // control that came into sight only in this way counts as out of reach, so all its ancestors are
  // looked at.
  const isScrolledByCode = (element: Element | null): boolean =>
    !!element &&
    ((element.scrollTop > 0 && getComputedStyle(element).overflowY === 'hidden') ||
      isScrolledByCode(element.parentElement))
  async function show(popup: any, isOpen: boolean) {
    // Written straight to the instance's props, which makes the popup render as if its parent had
    // opened it, without the steps a user would need. Four frames give it time to render and be
    // laid out; the caller has switched off transitions for that reason.
    popup.props.show = isOpen
    for (let frame = 0; frame < 4; frame++) await new Promise(requestAnimationFrame)
  }
  const found: string[] = []
  for (const popup of popups) {
    await show(popup, true)
    for (const control of popup.proxy.popupRef.value.querySelectorAll('button, input, textarea')) {
      // The rows of a wheel are turned into view rather than scrolled to, so they aren't judged
      // here.
      if (control.closest('.van-picker-column') || !control.checkVisibility({ visibilityProperty: true })) continue
      control.scrollIntoView({ block: 'nearest', inline: 'nearest' })
      const { left, top, width, height } = control.getBoundingClientRect()
      const hit = document.elementFromPoint(left + width / 2, top + height / 2)
      // The middle of the control must hit the control, something in it, or a neighbour in the
      // same parent. Hitting the bare parent doesn't count, nor does a point outside the window,
      // where hit is null.
      if (!(control.parentElement!.contains(hit) && hit !== control.parentElement) || isScrolledByCode(control))
        found.push(`${control.ariaLabel ?? control.textContent!.trim()} <${control.className}>`)
    }
    // Closed before the next one opens, as it would otherwise cover that one's controls.
    await show(popup, false)
  }
  // Without this entry, a page on which the walk finds nothing would pass unexamined.
  return popups.length ? found : ['no popup']
}

/** Between them, they have every shared popup and most kinds of content. */
const samples = [
  'pages/template/goodsDetails/goodsDetails',
  'pages/template/statistics/goods/stock',
  'pages/template/member_center/activity',
  'pages/template/member_center/member_center',
  'pages/template/wallet/balance',
  'pages/tools/partner/apply',
  'pages/report/report',
  'pages/house/outList',
  'pages/spread/edit',
  'pages/book/read',
  'pages/free/send',
]

describe('with the font at 130 %, every control of the popups can be reached', async () => {
  // Runs while the tests are being collected, not in a hook: the list of pages must be known
  // before a test can be made for each of them.
  const { address, close } = await startSandbox()
  afterAll(close)
  const listed = await fetchListedPages(address)
  const browser = await connect(inject('browser'))

  for (const sample of listed.filter(({ name }) => samples.includes(name)))
    test.concurrent(sample.name, async ({ expect }) => {
      const { page } = await inspectPage(browser, address, sample, { width: 360, height: 640, font: 130 })
      await page.addStyleTag({ content: '* { transition: none !important; animation: none !important }' })
      const found = [await page.evaluate(findOutOfReach)]
      // The same page is measured again at a smaller size, without loading it anew; each size
      // gives its own list, and both must be empty.
      await page.setViewportSize({ width: 320, height: 568 })
      found.push(await page.evaluate(findOutOfReach))
      await page.context().close()
      expect(found).toEqual([[], []])
    })
})

test('the notices on the home tab fit a small screen with their crosses', async () => {
  const { page, see, tap } = await openSmallPhone('', '13800000003')
  const cross = page.getByLabel('关闭')
  async function close() {
    const { x, width } = await boxOf(cross)
    expect(x + width).toBeLessThanOrEqual(360)
    await tap(cross)
  }
  // Closing one notice brings up the next, whose cross has the same label, so the same steps fit
  // both.
  await close()
  await see('消息通知')
  await close()
  await cross.waitFor({ state: 'hidden' })
})

test('a choice over the page follows the font size', async () => {
  const { page, tap } = await openSmallPhone('#/pages/template/set/info', '13800000001')
  await tap('性别')
  // 54 × 1.3 = 70.2, and without decimals the height may be less than 0.5 px off.
  expect((await boxOf(page.getByText('女', { exact: true }).last())).height).toBeCloseTo(54 * 1.3, 0)
})

test('a wheel follows the finger', async () => {
  const { page, tap } = await openSmallPhone('#/pages/template/set/info', '13800000001')
  await tap('生日')
  const year = page.locator('.van-picker-column').first().locator('[role=button]').first()
  const before = (await boxOf(year)).y
  const [x, y] = await centreOf(page.locator('.van-picker-column').first())
  const finger = await putFinger(page, [x, y])
  await finger.moveTo([x, y - 100])
  // Measured while the finger is still down, so it is the drag itself that counts and not the
  // place where the wheel comes to rest after lifting.
  await expect.poll(async () => Math.round((await year.boundingBox())!.y - before)).toBe(-100)
  await finger.lift()
})

test('the keyboard leaves a focused field in view, above the foot bar', async () => {
  const { page, tap } = await openSmallPhone('#/pages/template/goodsDetails/goodsDetails?id=1', '13800000001')
  await tap('立即购买')
  await tap('立即购买')
  const field = page.getByPlaceholder('在这里写下你的备注信息')
  await tap(field)
  // Stands in for the keyboard, which takes its room from the height of the window: 640 becomes
  // 380. It comes after the tap, because the field must already have the focus when the room
  // shrinks.
  await resize(page, 380)
  const foot = await boxOf(page.locator('footer:visible').last())
  const { y, height } = await boxOf(field)
  expect(y + height).toBeLessThanOrEqual(foot.y)
})

test('in a split screen the foot of the page is still there', async () => {
  const { page } = await openSmallPhone('#/pages/template/goodsDetails/goodsDetails?id=1', '13800000001')
  const buy = page.getByText('立即购买').last()
  await buy.waitFor()
  await resize(page, 400)
  const { y, height } = await boxOf(buy)
  expect(y + height).toBeLessThanOrEqual(400)
})
