/*
 * Serves live streams as FLV or HLS, and recordings as FLV files. A request for a live file first
 * lets startLoop create the stream if its name is that of a loop, then reads the shared map of
 * streams. An FLV viewer stays in the stream's set and is sent new tags until either side closes.
 */
import { Hono } from 'hono'
import { flvHeader } from '@/kit/live/flv'
import { sendRange } from '../cdn/range'
import { playlistOf, segmentOf } from './hls'
import { startLoop } from './loops'
import { recordedFile } from './recordings'
import { isCut, streams, type Stream, type Viewer } from './store'

export { loopName } from './loops'
export { recordingUrls } from './recordings'
export { cutStream, pushUrl, restoreStream, streamUrls, viewersOf } from './store'

/** The header, the codec tags and everything since the last key frame, then the stream as it comes. */
function flvOf(stream: Stream) {
  let viewer: Viewer
  return new ReadableStream<Uint8Array>({
    start(body) {
      viewer = { send: tag => body.enqueue(tag), close: () => body.close() }
      // Sent and registered in one synchronous step, so no tag is missed or doubled between the
      // two.
      viewer.send(Buffer.concat([flvHeader, ...Object.values(stream.configs), ...stream.current]))
      stream.viewers.add(viewer)
    },
    cancel: () => void stream.viewers.delete(viewer),
  })
}

/** The stream server behind the relay. */
export const streamServer = new Hono().get('/streams/:file', async call => {
  // `a.12.ts` gives the name `a`, number 12 and ending `ts`. In `a.flv` the number is undefined.
  const [, name, number, ending] = /^([\w-]+)(?:\.(\d+))?\.(flv|m3u8|ts)$/.exec(call.req.param('file')) ?? []
  if (!name || isCut(name)) return call.notFound()
  await startLoop(name)
  const stream = streams().get(name)
  // The client may have left while the loop was loading.
  if (!stream?.configs.video || !stream.configs.audio || call.req.raw.signal.aborted) return call.notFound()
  // HLS players are not in `viewers`, so their requests are what keeps a loop running.
  stream.lastAskedAt = Date.now()

  const headers = (type: string) => ({
    'content-type': type,
    'cache-control': 'no-store',
    'access-control-allow-origin': '*',
  })
  if (ending === 'flv') return call.body(flvOf(stream), 200, headers('video/x-flv'))
  if (ending === 'm3u8') return call.body(playlistOf(stream), 200, headers('application/vnd.apple.mpegurl'))
  const segment = stream.segments.find(segment => segment.number === Number(number))
  return segment ? call.body(await segmentOf(stream, segment.tags), 200, headers('video/mp2t')) : call.notFound()
})

streamServer.get('/streams/recorded/:name/:file', call => {
  const bytes = recordedFile(call.req.param('name'), call.req.param('file'))
  if (!bytes) return call.notFound()
  return sendRange({ type: 'video/x-flv', bytes }, call.req.header('range'), { 'access-control-allow-origin': '*' })
})
