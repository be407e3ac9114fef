import { createHmac, randomUUID } from 'node:crypto'
import { readTag } from '@/kit/live/flv'
import { memory } from '../../core/tables'

interface Peer {
  close(): void
}
export interface Viewer extends Peer {
  send(tag: Uint8Array): void
}

/** A stream while somebody pushes it. */
export interface Stream {
  name: string
  publisher: Peer
  viewers: Set<Viewer>
  configs: { video?: Uint8Array; audio?: Uint8Array }
  /** The tags since the last key frame. */
  current: Uint8Array[]
  /** The last runs from one key frame to the next: the segments of the playlist. */
  segments: { number: number; seconds: number; tags: Uint8Array[] }[]
  lastAskedAt: number
}

export const streams = memory('streams', () => new Map<string, Stream>())
const cut = memory('cut streams', () => new Set<string>())
const secret = memory('secret of the push keys', randomUUID)

const keyOf = (name: string) => createHmac('sha256', secret()).update(name).digest('hex').slice(0, 24)

/** A name has letters, digits, "_" and "-". */
export const pushUrl = (name: string) => `rtmp://push.sandbox.invalid/live/${name}?key=${keyOf(name)}`
export const streamUrls = (name: string, origin: string) => ({
  flv: `${origin}/streams/${name}.flv`,
  m3u8: `${origin}/streams/${name}.m3u8`,
})
/** The name in a push address, if its key is right. */
export function nameInPushUrl(url: string) {
  const name = /\/live\/([\w-]+)\?/.exec(url)?.[1]
  return name && url === pushUrl(name) ? name : undefined
}

export const viewersOf = (name: string) => streams().get(name)?.viewers.size ?? 0

/** Takes the place of an earlier publisher of that name. */
export function publish(name: string, publisher: Peer) {
  const earlier = streams().get(name)
  if (earlier) unpublish(earlier)
  const stream: Stream = {
    name,
    publisher,
    viewers: new Set(),
    configs: {},
    current: [],
    segments: [],
    lastAskedAt: Date.now(),
  }
  streams().set(name, stream)
  return stream
}

export function unpublish(stream: Stream) {
  if (streams().get(stream.name) !== stream) return
  streams().delete(stream.name)
  for (const peer of [stream.publisher, ...stream.viewers]) peer.close()
  // Tags that were already under way must find nobody.
  stream.viewers.clear()
}

export function addTag(stream: Stream, bytes: Uint8Array) {
  const { track, kind, seconds } = readTag(bytes)
  if (kind === 'config') stream.configs[track] = bytes
  else if (track === 'video' && kind === 'key') {
    if (stream.current[0]) {
      const number = (stream.segments.at(-1)?.number ?? 0) + 1
      const segment = { number, seconds: seconds - readTag(stream.current[0]).seconds, tags: stream.current }
      stream.segments = [...stream.segments.slice(-7), segment]
    }
    stream.current = [bytes]
  } else if (stream.current.length) stream.current.push(bytes)
  for (const viewer of stream.viewers) viewer.send(bytes)
}

export const cutNames = () => [...cut()]
export const isCut = (name: string) => cut().has(name)
/** Drops the publisher and the viewers, and refuses both until the stream is restored. */
export function cutStream(name: string) {
  cut().add(name)
  const stream = streams().get(name)
  if (stream) unpublish(stream)
}
export const restoreStream = (name: string) => void cut().delete(name)
