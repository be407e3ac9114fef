import { chooseSource } from './sources'
import { lostAfterMs, retryAfterMs, stalledAfterMs } from './timeouts'

export interface PlayOptions {
  src: string
  /** The HLS address, for a phone without Media Source. Asked at each try, since it may become known later. */
  fallback?: () => string | undefined
  /** Starts the element; called whenever it should play and doesn't. */
  resume(): void
  /** The player has stopped by then. */
  onLost(): void
}

/** Plays a stream, and asks for it again when it hasn't begun, ends or stalls. Returns what stops it. */
export function playStream(video: HTMLVideoElement, { src, fallback, resume, onLost }: PlayOptions) {
  const stopped = new AbortController()
  let detach: (() => void) | undefined
  let retry: ReturnType<typeof setTimeout> | undefined
  // Counted in ticks, not by the clock: while a phone suspends the app, the stream isn't at fault.
  let msWithoutData = 0
  let lastProgress = 0

  async function connect() {
    // A library that failed to load is tried again at the next stall.
    const source = await chooseSource(src, { fallback: fallback?.() }).catch(() => undefined)
    if (!source || stopped.signal.aborted) return
    disconnect()
    detach = source.attach(video, source.url, reconnect)
    resume()
  }
  function disconnect() {
    detach?.()
    detach = undefined
  }
  function reconnect() {
    clearTimeout(retry)
    retry = setTimeout(connect, retryAfterMs)
  }

  function check() {
    // The buffer counts too: a browser may pause a video that isn't seen.
    const { buffered, currentTime } = video
    const progress = buffered.length ? currentTime + buffered.end(buffered.length - 1) : 0
    msWithoutData = progress && progress !== lastProgress ? 0 : msWithoutData + 1000
    lastProgress = progress
    if (msWithoutData >= lostAfterMs) {
      stop()
      onLost()
    } else if (msWithoutData && msWithoutData % stalledAfterMs === 0) reconnect()
    else if (detach && video.paused && !video.ended) resume()
  }

  /** Until `pictureEnd` the video stands still: without its stream it would show the poster again. */
  function stop(pictureEnd?: Promise<void>) {
    stopped.abort()
    clearInterval(watchdog)
    clearTimeout(retry)
    if (!pictureEnd) return disconnect()
    video.pause()
    void pictureEnd.then(disconnect)
  }

  const watchdog = setInterval(check, 1000)
  for (const event of ['error', 'ended']) video.addEventListener(event, reconnect, { signal: stopped.signal })
  /** The time without a network says nothing about the stream. */
  function onNetwork() {
    if (!msWithoutData) return
    msWithoutData = 0
    reconnect()
  }
  addEventListener('online', onNetwork, { signal: stopped.signal })
  void connect()
  return stop
}
