import { writeTag, type Tag } from './flv'
import { lostAfterMs, retryAfterMs, stalledAfterMs } from './timeouts'

export type Uplink = ReturnType<typeof openUplink>

/** About two seconds of the stream. Beyond that, frames are dropped rather than sent late. */
const maxBacklog = 300_000

interface UplinkListeners {
  onLost(): void
  /** The stream flows again, after a gap in which its players have given up. */
  onResumed?(): void
}

/**
 * The connection to the relay, which passes FLV tags on as RTMP. The first message names the push address, and the
 * relay answers "ready" or closes; each further message is one tag.
 */
export function openUplink(relay: string, url: string, { onLost, onResumed }: UplinkListeners) {
  const configs = new Map<Tag['track'], Tag>()
  let socket: WebSocket
  let isReady = false
  let wasReady = false
  let needsKeyFrame = true
  let msWithoutData = 0
  let sentAt = Infinity
  let retry: ReturnType<typeof setTimeout> | undefined
  let settle: (accepted: boolean) => void
  const accepted = new Promise<boolean>(done => (settle = done))

  function connect() {
    socket = new WebSocket(relay)
    socket.onopen = () => socket.send(JSON.stringify({ url }))
    socket.onmessage = ({ data }) => {
      if (JSON.parse(data) !== 'ready') return
      isReady = wasReady = needsKeyFrame = true
      for (const config of configs.values()) socket.send(writeTag(config))
      settle(true)
    }
    socket.onclose = () => {
      isReady = false
      if (wasReady) retry = setTimeout(connect, retryAfterMs)
      else close()
    }
  }

  const isFlowing = () => isReady && socket.bufferedAmount < maxBacklog
  const watchdog = setInterval(() => {
    msWithoutData = isFlowing() ? 0 : msWithoutData + 1000
    if (msWithoutData >= lostAfterMs) {
      close()
      if (wasReady) onLost()
    } else if (wasReady && msWithoutData && msWithoutData % stalledAfterMs === 0) {
      // A phone that has left its Wi-Fi may keep the old connection open, although nothing gets through any more.
      disconnect()
      connect()
    }
  }, 1000)

  function send(tag: Tag) {
    if (tag.kind === 'config') {
      configs.set(tag.track, tag)
      if (isReady) socket.send(writeTag(tag))
      return
    }
    // After a gap, nothing can be decoded before the next key frame.
    if (!isFlowing()) needsKeyFrame = true
    else if (tag.track === 'video' && tag.kind === 'key') needsKeyFrame = false
    if (needsKeyFrame) return
    socket.send(writeTag(tag))
    // A phone that has put the app to sleep runs no watchdog either.
    const gap = performance.now() - sentAt
    sentAt = performance.now()
    if (gap > lostAfterMs) onResumed?.()
  }

  function disconnect() {
    clearTimeout(retry)
    isReady = false
    socket.onclose = socket.onmessage = socket.onopen = null
    socket.close()
  }
  function close() {
    clearInterval(watchdog)
    disconnect()
    settle(false)
  }

  /** For a new encoder: its times begin anew, which takes a new connection. */
  function restart() {
    configs.clear()
    disconnect()
    connect()
  }

  connect()
  return { accepted, send, restart, close }
}
