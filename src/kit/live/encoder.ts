import {
  canEncodeAudio,
  CanvasSource,
  MediaStreamAudioTrackSource,
  Mp4OutputFormat,
  NullTarget,
  Output,
  type EncodedPacket,
} from 'mediabunny'
import { bytesOf, type Tag } from './flv'

/** In seconds. An encoder that keeps up holds back less than a tenth. */
const maxSoundBacklog = 0.3
const maxSoundDelay = 5

let aacEncoder: Promise<void> | undefined
/** Some browsers encode H.264 but no AAC. */
export function prepareEncoder() {
  aacEncoder ??= canEncodeAudio('aac').then(async canEncode => {
    if (!canEncode) (await import('@mediabunny/aac-encoder')).registerAacEncoder()
  })
  aacEncoder.catch(() => (aacEncoder = undefined))
  return aacEncoder
}

export type Encoder = Awaited<ReturnType<typeof startEncoder>>

/** Encodes a canvas and a sound track as H.264 and AAC, with a key frame each second. */
export async function startEncoder(canvas: HTMLCanvasElement, sound: MediaStreamTrack, onTag: (tag: Tag) => void) {
  await prepareEncoder()
  let isStopped = false
  const handOver =
    (track: Tag['track']) =>
    ({ type, timestamp, data }: EncodedPacket, meta?: EncodedVideoChunkMetadata | EncodedAudioChunkMetadata) => {
      if (isStopped) return
      const description = meta?.decoderConfig?.description
      if (description) onTag({ track, kind: 'config', seconds: timestamp, data: bytesOf(description) })
      onTag({ track, kind: type, seconds: timestamp, data })
    }
  const video = new CanvasSource(canvas, {
    codec: 'avc',
    fullCodecString: 'avc1.42e01f',
    bitrate: 1_200_000,
    keyFrameInterval: 1,
    latencyMode: 'realtime',
    onEncodedPacket: handOver('video'),
  })
  /** Up to which second the sound has gone into its encoder, and has come out. */
  const soundUntil = { entered: 0, encoded: -Infinity }
  const audio = new MediaStreamAudioTrackSource(sound as MediaStreamAudioTrack, {
    codec: 'aac',
    bitrate: 64_000,
    onEncodedSample: ({ timestamp, duration }) => void (soundUntil.entered = timestamp + duration),
    onEncodedPacket(packet, meta) {
      soundUntil.encoded = packet.timestamp + packet.duration
      handOver('audio')(packet, meta)
    },
  })
  let failure: unknown
  const onFailure = (error: unknown) => (failure = error)
  audio.errorPromise.catch(onFailure)

  // The sources encode only for an output; its file is thrown away.
  const output = new Output({ format: new Mp4OutputFormat({ fastStart: 'fragmented' }), target: new NullTarget() })
  output.addVideoTrack(video)
  output.addAudioTrack(audio)
  await output.start()
  const startedAt = performance.now()
  let isBusy = false
  let lastFrameAt = startedAt

  return {
    /**
     * While the sound is behind, the picture leaves it the processor, except for one frame a second. Late frames can be
     * dropped but sound can't, and no player can play a stream whose tracks have drifted seconds apart.
     */
    wantsFrame: () =>
      soundUntil.entered - soundUntil.encoded < maxSoundBacklog || performance.now() - lastFrameAt > 1000,
    /**
     * Another encoder must go on. The phone may take one back from an app in the background; and a phone call silences an
     * iPhone's page, after which the sound's times lie so far behind the picture's that no player can play both.
     */
    isBroken: () => !!failure || (performance.now() - startedAt) / 1000 - soundUntil.entered > maxSoundDelay,
    /** Encodes what the canvas shows, unless the last frame is still under way. Rejects once an encoder has failed. */
    async addFrame() {
      if (failure) throw failure
      lastFrameAt = performance.now()
      if (isBusy) return
      isBusy = true
      const frame = video.add((lastFrameAt - startedAt) / 1000)
      frame.catch(onFailure)
      await frame.finally(() => (isBusy = false))
    },
    stop() {
      isStopped = true
      output.cancel().catch(() => {})
    },
  }
}
