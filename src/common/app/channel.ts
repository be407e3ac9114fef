import { request } from '@/config/request'
import { session } from '@/config/session'
import { listen } from '@/kit/events'

/** Tells the host that this phone is here, and whose it is. What the host sends over it is not acted on. */
let socket: WebSocket | undefined
const send = (frame: object) => {
  if (socket?.readyState === 1) socket.send(JSON.stringify(frame))
}

/** Right after each login. */
export function wsLogin() {
  if (session.token) send({ action: 'login', token: session.token })
}

export async function openChannel() {
  const { code, data } = await request('index/config', {}, { isReturn: 1 })
  if (code !== 200 || !data?.ws_content) return
  connect(data.ws_content)
  // The old connection still speaks for the user who left.
  listen('loggedOut', () => socket?.close())
}

function connect(url: string, failures = 0) {
  const mine = (socket = new WebSocket(url))
  let ping: ReturnType<typeof setInterval> | undefined
  let openedAt = Infinity
  mine.onopen = () => {
    openedAt = Date.now()
    ping = setInterval(() => send({ action: 'ping' }), 10_000)
    wsLogin()
  }
  mine.onclose = () => {
    clearInterval(ping)
    // At once, then after 1, 2, 4 … 30 s; a connection that held for 30 s starts the count anew.
    const failed = Date.now() - openedAt >= 30_000 ? 0 : failures
    setTimeout(connect, failed && Math.min(30, 2 ** (failed - 1)) * 1000, url, failed + 1)
  }
}
