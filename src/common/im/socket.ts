import { settings } from '@/config/settings'
import type { Frame } from './contract'

export type Socket = ReturnType<typeof openSocket>

/** One connection. A dead one looks like a silent one, so it is made to speak now and then. */
export function openSocket(on: { open(): void; frame(frame: Frame): void; close(): void }) {
  const socket = new WebSocket(settings.im.url)
  let isHeard = false
  const own = {
    send: (text: string) => socket.send(text),
    /** It is closed when nothing is heard for so long. */
    probe(ms: number) {
      isHeard = false
      socket.send(JSON.stringify({ id: '', call: 'ping' }))
      setTimeout(() => isHeard || own.close(), ms)
    },
    close() {
      clearInterval(beat)
      if (!socket.onclose) return
      socket.onopen = socket.onclose = socket.onmessage = null
      socket.close()
      on.close()
    },
  }
  const beat = setInterval(() => socket.readyState === 1 && own.probe(10_000), 25_000)
  socket.onopen = on.open
  socket.onclose = own.close
  socket.onmessage = ({ data }) => {
    isHeard = true
    on.frame(JSON.parse(data))
  }
  return own
}
