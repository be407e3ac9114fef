/** Connects a stream to a video element and returns what disconnects it. `onEnd` is for any error and for a live stream's end. */
type Attach = (video: HTMLVideoElement, url: string, onEnd: () => void) => () => void

const bare: Attach = (video, url) => {
  video.src = url
  return () => {
    video.removeAttribute('src')
    video.load()
  }
}

const lowLatency = {
  enableStashBuffer: false,
  lazyLoad: false,
  autoCleanupSourceBuffer: true,
  liveBufferLatencyChasing: true,
  liveBufferLatencyMaxLatency: 1.3,
  liveBufferLatencyMinRemain: 0.4,
}

async function flv(isLive: boolean): Promise<Attach> {
  const { default: mpegts } = await import('mpegts.js')
  mpegts.LoggingControl.enableAll = false
  return (video, url, onEnd) => {
    const player = mpegts.createPlayer({ type: 'flv', isLive, url }, isLive ? lowLatency : { accurateSeek: true })
    player.on(mpegts.Events.ERROR, onEnd)
    if (isLive) player.on(mpegts.Events.LOADING_COMPLETE, onEnd)
    player.attachMediaElement(video)
    player.load()
    return () => player.destroy()
  }
}

async function hls(): Promise<Attach> {
  const { default: Hls } = await import('hls.js/light')
  return (video, url, onEnd) => {
    const player = new Hls({ backBufferLength: 30 })
    player.on(Hls.Events.ERROR, (_, { fatal }) => fatal && onEnd())
    player.loadSource(url)
    player.attachMedia(video)
    return () => player.destroy()
  }
}

/** The address that this phone can play and the way to play it. Undefined unless it is on the web or a file of the phone's. */
export async function chooseSource(src: string, { fallback = '', isLive = true } = {}) {
  const hasMediaSource = 'MediaSource' in window || 'ManagedMediaSource' in window // iPhones have the second, from 17.1
  const url = hasMediaSource ? src : fallback || src
  if (!/^(https?:\/\/|blob:)/i.test(url)) return undefined
  const ending = hasMediaSource && /\.(flv|m3u8)([?#]|$)/i.exec(url)?.[1]?.toLowerCase()
  return { url, attach: ending === 'flv' ? await flv(isLive) : ending === 'm3u8' ? await hls() : bare }
}
