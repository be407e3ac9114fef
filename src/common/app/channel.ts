import { request } from '@/config/request'
import { session } from '@/config/session'
import { listen } from '@/kit/events'

declare module '@/config/request' {
  interface Api {
    'index/config': { reply: HostConfig }
  }
}
/** What the host tells at the start. */
export interface HostConfig {
  /** Where the channel's other end is. */
  ws_content: string
  /** "gray": the home tab is shown in grey. */
  theme: string
  /** Greets on the home tab after the start. */
  start_ad_image: string | null
}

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
