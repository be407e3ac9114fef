/*
 * Follows a film across two phones: one picks, cuts and publishes it, the other must then show it
 * first and swipe between films. `running` reads from the page which videos play, and `expectOnly`
 * polls that until a single one is left, with sound and at the top of the screen.
 */
import { expect, test } from 'vitest'
import { expectVideos, pickFile, press, taps, type Phone } from './liveSteps.ts'
import { centreOf, drag, openPhone } from './phone.ts'
import { allow, fetchFile } from './sandbox.ts'

/** The videos that run, on any page. */
const running = ({ page }: Phone) =>
  page.locator('article video').evaluateAll((videos: HTMLVideoElement[]) =>
    videos
      .filter(video => !video.paused)
      .map(video => ({
        title: video.closest('article')!.querySelector('h2 + p')!.textContent,
        seconds: video.duration,
        sounds: !video.muted && video.currentTime > 0 && video.webkitAudioDecodedByteCount > 0,
        top: Math.round(video.getBoundingClientRect().top),
      })),
  )
const expectOnly = (phone: Phone, title: string) =>
  expect.poll(() => running(phone)).toMatchObject([{ title, sounds: true, top: 0 }])

test('a film that one phone cuts and publishes is first on the other, where swipes play one film at a time', async () => {
  await allow('READ_EXTERNAL_STORAGE')
  const viewer = await openPhone('', { as: '13800000001' })
  await viewer.tap('视播')
  await viewer.see('@果园阿亮')

  const creator = await openPhone('#/pages/video/publish', { as: '13800000004' })
  const film = await fetchFile('film/teapot_tall_6.mp4')
  await press(creator, '选择视频')
  await pickFile(creator, '相册选择', {
    name: 'tea.mp4',
    mimeType: 'video/mp4',
    buffer: film,
  })
  await expectVideos(creator, 1)
  const [x, y] = await centreOf(creator.page.getByLabel('开始'))
  // Moving the start handle to x = 195 leaves 3.0 s of the film.
  await drag(creator.page, [x, y], [195, y])
  await creator.see('已选取 3.0 秒')
  await creator.tap('完成')
  await creator.page.getByAltText('视频封面').waitFor()
  await creator.page.getByRole('textbox').fill('剪过的一泡茶')
  await taps(creator, '发布', '推荐')

  await drag(viewer.page, [150, 200], [150, 400])
  await expectOnly(viewer, '剪过的一泡茶')
  // With a precision of 0, any length less than half a second away from 3 passes.
  expect((await running(viewer))[0]!.seconds).toBeCloseTo(3, 0)

  await drag(viewer.page, [150, 450], [150, 200])
  await expectOnly(viewer, '霜降后的红富士，掰开就是冰糖心')
  await drag(viewer.page, [150, 200], [150, 450])
  await expectOnly(viewer, '剪过的一泡茶')
})
