import { expect, test } from 'vitest'
import { openPhone } from './phone.ts'

type Phone = Awaited<ReturnType<typeof openPhone>>

const runningVideo = ({ page }: Phone) => page.locator('video.z-1')

/** Pauses, taps the bar at this part of its length, and returns that part of the running segment which was reached. */
async function seekTo(phone: Phone, part: number) {
  await phone.tap(phone.page.getByRole('button', { name: '暂停', exact: true }).last())
  const bar = (await phone.page.locator('.van-slider').boundingBox())!
  await phone.page.touchscreen.tap(bar.x + bar.width * part, bar.y + bar.height / 2)
  return () =>
    runningVideo(phone).evaluate((video: HTMLVideoElement) =>
      video.seeking || video.readyState < 2 ? -1 : video.currentTime / video.duration,
    )
}

test.each([
  ['MP4', 101, 0.9, '第3段，共3段'],
  ['HLS', 105, 0.7, '民谣阿七'],
])('a replay as %s plays and seeks', async (_, id, part, text) => {
  const phone = await openPhone(`#/pages/Live/playVideo?id=${id}`, { as: '13800000001' })
  await expect
    .poll(() => runningVideo(phone).evaluate((video: HTMLVideoElement) => video.currentTime))
    .toBeGreaterThan(0)
  await expect.poll(await seekTo(phone, part)).toBeCloseTo(0.7, 1)
  await phone.see(text)
})
