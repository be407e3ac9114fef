import * as chat from '../services/chat/service'
import { addLogEntry } from './log'
import { phoneEndpoint } from '../services/phone'

/** A websocket's other end: the browser's, or a test's. */
export interface Connection {
  /** The path that was called, as "/im". */
  path: string
  send(frame: unknown): void
}

/** What answers on each path. Lines outlive an edit, so nothing of this file is kept in them. */
const endpoints: Record<string, { receive(line: Connection, frame: any): unknown; closed?(line: Connection): void }> = {
  '/im': chat,
  '/channel': {
    receive: (_, frame) =>
      frame.action === 'ping' || addLogEntry({ at: Date.now(), kind: 'channel', what: frame.action, sent: {} }),
  },
  '/phone': phoneEndpoint,
}

export const receive = (line: Connection, text: string) => endpoints[line.path]?.receive(line, JSON.parse(text))
export const closed = (line: Connection) => endpoints[line.path]?.closed?.(line)
