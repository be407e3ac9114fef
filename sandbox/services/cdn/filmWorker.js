// Encodes one film for films.ts, as H.264 with AAC. Plain JavaScript: Node starts a worker without Vite.
import { parentPort, workerData } from 'node:worker_threads'
import { registerAacEncoder } from '@mediabunny/aac-encoder'
import { Resvg } from '@resvg/resvg-js'
import h264 from 'h264-mp4-encoder'
import * as media from 'mediabunny'

/**
 * `films.ts` passes both drawings as SVG text; `tune` is a number that picks the melody.
 */
const { background, sprite, seconds, tune, container } = workerData
const frameRate = 15
const sampleRate = 48_000

function render(svg) {
  const { width, height, pixels } = new Resvg(svg, { font: { loadSystemFonts: false } }).render()
  return { width, height, pixels: new Uint8Array(pixels) }
}

/** The figure starts in the middle and is back there at the end, so that the film loops without a jump. */
function drawFrame(ground, figure, progress) {
  // A whole number of turns, so the sines are 0 at both ends: 6 seconds give two turns.
  const angle = 2 * Math.PI * progress * Math.ceil(seconds / 4)
  // The swing stays below the full margin, so the figure never leaves the ground and the loops
  // below need no bounds check. On a ground 640 wide, a figure of 200 moves between 66 and 374.
  const left = Math.round(((ground.width - figure.width) / 2) * (1 + 0.7 * Math.sin(angle)))
  const top = Math.round(((ground.height - figure.height) / 2) * (1 - 0.3 * Math.sin(2 * angle)))
  // A copy, since the same ground serves every frame.
  const frame = ground.pixels.slice()
  for (let y = 0; y < figure.height; y++)
    for (let x = 0; x < figure.width; x++) {
      const from = (y * figure.width + x) * 4
      const to = ((top + y) * ground.width + left + x) * 4
      // The figure's colours are premultiplied.
      const transparency = 1 - figure.pixels[from + 3] / 255
      // Red, green and blue only: the ground's alpha stays as it is.
      for (let channel = 0; channel < 3; channel++)
        frame[to + channel] = figure.pixels[from + channel] + frame[to + channel] * transparency
    }
  return frame
}

async function encodePictures() {
  const ground = render(background)
  const figure = render(sprite)
  const encoder = await h264.createH264MP4Encoder()
  const { width, height } = ground
  // Set before `initialize`. A group of pictures as long as the frame rate gives one key frame a
  // second.
  Object.assign(encoder, { width, height, frameRate, groupOfPictures: frameRate, speed: 10, quantizationParameter: 27 })
  encoder.initialize()
  const count = frameRate * seconds
  // `progress` stops short of 1, which would show the first frame twice in the loop.
  for (let frame = 0; frame < count; frame++) encoder.addFrameRgba(drawFrame(ground, figure, frame / count))
  encoder.finalize()
  return encoder.FS.readFile(encoder.outputFilename)
}

/** Plucked notes of a pentatonic scale, two a second. */
function sampleAt(time) {
  const scale = [262, 294, 330, 392, 440]
  const beat = Math.floor(time * 2)
  const sinceBeat = time - beat / 2
  // `tune` sets the first note and a step of 1 to 4, and every four beats shift the pattern by
  // one. Tune 5 plays notes 0, 2, 4, 1, then 4.
  const pitch = scale[(tune + beat * (1 + (tune % 4)) + (beat >> 2)) % scale.length]
  // A note starts at zero and has faded to about 1% after half a second, so the next begins
  // without a click.
  return 0.2 * Math.exp(-9 * sinceBeat) * Math.sin(2 * Math.PI * pitch * sinceBeat)
}

/**
 * Moves the H.264 packets into the output as they are, without encoding them again.
 */
async function copyPictures(silentFilm, video) {
  const input = new media.Input({ source: new media.BufferSource(silentFilm), formats: [media.MP4] })
  const track = await input.getPrimaryVideoTrack()
  const decoderConfig = await track.getDecoderConfig()
  // The encoder's file calls every frame a key frame.
  const packets = new media.EncodedPacketSink(track).packets(undefined, undefined, { verifyKeyPackets: true })
  for await (const packet of packets) await video.add(packet, { decoderConfig })
  video.close()
}

async function playTune(audio) {
  // The whole tune is one mono sample: 288,000 values for 6 seconds.
  const data = Float32Array.from({ length: sampleRate * seconds }, (_, at) => sampleAt(at / sampleRate))
  const sample = new media.AudioSample({ format: 'f32', sampleRate, numberOfChannels: 1, timestamp: 0, data })
  await audio.add(sample)
  sample.close()
  audio.close()
}

registerAacEncoder()
const output = new media.Output({
  format: container === 'ts' ? new media.MpegTsOutputFormat() : new media.Mp4OutputFormat({ fastStart: 'in-memory' }),
  target: new media.BufferTarget(),
})
const video = new media.EncodedVideoPacketSource('avc')
const audio = new media.AudioSampleSource({ codec: 'aac', bitrate: 48_000 })
output.addVideoTrack(video)
output.addAudioTrack(audio)
// Both tracks must be added before this.
await output.start()
const silentFilm = await encodePictures()
await Promise.all([copyPictures(silentFilm, video), playTune(audio)])
await output.finalize()
// `films.ts` waits for this one message and then terminates the worker, so it must come last.
parentPort.postMessage(new Uint8Array(output.target.buffer))
