import * as chat from '../services/chat/service'
import { addLogEntry } from './log'
import { phoneEndpoint } from '../services/phone'
import { relay } from '../services/streams/relay'

/** The client of a websocket: a browser or a test. */
export interface Connection {
  /** The socket's path, such as "/im". */
  path: string
  send(frame: unknown): void
  close?(): void
}

/** The handler for each path. Connections outlive a hot reload, so they must hold no reference to this module. */
const endpoints: Record<
  string,
  {
    receive(connection: Connection, frame: any): unknown
    receiveBytes?(connection: Connection, bytes: Uint8Array): void
    closed?(connection: Connection): void
  }
> = {
  '/im': { receive: chat.receive, closed: chat.closed },
  '/channel': {
    receive: (_, frame) =>
      frame.action === 'ping' || addLogEntry({ at: Date.now(), kind: 'channel', what: frame.action, sent: {} }),
  },
  '/phone': phoneEndpoint,
  '/relay': relay,
}

export const receive = (connection: Connection, data: string | Uint8Array) =>
  typeof data === 'string'
    ? endpoints[connection.path]?.receive(connection, JSON.parse(data))
    : endpoints[connection.path]?.receiveBytes?.(connection, data)
export const closed = (connection: Connection) => endpoints[connection.path]?.closed?.(connection)
