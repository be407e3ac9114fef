/*
 * Lets a socket connection publish a stream: receive checks the address, receiveBytes passes on
 * each tag, and closed ends the stream. The map of pushes ties a connection to its one stream.
 */
import { addLogEntry } from '../../core/log'
import type { Connection } from '../../core/sockets'
import { memory } from '../../core/tables'
import { record } from './recordings'
import { addTag, isCut, nameInPushUrl, publish, unpublish, type Stream } from './store'

const pushes = memory('pushes', () => new Map<Connection, Stream>())

/** Takes a push address and then FLV tags, which a real relay would pass on as RTMP. */
export const relay = {
  receive(connection: Connection, { url }: { url?: unknown }) {
    const name = nameInPushUrl(String(url))
    const isAccepted = name && !isCut(name) && !pushes().has(connection)
    const reply = isAccepted ? 'accepted' : 'refused'
    addLogEntry({ at: Date.now(), kind: 'channel', what: 'push', sent: { stream: name }, reply })
    if (!isAccepted) return connection.close?.()
    pushes().set(connection, publish(name, { close: () => connection.close?.() }))
    connection.send('ready')
  },
  receiveBytes(connection: Connection, tag: Uint8Array) {
    const stream = pushes().get(connection)
    if (!stream) return
    // First the stream, then the recording, which takes its codec tags from the stream.
    addTag(stream, tag)
    record(stream, tag)
  },
  closed(connection: Connection) {
    const stream = pushes().get(connection)
    pushes().delete(connection)
    // If a newer push has taken the name, unpublish leaves that one running.
    if (stream) unpublish(stream)
  },
}
