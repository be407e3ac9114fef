/*
 * Turns a stream's finished segments into what an HLS player asks for. playlistOf writes a text
 * playlist that names the newest segments, and segmentOf repacks the stored FLV tags of one of
 * them as MPEG-TS. Nothing is encoded again: the packets only change their container.
 */
import { readTag } from '@/kit/live/flv'
import type { Stream } from './store'

export function playlistOf({ name, segments }: Stream) {
  // Older segments stay a while for a player that has an older playlist.
  const listed = segments.slice(-5)
  // With segments 1 to 7 it lists 3 to 7 and the media sequence is 3. With none, the sequence and
  // the target duration are both 1. There is no end tag, so players keep asking for newer lists.
  return [
    '#EXTM3U',
    '#EXT-X-VERSION:3',
    `#EXT-X-TARGETDURATION:${Math.max(1, ...listed.map(({ seconds }) => Math.round(seconds)))}`,
    `#EXT-X-MEDIA-SEQUENCE:${listed[0]?.number ?? 1}`,
    ...listed.flatMap(({ number, seconds }) => [`#EXTINF:${seconds.toFixed(3)},`, `${name}.${number}.ts`]),
    '',
  ].join('\n')
}

/** The same packets as MPEG-TS. Players read size and sample rate from the codecs' own headers, not from these. */
export async function segmentOf({ configs }: Stream, tags: Uint8Array[]) {
  const media = await import('mediabunny')
  const output = new media.Output({ format: new media.MpegTsOutputFormat(), target: new media.BufferTarget() })
  const sources = { video: new media.EncodedVideoPacketSource('avc'), audio: new media.EncodedAudioPacketSource('aac') }
  const description = (track: 'video' | 'audio') => readTag(configs[track]!).data
  output.addVideoTrack(sources.video)
  output.addAudioTrack(sources.audio)
  await output.start()
  for (const { track, kind, seconds, data } of tags.map(readTag)) {
    const packet = new media.EncodedPacket(data, kind === 'key' ? 'key' : 'delta', seconds, 0)
    if (track === 'video')
      await sources.video.add(packet, {
        decoderConfig: { codec: 'avc1.42e01f', codedWidth: 540, codedHeight: 960, description: description(track) },
      })
    else
      await sources.audio.add(packet, {
        decoderConfig: { codec: 'mp4a.40.2', sampleRate: 48_000, numberOfChannels: 2, description: description(track) },
      })
  }
  // The target's buffer is filled only by this call.
  await output.finalize()
  return output.target.buffer!
}
