import { bytesOf, writeTag, type Tag } from '@/kit/live/flv'
import { film, filmFile } from '../cdn/films'
import { addTag, isCut, publish, streams, unpublish } from './store'

/** The name of a stream that always runs: the film of a Fluent emoji in a loop. `copy` tells two of one film apart. */
export const loopName = (emoji: string, copy: string | number = 0) => `loop_${emoji}_${copy}`

async function readFilm(emoji: string) {
  const { path, seconds } = film(emoji)
  const [media, file] = await Promise.all([import('mediabunny'), filmFile(path)])
  const input = new media.Input({ source: new media.BufferSource(file!.bytes), formats: [media.MP4] })
  const tracks = { video: await input.getPrimaryVideoTrack(), audio: await input.getPrimaryAudioTrack() }
  const configs: Tag[] = []
  const frames: Tag[] = []
  for (const track of ['video', 'audio'] as const) {
    const { description } = (await tracks[track]!.getDecoderConfig())!
    configs.push({ track, kind: 'config', seconds: 0, data: bytesOf(description!) })
    for await (const { type, timestamp, data } of new media.EncodedPacketSink(tracks[track]!).packets())
      if (timestamp >= 0 && timestamp < seconds) frames.push({ track, kind: type, seconds: timestamp, data })
  }
  return { configs, frames: frames.sort((a, b) => a.seconds - b.seconds), seconds }
}

/** Starts a loop when somebody asks for it. It ends by itself when nobody watches. */
export async function startLoop(name: string) {
  const emoji = /^loop_([\w-]+)_\w+$/.exec(name)?.[1]
  if (!emoji || streams().has(name)) return
  const { configs, frames, seconds } = await readFilm(emoji)
  if (streams().has(name) || isCut(name)) return

  const timer = setInterval(advance, 50).unref()
  const stream = publish(name, { close: () => clearInterval(timer) })
  for (const config of configs) addTag(stream, writeTag(config))
  // It starts in the past, so that the playlist has segments and a player has something to buffer.
  const startedAt = Date.now() - 4600
  let sent = 0

  function advance() {
    if (stream.viewers.size) stream.lastAskedAt = Date.now()
    if (Date.now() - stream.lastAskedAt > 20_000) return unpublish(stream)
    for (; ; sent++) {
      const frame = frames[sent % frames.length]!
      const at = Math.floor(sent / frames.length) * seconds + frame.seconds
      if (startedAt + at * 1000 > Date.now()) return
      addTag(stream, writeTag({ ...frame, seconds: at }))
    }
  }
  advance()
}
