import { ALL_FORMATS, BufferSource, EncodedPacketSink, Input } from 'mediabunny'
import { expect, test } from 'vitest'
import { app as server } from '../../sandbox'
import { keepFile } from '../../sandbox/services/cdn'
import { film } from '../../sandbox/services/cdn/films'

test.each(['mp4', 'ts'])('a film as %s has pictures, sound and one key frame a second', async ending => {
  const { path } = film('teapot', { shape: 'wide', seconds: 2 })
  const reply = await server.request(`/files/${path.replace('mp4', ending)}`)
  const input = new Input({ source: new BufferSource(await reply.arrayBuffer()), formats: ALL_FORMATS })
  const video = (await input.getPrimaryVideoTrack())!
  const types: string[] = []
  for await (const { type } of new EncodedPacketSink(video).packets()) types.push(type)

  expect([video.codec, video.codedWidth, (await input.getPrimaryAudioTrack())?.codec]).toEqual(['avc', 640, 'aac'])
  expect([types.length, types.filter(type => type === 'key').length]).toEqual([30, 2])
})

test.each([
  ['', 200, null, '0123456789'],
  ['bytes=2-4', 206, 'bytes 2-4/10', '234'],
  ['bytes=7-', 206, 'bytes 7-9/10', '789'],
  ['bytes=8-99', 206, 'bytes 8-9/10', '89'],
  ['bytes=-2', 206, 'bytes 8-9/10', '89'],
  ['bytes=10-', 416, 'bytes */10', ''],
])('the CDN answers the range "%s" with %i', async (range, status, contentRange, body) => {
  const path = keepFile({ name: 'a.txt', type: 'text/plain', bytes: new TextEncoder().encode('0123456789') })
  const reply = await server.request(`/files/${path}`, { headers: { range } })
  expect([reply.status, reply.headers.get('content-range'), await reply.text()]).toEqual([status, contentRange, body])
})
