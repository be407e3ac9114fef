import { chooseSource } from './sources'

/**
 * Loads an MP4, HLS or FLV recording into a video element, without starting it. From `onAttached` on, it can be started.
 * Returns what unloads it.
 */
export function loadRecording(video: HTMLVideoElement, src: string, onError: () => void, onAttached?: () => void) {
  const stopped = new AbortController()
  let detach: (() => void) | undefined

  async function connect() {
    const source = await chooseSource(src, { isLive: false }).catch(() => undefined)
    if (stopped.signal.aborted) return
    if (!source) return onError()
    detach = source.attach(video, source.url, onError)
    onAttached?.()
  }

  video.addEventListener('error', onError, { signal: stopped.signal })
  void connect()
  return () => {
    stopped.abort()
    detach?.()
  }
}
