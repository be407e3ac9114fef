import type { Page } from 'playwright-core'
import { expect } from 'vitest'
import { boxOf, type openPhone } from './phone.ts'

declare global {
  interface HTMLVideoElement {
    webkitAudioDecodedByteCount: number
  }
}
export type Phone = Awaited<ReturnType<typeof openPhone>>

/** The checksum of each playing video's pixels, and how much sound it has decoded. */
const sampleVideos = (page: Page) =>
  page.locator('video').evaluateAll((videos: HTMLVideoElement[]) =>
    videos
      .filter(video => video.readyState >= 2 && video.clientWidth)
      .map(video => {
        const context = new OffscreenCanvas(54, 96).getContext('2d')!
        context.drawImage(video, 0, 0, 54, 96)
        const pixels = context.getImageData(0, 0, 54, 96).data.reduce((sum, byte) => (sum * 31 + byte) | 0, 0)
        return { pixels, sound: video.webkitAudioDecodedByteCount }
      }),
  )

/** Waits until exactly `count` videos play, each with sound and, if `moving`, with a picture that keeps changing. */
export async function expectVideos({ page }: Phone, count: number, { moving = true } = {}) {
  const pictures = Array.from({ length: count }, () => new Set<number>())
  async function arePlaying() {
    const videos = await sampleVideos(page)
    return (
      videos.length === count &&
      videos
        .map(({ pixels, sound }, at) => pictures[at]!.add(pixels).size >= (moving ? 3 : 1) && sound > 0)
        .every(Boolean)
    )
  }
  await expect.poll(arePlaying, { interval: 200 }).toBe(true)
}

export async function taps({ tap }: Phone, ...texts: string[]) {
  for (const text of texts) await tap(text)
}
/** By its accessible name, which may go on with a figure: "点赞 12". */
export const press = ({ tap, page }: Phone, name: string) =>
  tap(page.getByRole('button', { name: new RegExp(`^${name}( [\\d.]+万?)?$`) }).last())
export async function enterPassword({ see, page }: Phone) {
  await see('请输入支付密码')
  await page.keyboard.type('111111')
}
export async function pickFile(phone: Phone, text: string, file: { name: string; mimeType: string; buffer: Buffer }) {
  const chooser = phone.page.waitForEvent('filechooser')
  await phone.tap(text)
  await (await chooser).setFiles(file)
}

const runningVideo = (page: Page) => page.locator('video.z-1')

/**
 * Lets `open` start a replay, and pauses it once it has played beyond `seconds`. The page presses the button itself,
 * since a short replay could end before a tap arrives.
 */
export async function playReplay({ page }: Phone, seconds: number, open: () => Promise<unknown>) {
  await page.evaluate(seconds => {
    function pause({ target }: Event) {
      if ((target as HTMLVideoElement).currentTime > seconds)
        document.querySelector<HTMLElement>('[aria-label="暂停"]')?.click()
    }
    addEventListener('timeupdate', pause, true)
  }, seconds)
  await open()
  await page.getByRole('button', { name: '播放', exact: true }).waitFor()
  const played = await runningVideo(page).evaluate((video: HTMLVideoElement) => video.currentTime)
  expect(played).toBeGreaterThan(seconds)
}

/** Taps the bar at this part of its length, and returns that part of the running segment which was reached. */
export async function seekTo(phone: Phone, part: number) {
  const bar = await boxOf(phone.page.locator('.van-slider'))
  await phone.page.touchscreen.tap(bar.x + bar.width * part, bar.y + bar.height / 2)
  return () =>
    runningVideo(phone.page).evaluate((video: HTMLVideoElement) =>
      video.seeking || video.readyState < 2 ? -1 : video.currentTime / video.duration,
    )
}
