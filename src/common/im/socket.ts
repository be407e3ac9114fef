import { settings } from '@/config/settings'
import type { Frame } from './contract'

export type Socket = ReturnType<typeof openSocket>

/** One websocket. It pings periodically, since a dead connection looks like an idle one. */
export function openSocket(on: { open(): void; frame(frame: Frame): void; close(): void }) {
  const socket = new WebSocket(settings.im.url)
  let frameCount = 0
  const own = {
    send: (text: string) => socket.send(text),
    /** Pings, and closes the socket if nothing arrives within `ms`. */
    probe(ms: number) {
      const countBefore = frameCount
      socket.send(JSON.stringify({ id: '', call: 'ping' }))
      setTimeout(() => frameCount > countBefore || own.close(), ms)
    },
    close() {
      clearInterval(heartbeat)
      if (!socket.onclose) return
      socket.onopen = socket.onclose = socket.onmessage = null
      socket.close()
      on.close()
    },
  }
  const heartbeat = setInterval(() => socket.readyState === 1 && own.probe(10_000), 25_000)
  socket.onopen = on.open
  socket.onclose = own.close
  socket.onmessage = ({ data }) => {
    frameCount++
    on.frame(JSON.parse(data))
  }
  return own
}
