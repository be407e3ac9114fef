import { expect, onTestFinished, test, vi } from 'vitest'
import { shown } from '@/kit/dialogs'
import { choose } from '@/kit/shell/choose'

/** The file input hands over a video of this length. */
function offerVideo(duration: number) {
  const create = document.createElement.bind(document)
  const spy = vi.spyOn(document, 'createElement').mockImplementation((tag: string) => {
    const element = create(tag)
    Object.defineProperties(element, { duration: { value: duration }, files: { value: [new File([], 'a.mp4')] } })
    queueMicrotask(() => element.dispatchEvent(new Event(tag === 'video' ? 'loadedmetadata' : 'change')))
    return element
  })
  onTestFinished(() => spy.mockRestore())
}

test.each([
  ['camera', 3, '视频不能短于5秒'],
  ['camera', 5, ''],
  ['camera', 905, '视频不能超过900秒'],
  ['album', 3, ''],
] as const)('a video from the %s of %i s gets the refusal "%s"', async (source, seconds, refusal) => {
  shown.toast.text = ''
  offerVideo(seconds)
  const files = await choose({ accept: 'video/*', source, minSeconds: 5, maxSeconds: 900 })
  expect([shown.toast.text, files.length]).toEqual([refusal, refusal ? 0 : 1])
})
