type Ask = () => Promise<MediaStream | undefined>

/** A camera, microphone or screen. A stream that is granted after `close` is stopped at once. */
export function createCapture(onChange: (stream?: MediaStream) => void) {
  let current: MediaStream | undefined
  /** How the open device was asked for. */
  let opened: Ask | undefined
  let turn = 0
  const stopTracks = (stream?: MediaStream) => stream?.getTracks().forEach(track => track.stop())

  function release() {
    turn++
    stopTracks(current)
    current = undefined
    onChange()
  }
  /** Releases the old stream first: a phone runs one camera at a time. */
  async function take(ask: Ask) {
    release()
    const mine = turn
    const stream = await ask().catch(() => undefined)
    if (mine !== turn) return void stopTracks(stream)
    current = stream
    onChange(stream)
    return stream
  }

  function close() {
    opened = undefined
    release()
  }
  async function open(ask: Ask) {
    close()
    const stream = await take(ask)
    if (stream) opened = ask
    return stream
  }

  /** Another app has taken the device. Most phones never give it back by themselves. */
  const isTaken = () =>
    !!opened && !current?.getTracks().every(({ readyState, muted }) => readyState === 'live' && !muted)
  const retake = async () => opened && take(opened)

  return { open, close, isOpen: () => !!current, isTaken, retake }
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
