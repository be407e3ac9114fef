import { request } from '@/config/request'
import { session } from '@/config/session'
import { listen } from '@/kit/events'
import { reconnectDelay } from './timers'

/** Tells the host that this phone is online, and who is logged in. Incoming frames are ignored. */
let socket: WebSocket | undefined
const send = (frame: object) => {
  if (socket?.readyState === 1) socket.send(JSON.stringify(frame))
}

/** Call after each login. */
export function wsLogin() {
  if (session.token) send({ action: 'login', token: session.token })
}

export async function openChannel() {
  const { code, data } = await request('index/config', {}, { isReturn: 1 })
  if (code !== 200 || !data?.ws_content) return
  connect(data.ws_content)
  // The old connection is still logged in as the previous user.
  listen('loggedOut', () => socket?.close())
}

function connect(url: string, failures = 0) {
  const current = (socket = new WebSocket(url))
  let ping: ReturnType<typeof setInterval> | undefined
  let openedAt = Infinity
  current.onopen = () => {
    openedAt = performance.now()
    ping = setInterval(() => send({ action: 'ping' }), 10_000)
    wsLogin()
  }
  current.onclose = () => {
    clearInterval(ping)
    // A connection that lasted 30 s wasn't a failure.
    const failed = performance.now() - openedAt >= 30_000 ? 0 : failures
    setTimeout(connect, reconnectDelay(failed), url, failed + 1)
  }
}
