import { flvHeader, readTag, writeTag, type Tag } from '@/kit/live/flv'
import { sum } from '../../core/rows'
import { memory } from '../../core/tables'
import type { Stream } from './store'

const segmentSeconds = 60
const keptSeconds = 300

/** One FLV file. It begins with a key frame, and its times count from there. */
interface Segment {
  /** The push that it belongs to: the times of another push start anew. */
  stream: Stream
  configs: Stream['configs']
  startsAt: number
  seconds: number
  tags: Uint8Array[]
}

const recordings = memory('recordings', () => new Map<string, Segment[]>())

const isSame = (a: Uint8Array, b: Uint8Array) => !Buffer.compare(readTag(a).data, readTag(b).data)
/** False once the picture's size or the sound's format has changed. */
const fits = (segment: Segment, stream: Stream) =>
  segment.stream === stream &&
  (['video', 'audio'] as const).every(
    track => !segment.configs[track] || isSame(segment.configs[track], stream.configs[track]!),
  )

/** Keeps a pushed tag that `stream` has just taken, during the first five minutes. */
export function record(stream: Stream, bytes: Uint8Array) {
  const segments = recordings().get(stream.name) ?? []
  recordings().set(stream.name, segments)
  const tag = readTag(bytes)
  if (tag.kind === 'config' || sum(segments, ({ seconds }) => seconds) >= keptSeconds) return

  let segment = segments.at(-1)
  if (segment && !fits(segment, stream)) segment = undefined
  if (tag.track === 'video' && tag.kind === 'key' && (!segment || tag.seconds - segment.startsAt >= segmentSeconds))
    segments.push((segment = { stream, configs: {}, startsAt: tag.seconds, seconds: 0, tags: [] }))
  if (!segment) return
  segment.configs[tag.track] ??= stream.configs[tag.track]
  const moved: Tag = { ...tag, seconds: tag.seconds - segment.startsAt }
  segment.seconds = Math.max(segment.seconds, moved.seconds)
  segment.tags.push(writeTag(moved))
}

/** A player waits for both tracks, and shows nothing of a few frames. */
const playable = (name: string) =>
  (recordings().get(name) ?? []).filter(({ configs, seconds }) => configs.video && configs.audio && seconds >= 0.5)

export const recordingUrls = (name: string, origin: string) =>
  playable(name).map((_, at) => `${origin}/streams/recorded/${name}/${at + 1}.flv`)

export function recordedFile(name: string, file: string) {
  const segment = playable(name)[parseInt(file) - 1]
  if (!segment) return undefined
  const configs = Object.values(segment.configs).map(config => writeTag({ ...readTag(config), seconds: 0 }))
  return new Uint8Array(Buffer.concat([flvHeader, ...configs, ...segment.tags]))
}
