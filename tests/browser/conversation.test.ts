/*
 * Tests an open chat from both of its ends. Where only the rows matter, a bare chat client writes
 * for the friend; where sending and receiving matter, a second phone takes that part. The first
 * tests measure where rows stand as others arrive, the next send pictures, video, files and voice,
 * and the last two cut the connection or the uploads and check that nothing is lost, doubled or
 * out of order. Accounts and chats must match: users_1402 logs in as 13800001402.
 */
import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { connectChat } from '../support/chatClient.mjs'
import { makePhoto } from '../support/photos.mjs'
import { boxOf, hold, openPhone } from './phone.ts'
import { allow, sandboxAddress } from './sandbox.ts'

const chatWith = (id: number) => `#/pages/chat/chat/chat?username=users_${id}`
const list = (page: Page) => page.getByRole('log')
/**
 * The id sets messages apart from other rows, such as the one that loads more.
 */
const lastRow = (page: Page) => list(page).locator('[id^=m]').last()

/** From the bottom of the list to that of its last row; about 8 px while the newest row is in sight. */
async function gapBelow(page: Page) {
  // If the list ends at 780 and the row at 772, the gap is 8. A negative one means that the row
  // reaches below the visible part.
  const [outer, row] = [await list(page).boundingBox(), await lastRow(page).boundingBox()]
  return Math.round(outer!.y + outer!.height - row!.y - row!.height)
}

test('the newest row stays in sight; a reader further up is moved neither by new nor by older rows', async () => {
  const friend = await connectChat(await sandboxAddress(), '13800001402')
  // Each message is awaited before the next is written, so their numbers are also their order.
  for (let at = 1; at <= 60; at++) await friend.write('users_1401', `第${at}条`)
  const { page, see } = await openPhone(chatWith(1402), { as: '13800001401' })
  await see('第60条')
  await expect.poll(() => gapBelow(page)).toBe(8)
  await page.setViewportSize({ width: 390, height: 480 }) // as under a keyboard
  await friend.write('users_1401', '第61条')
  await see('第61条')
  await expect.poll(() => gapBelow(page)).toBe(8)

  // The chat opens with the newest 20 of the 60 messages, so the 41st is its oldest row. The 40th
  // shows up only after scrolling to the top.
  const oldest = list(page).getByText('第41条')
  const top = (await boxOf(list(page))).y
  await list(page).evaluate(element => element.scrollTo(0, 0))
  await see('第40条')
  // Under the load-more row, with the row's and the bubble's padding.
  await expect.poll(async () => (await oldest.boundingBox())!.y - top).toBeCloseTo(57, -1)
  const before = await boxOf(oldest)
  // The new row arrives out of sight, and only a growing list tells that it is there. Comparing
  // places earlier would prove nothing.
  const height = await list(page).evaluate(({ scrollHeight }) => scrollHeight)
  await friend.write('users_1401', '第62条')
  await expect.poll(() => list(page).evaluate(({ scrollHeight }) => scrollHeight)).toBeGreaterThan(height)
  expect(await boxOf(oldest)).toEqual(before)
  friend.close()
})

test('around a found message, what others write and a quote bring the last row into view', async () => {
  const friend = await connectChat(await sandboxAddress(), '13800001402')
  // Taken before the first message is written, and in seconds, so the chat opens around the 1st
  // message and not at the newest.
  const time = Math.floor(Date.now() / 1000)
  // From none to six repeats make rows of different heights, so places can't be worked out from a
  // single row height.
  for (let at = 1; at <= 60; at++) await friend.write('users_1401', `第${at}条${'，说来话长'.repeat(at % 7)}`)
  const found = `#/pages/chat/chat/chatSearch?username=users_1402&time=${time}`
  const { page, see, tap } = await openPhone(found, { as: '13800001401' })
  const first = list(page).getByText('第1条')
  await boxOf(first)
  await friend.write('users_1401', '第61条')
  await see('第61条')
  await expect.poll(() => gapBelow(page)).toBe(8)

  await list(page).evaluate(element => element.scrollTo(0, 0))
  await hold(first, () => see('引用'))
  await tap('引用')
  // 1 % 7 is 1, so the first message carries its addition once.
  await see('顾清和:第1条，说来话长')
  await expect.poll(() => gapBelow(page)).toBe(0)
  friend.close()
})

test('rows stand still while some of them are being selected', async () => {
  const friend = await connectChat(await sandboxAddress(), '13800001402')
  for (let at = 1; at <= 20; at++) await friend.write('users_1401', `第${at}条`)
  const { page, see, tap } = await openPhone(chatWith(1402), { as: '13800001401' })
  const row = list(page).getByText('第20条')
  await hold(row, () => see('多选'))
  await tap('多选')
  // Measured once selecting has begun, so a shift caused by that mode itself doesn't count.
  const before = await boxOf(row)
  await friend.write('users_1401', '第21条')
  await see('第21条')
  expect(await boxOf(row)).toEqual(before)
  friend.close()
})

test('two people exchange a picture, a video, a file and a voice, and one recalls by a long press', async () => {
  const one = await openPhone(chatWith(8), { as: '13800001402' })
  const two = await openPhone(chatWith(1402), { as: '13800000008' })
  const { page } = one
  // Granted ahead, so no question about permissions comes between a tap and the chooser or the
  // recording.
  await allow('READ_EXTERNAL_STORAGE', 'RECORD_AUDIO')

  async function attach(entries: string[], name: string, mimeType: string, bytes: number[] | Uint8Array) {
    // Not awaited yet: the listener must be in place before the taps that open the chooser.
    const chooser = page.waitForEvent('filechooser')
    await one.tap(page.getByLabel('更多功能'))
    for (const entry of entries) await one.tap(entry)
    await (await chooser).setFiles({ name, mimeType, buffer: Buffer.from(bytes) })
  }

  // The media are made in the page, which has a canvas and a recorder. They come back as plain
  // arrays of numbers, since a Blob can't leave the page as a result.
  const { picture, video } = await page.evaluate(async () => {
    const canvas = Object.assign(document.createElement('canvas'), { width: 1200, height: 600 })
    const paint = () => canvas.getContext('2d')!.fillRect(0, 0, 900, 400)
    const bytes = async (blob: Blob) => [...new Uint8Array(await blob.arrayBuffer())]
    paint()
    const picture = await bytes(await new Promise<Blob>(done => canvas.toBlob(blob => done(blob!))))
    const recorder = new MediaRecorder(canvas.captureStream(), { mimeType: 'video/webm' })
    const parts: Blob[] = []
    recorder.ondataavailable = ({ data }) => data.size && parts.push(data)
    recorder.start(100)
    // A canvas stream yields a frame only when the canvas is painted, so it is painted again on
    // each animation frame until four chunks with data have come.
    while (parts.length < 4) await new Promise(requestAnimationFrame).then(paint)
    recorder.stop()
    return { picture, video: await bytes(new Blob(parts)) }
  })
  const drawnWidth = (name: string) =>
    two.page
      .getByRole('img', { name, exact: true })
      .locator('img')
      .evaluate((image: HTMLImageElement) => image.naturalWidth)

  await attach(['照片'], 'wide.png', 'image/png', picture)
  // The picture was 1200 px wide, so 480 shows that the bubble loaded a smaller version.
  await expect.poll(() => drawnWidth('图片')).toBe(480)
  await attach(['小视频', '从相册选择'], 'clip.webm', 'video/webm', video)
  await expect.poll(() => drawnWidth('视频')).toBe(480)

  await attach(['文件'], '须知.html', 'text/html', new TextEncoder().encode('<script>alert(1)</script>'))
  // The file holds a script. It has to arrive as a download when tapped, and the wait for that
  // starts before the tap.
  const download = two.page.waitForEvent('download')
  await two.tap('须知.html')
  expect((await download).suggestedFilename()).toMatch(/\.html$|^download$/) // the latter without a UTF-8 locale

  await one.tap(page.getByLabel('语音'))
  // The callback first waits for the recording hint and then 3 seconds more, which gives the voice
  // some length.
  await hold(page.getByText('按住 说话'), () => one.see('手指上滑 取消发送').then(() => page.waitForTimeout(3000)))
  const voice = lastRow(two.page).getByRole('button', { name: /00:\d\d/ })
  // An observer in the page notes each change of the pressed state, since polling could miss a
  // short playback. The handle refers to the live array, so reading it again shows later entries.
  const playing = await voice.evaluateHandle(button => {
    const states: unknown[] = []
    new MutationObserver(() => states.push(button.ariaPressed)).observe(button, { attributeFilter: ['aria-pressed'] })
    return states
  })
  await two.tap(voice)
  // Exactly one start and one end; a stutter or a second start would add entries.
  await expect.poll(() => playing.jsonValue()).toEqual(['true', 'false'])
  expect(await two.page.getByText('语音播放失败').count()).toBe(0)

  await hold(page.getByText('须知.html'), () => one.see('撤回'))
  await one.tap('撤回')
  await two.see('顾清和撤回了一条消息')
})

test('a long screenshot is sharp in its bubble; one that can’t be opened stays out, and one that has gone shows no broken icon', async () => {
  const { page, tap, see } = await openPhone(chatWith(8), { as: '13800001402' })
  await allow('READ_EXTERNAL_STORAGE')
  const bytes = await page.evaluate(async () => {
    const canvas = Object.assign(document.createElement('canvas'), { width: 600, height: 6000 })
    const blob = await new Promise<Blob>(done => canvas.toBlob(made => done(made!)))
    return [...new Uint8Array(await blob.arrayBuffer())]
  })
  const chooser = page.waitForEvent('filechooser')
  await tap(page.getByLabel('更多功能'))
  await tap('照片')
  // Two files are chosen at once. The first has a picture's name but no picture in it, so it alone
  // must be refused and counted.
  await (
    await chooser
  ).setFiles([
    { name: 'IMG_0001.HEIC', mimeType: 'image/heic', buffer: Buffer.from('ftypheic') },
    { name: 'long.png', mimeType: 'image/png', buffer: Buffer.from(bytes) },
  ])
  await see('1张图片无法打开，未添加')
  const drawn = page.getByRole('img', { name: '图片', exact: true }).locator('img')
  // The whole picture of 600 by 6000 would be only 72 px wide at this height. At 360 by 720 the
  // bubble shows a part of it, wide enough to read.
  await expect
    .poll(() => drawn.evaluate((image: HTMLImageElement) => [image.naturalWidth, image.naturalHeight]))
    .toEqual([360, 720])
  await expect.poll(() => drawn.getAttribute('src')).toMatch(/^http/) // the sent one takes the place of the phone's own
  const content = () => drawn.evaluate(image => getComputedStyle(image).content)
  expect(await content()).not.toContain('url')
  // An address that leads nowhere makes the load fail. The computed `content` must then name a
  // picture to show in its place.
  await drawn.evaluate((image: HTMLImageElement) => (image.src = 'blob:gone'))
  await expect.poll(content).toContain('url')
})

test('what is written while the line is cut arrives once, in its order', async () => {
  // Opened away from the chat, because a WebSocket route applies only to sockets made after it is
  // set.
  const { page, see, tap } = await openPhone('#/pages/tabBar/user', { as: '13800001401' })
  // The switch for the connection: `isCut` turns new sockets away, while `close` drops the one
  // that was connected last. Cutting the line takes both, in that order, or the app could
  // reconnect in between.
  const line = { isCut: false, close() {} }
  await page.routeWebSocket(/\/im$/, socket => {
    if (line.isCut) return socket.close()
    socket.connectToServer()
    line.close = () => socket.close()
  })
  // A change of the hash alone would keep the document and its socket. The added query forces a
  // real load, which goes through the route.
  await page.goto(`${await sandboxAddress()}/?reload${chatWith(5)}`)
  const other = await openPhone(chatWith(1401), { as: '13800000005' })
  await see('暂无更多记录')
  line.isCut = true
  line.close()
  for (const text of ['第一句', '第二句']) {
    await page.getByLabel('消息').fill(text)
    await tap('发送')
    await see(text)
  }
  line.isCut = false
  // The browser's own network never went down, so the page has to be told by hand that it is back.
  await page.evaluate(() => dispatchEvent(new Event('online')))
  await other.see('第二句')
  // The exact list rules out a message sent twice as well as a swapped pair.
  expect(await list(other.page).locator('[id^=m]').allInnerTexts()).toEqual(['第一句', '第二句'])
})

test('pictures that found no network are there again after a restart, in their order, and go out from there', async () => {
  const { page, see, tap } = await openPhone(chatWith(8), { as: '13800001402' })
  const other = await openPhone(chatWith(1402), { as: '13800000008' })
  await allow('READ_EXTERNAL_STORAGE')
  const uploads = /\/files\/im\//
  await page.route(uploads, route => route.abort())
  // Each picture has a width of its own, so the widths read later tell which picture stands where.
  const widths = [101, 102, 103, 104, 105, 106]
  const photos = await Promise.all(widths.map(width => makePhoto(page, [width, 80])))
  const chooser = page.waitForEvent('filechooser')
  await tap(page.getByLabel('更多功能'))
  await tap('照片')
  await (await chooser).setFiles(photos)
  await see('发送失败')
  // All six must be marked as unsent before the reload, or some could still be on their way.
  await expect.poll(() => page.getByLabel('未发送').count()).toBe(widths.length)
  // Lifted only after the failures. The pictures seen after the reload never reached the server,
  // so they come from the phone's own storage.
  await page.unroute(uploads)
  await page.reload()
  const drawn = () =>
    list(page)
      .getByRole('img', { name: '图片', exact: true })
      .locator('img')
      .evaluateAll(all => all.map(image => (image as HTMLImageElement).naturalWidth))
  await expect.poll(drawn).toEqual(widths)
  await tap(page.getByLabel('未发送').first())
  await tap('重新发送')
  const arrived = other.page.getByRole('img', { name: '图片', exact: true }).locator('img')
  // Only the first one was sent again, so the locator finds a single picture on the other phone.
  await expect.poll(() => arrived.evaluate((image: HTMLImageElement) => image.naturalWidth)).toBeGreaterThan(0)
})
