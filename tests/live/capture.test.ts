/*
 * Takes a camera through loss, failed retake, successful retake and closing, with plain objects in
 * place of real media tracks. Each case changes the latest track as a browser would.
 */
import { expect, test } from 'vitest'
import { createCapture } from '@/kit/live/capture'

const makeStream = () => {
  const track = { readyState: 'live', muted: false, stop: () => (track.readyState = 'ended') }
  return { track, stream: { getTracks: () => [track] } as unknown as MediaStream }
}

test.each([{ muted: true }, { readyState: 'ended' }])(
  'a camera that another app has taken (%j) is opened again, unless it was closed meanwhile',
  async change => {
    // Decides whether the opener yields a new stream or undefined, as when another app holds the
    // camera.
    let isFree = true
    let latest = makeStream()
    const camera = createCapture(() => {})
    await camera.open(async () => (isFree ? (latest = makeStream()).stream : undefined))
    expect(camera.isTaken()).toBe(false)

    Object.assign(latest.track, change)
    isFree = false
    await camera.retake()
    expect(camera.isTaken()).toBe(true)
    isFree = true
    await camera.retake()
    expect([camera.isTaken(), camera.isOpen()]).toEqual([false, true])

    Object.assign(latest.track, change)
    // Not awaited, so that close comes while the retake is under way. The stream it then gets must
    // be stopped, or the camera would stay on.
    const retaking = camera.retake()
    camera.close()
    await retaking
    expect([camera.isTaken(), camera.isOpen(), latest.track.readyState]).toEqual([false, false, 'ended'])
  },
)
