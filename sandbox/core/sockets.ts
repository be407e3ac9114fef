import * as chat from '../services/chat/service'
import { note } from './log'
import { phoneLine } from '../services/phone'

/** A websocket's other end: the browser's, or a test's. */
export interface Line {
  /** The path that was called, as "/im". */
  path: string
  send(frame: unknown): void
}

/** What answers on each path. Lines outlive an edit, so nothing of this file is kept in them. */
const ends: Record<string, { receive(line: Line, frame: any): unknown; closed?(line: Line): void }> = {
  '/im': chat,
  '/channel': {
    receive: (_, frame) =>
      frame.action === 'ping' || note({ at: Date.now(), kind: 'channel', what: frame.action, sent: {} }),
  },
  '/phone': phoneLine,
}

export const receive = (line: Line, text: string) => ends[line.path]?.receive(line, JSON.parse(text))
export const closed = (line: Line) => ends[line.path]?.closed?.(line)
