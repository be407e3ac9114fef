/** A camera, microphone or screen. A stream that is granted after `close` is stopped at once. */
export function createCapture(onChange: (stream?: MediaStream) => void) {
  let current: MediaStream | undefined
  let turn = 0
  const stopTracks = (stream?: MediaStream) => stream?.getTracks().forEach(track => track.stop())

  function close() {
    turn++
    stopTracks(current)
    current = undefined
    onChange()
  }

  /** Closes the old stream first: a phone runs one camera at a time. */
  async function open(ask: () => Promise<MediaStream | undefined>) {
    close()
    const mine = turn
    const stream = await ask().catch(() => undefined)
    if (mine !== turn) return void stopTracks(stream)
    current = stream
    onChange(stream)
    return stream
  }

  return { open, close, isOpen: () => !!current }
}

/** An element outside the document, from which a stream's frames are drawn. */
export function createFrameSource() {
  const video = Object.assign(document.createElement('video'), { muted: true, playsInline: true })
  function show(stream?: MediaStream) {
    video.srcObject = stream ?? null
    // It rejects when the next stream replaces this one.
    if (stream) video.play().catch(() => {})
  }
  return { video, show }
}

/** A timer that keeps its pace in a hidden tab, where animation frames stop and the page's own timers slow down. */
export function startFrameTimer(onFrame: () => void, perSecond: number) {
  const script = URL.createObjectURL(new Blob([`setInterval(() => postMessage(0), ${1000 / perSecond})`]))
  const worker = new Worker(script)
  let lastAt = 0
  worker.onmessage = () => {
    // Ticks that queued up behind a busy page would only repeat one frame.
    if (performance.now() - lastAt < 500 / perSecond) return
    onFrame()
    lastAt = performance.now()
  }
  return () => {
    worker.terminate()
    URL.revokeObjectURL(script)
  }
}
