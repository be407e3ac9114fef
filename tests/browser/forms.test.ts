/*
 * Runs the forms and activities of an organiser and a guest on two phones side by side. What one
 * phone shows feeds the other: QR codes are read from the leader's pictures and given to the
 * guest's scanner as text, and the new activity's id is taken from the leader's address. The long
 * test is one chain, in which each part needs the records made before it. A shorter test covers
 * how pasted text is cleaned and cut.
 */
import { text as readText } from 'node:stream/consumers'
import jsQR from 'jsqr'
import type { Locator } from 'playwright-core'
import { expect, test } from 'vitest'
import { makePhoto } from '../support/photos.mjs'
import { openPhone } from './phone.ts'
import { onPanel } from './sandbox.ts'

type Phone = Awaited<ReturnType<typeof openPhone>>

/** Reads the QR code in a picture, as a camera would at this small size. */
async function readCode(picture: Locator) {
  const { pixels, width, height } = await picture.evaluate(async (image: HTMLImageElement) => {
    await image.decode()
    // The height follows the picture's shape: 600 by 900 becomes 300 by 450.
    const size = { width: 300, height: Math.round((300 * image.naturalHeight) / image.naturalWidth) }
    const context = new OffscreenCanvas(size.width, size.height).getContext('2d')!
    context.drawImage(image, 0, 0, size.width, size.height)
    const { data } = context.getImageData(0, 0, size.width, size.height)
    // Each byte leaves the page as one character, and reading the string as latin1 restores the
    // same values. That spares a long array of numbers, 360,000 of them for a square picture.
    return { ...size, pixels: Array.from(data, byte => String.fromCharCode(byte)).join('') }
  })
  // Without a readable code the result is null, and the test fails here.
  return jsQR(new Uint8ClampedArray(Buffer.from(pixels, 'latin1')), width, height)!.data
}

/**
 * Earlier pages stay in the document beneath the top one, so a search has to be limited to the
 * top.
 */
const top = ({ page }: Phone) => page.locator('.page:not(.under)')
const field = (phone: Phone, title: string) => top(phone).getByRole('group', { name: title })

/** Turns the first wheel of the open time picker to a year, and confirms. */
async function pickYear(phone: Phone, year: number) {
  const picker = top(phone).locator('.van-picker:visible')
  await phone.tap(picker.getByText(String(year), { exact: true }))
  await phone.tap('确认')
  // The next picker is found by being visible, so this one must be gone before the function
  // returns.
  await picker.waitFor({ state: 'hidden' })
}

/** The first two letters of the file that a button downloads: "PK" for a spreadsheet. */
async function downloaded({ page, tap }: Phone, button: string) {
  const [download] = await Promise.all([page.waitForEvent('download'), tap(button)])
  // A spreadsheet of the xlsx kind is a ZIP archive, and those begin with "PK". An error page
  // saved as a file would not.
  return (await readText(await download.createReadStream())).slice(0, 2)
}

test('a form goes from its poster to a spreadsheet, and an activity from its creation to a late check-in', async () => {
  const [leader, guest] = await Promise.all([
    openPhone('?phone=leader#/pages/form/activity', { as: '13800002501' }),
    openPhone('?phone=guest#/pages/tabBar/index', { as: '13800002502' }),
  ])
  const thisYear = new Date().getFullYear()

  await leader.tap('茶会报名')
  await leader.tap('复制表单')
  await leader.page.getByPlaceholder('请输入活动标题').fill('秋日茶会')
  await leader.tap('立即复制')
  await leader.tap('知道了')
  await leader.tap('分享')
  await leader.tap('生成海报')
  const formCode = await readCode(leader.page.getByAltText('海报'))
  await leader.page.goBack()

  const scanner = guest.page.getByRole('button', { name: '扫一扫' })
  await guest.tap(scanner)
  await guest.tap('Allow')
  // Two permissions are asked for in turn. Waiting for the second one's name keeps the next tap
  // from hitting the first question again.
  await guest.see('READ_EXTERNAL_STORAGE')
  await guest.tap('Allow')
  async function scan(text: string) {
    await guest.page.getByPlaceholder("The code's text").fill(text)
    await guest.tap('This text')
  }
  await scan(formCode)
  // Sent empty on purpose, to see the required name reported before anything is filled in.
  await guest.tap('提交')
  await guest.see('姓名不能为空')
  await guest.page.getByPlaceholder('请输入姓名').fill('段明')
  await guest.page.getByPlaceholder('请输入手机号').fill('13800002502')
  await guest.tap('请选择日期')
  // Last year, but never later than 2029: 2026 gives 2025, and 2035 gives 2029.
  await pickYear(guest, Math.min(thisYear, 2030) - 1)
  // The order matters, as the cities depend on the province and the districts on the city. Beijing
  // is both a province and a city here.
  for (const [prompt, name] of Object.entries({ 省: '北京市', 市: '北京市', 区: '东城区' })) {
    await guest.tap(field(guest, '所在地区').getByRole('button', { name: prompt, exact: true }))
    await guest.tap(field(guest, '所在地区').getByRole('radio', { name }))
  }
  const photo = await makePhoto(guest.page, [400, 300])
  await guest.tap(guest.page.getByRole('button', { name: '添加图片' }))
  const [chooser] = await Promise.all([guest.page.waitForEvent('filechooser'), guest.tap('从相册选择')])
  await chooser.setFiles(photo)
  await guest.page.getByRole('button', { name: '查看图片' }).waitFor()
  await guest.tap('提交')
  await guest.tap(guest.page.getByRole('dialog').getByText('提交'))
  await guest.see('提交成功，感谢您的参与。')
  // Lists what the page has loaded so far. Filling in this form must not have fetched the code for
  // maps.
  const loaded = await guest.page.evaluate(() => performance.getEntriesByType('resource').map(({ name }) => name))
  expect(loaded.filter(name => /MapView|drawMap/.test(name))).toEqual([])
  await guest.tap('退出')

  await leader.tap('下载数据')
  expect(await downloaded(leader, '打开当前下载文件')).toBe('PK')
  await leader.page.waitForTimeout(1000) // a file is named after its second
  await leader.page.reload()
  await leader.tap('我创建的')
  await leader.tap('下载数据')
  // The button is named after the file, so its name is read from the list first.
  expect(await downloaded(leader, (await leader.page.locator('.line .truncate').textContent())!)).toBe('PK')
  await leader.page.goBack()
  await leader.tap('签到/退')
  await guest.tap(scanner)
  // The code is read at this moment from the leader's open page and goes straight to the guest's
  // scanner, which no longer asks for permissions.
  await scan(await readCode(leader.page.getByAltText('签到码')))
  await guest.see('签到成功！')
  await guest.tap('完成')
  expect(await downloaded(leader, '下载数据')).toBe('PK')

  await leader.page.evaluate(() => (location.hash = '#/pages/spread/index'))
  await leader.tap('我要创建')
  for (const [hint, text] of Object.entries({
    请输入姓名: '杨秀兰',
    输入电话号码: '13800002501',
    请输入活动名称: '秋日赶集',
  }))
    await leader.page.getByPlaceholder(hint).fill(text)
  await leader.tap('请选择开始时间')
  // Next year for the start and the year after for the end keep the two in order and the activity
  // in the future while the guest signs up.
  await pickYear(leader, thisYear + 1)
  await leader.tap('请选择结束时间')
  await pickYear(leader, thisYear + 2)
  await leader.tap('省-市-区')
  await leader.tap('天津市')
  // Tianjin is a province and also its own city, so the second tap goes to the button of that
  // name.
  await leader.tap(top(leader).getByRole('button', { name: /天津市/ }))
  await leader.tap('河东区')
  await leader.tap('确定')
  await leader.tap('街道、门牌号')
  await leader.tap('Allow')
  await leader.tap('大理古城')
  await leader.tap('请勾选')
  await leader.tap('提交')
  await leader.see('活动创建成功')
  await leader.page.goBack()
  await leader.tap('管理')
  await leader.page.waitForURL(/detailMy/)
  // The list gives no id, but the address of the activity's page does. The guest's link and the
  // panel both need it.
  const id = Number(/id=(\d+)/.exec(leader.page.url())![1])

  await guest.page.evaluate(id => (location.hash = `#/pages/spread/detailReport?id=${id}`), id)
  await guest.tap('立即报名')
  await guest.page.getByPlaceholder('姓名').fill('段明')
  // Leaving the name field is what gets the phone number filled in, with that of the guest's own
  // account.
  await guest.page.getByPlaceholder('姓名').blur()
  await expect.poll(() => guest.page.getByPlaceholder('联系电话').inputValue()).toBe('13800002502')
  await guest.tap('请勾选')
  await guest.tap('报名')
  await guest.tap('确定')
  await guest.page.waitForURL(/spread\/index\?type=2/)
  await guest.see('查看详情')
  await guest.page.goBack()
  // The activity was set to begin next year. Moving its start to 10 minutes ago makes checking in
  // possible and the guest late, which the leader's list must say at the end.
  await onPanel('Regional activities', id, 'Began 10 minutes ago')
  await guest.tap(scanner)
  await guest.tap('Check-in: 秋日赶集')
  await guest.tap('确认签到')
  await guest.page.locator('img[src$="s2.png"]').waitFor()
  await guest.page.goBack()
  await guest.page.waitForURL(/tabBar\/index/)
  await leader.tap('报名人员')
  await leader.see('签到：迟到')

  // The field that is missing lies many screens down, behind questions that have never been in sight.
  await guest.page.evaluate(() => (location.hash = '#/pages/form/form?id=36'))
  await guest.tap('提交')
  // The position counts from the top of the viewport, so a value below 700 means that the page has
  // scrolled the field into sight.
  await expect.poll(async () => (await field(guest, '姓名').boundingBox())!.y).toBeLessThan(700)
})

test('a pasted text is cleaned before its length counts, and the user learns when it is cut', async () => {
  const { page, see } = await openPhone('#/pages/template/address/add_address', { as: '13800000001' })
  async function paste(hint: string, text: string) {
    const field = page.getByPlaceholder(hint)
    await field.focus()
    // Puts the whole text in at once without key presses, as pasting does. It goes to the focused
    // field.
    await page.keyboard.insertText(text)
    return field.inputValue()
  }
  // The pasted text has 17 characters, the number only 11. Cutting before cleaning would lose its
  // last digits.
  expect(await paste('请填写收货人手机号', '+86 139 1234 5678')).toBe('13912345678')
  // The name has 8 characters with its dot, so the last two are dropped.
  expect(await paste('请填写收货人姓名', '阿依古丽·买买提')).toBe('阿依古丽·买')
  await see('最多6个字符，多出的没有填入')
})
