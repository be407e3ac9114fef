/*
 * Checks live streaming from the bytes of a tag to the patience of the player. The pushing tests
 * hold both ends in one process: the uplink writes to a fake WebSocket, which hands the data
 * straight to the sandbox, and a viewer's bytes are read back through the sandbox's HTTP route.
 * Fake timers move the time, mostly to either side of a 15 s limit. Those tests begin with push,
 * because it resets the sandbox and installs the clock and the socket before the uplink opens.
 */
import { afterEach, describe, expect, test, vi } from 'vitest'
import { flvHeader, readTag, writeTag, type Tag } from '@/kit/live/flv'
import { chooseSource } from '@/kit/live/sources'
import { openUplink } from '@/kit/live/uplink'
import { app, closed, receive, resetState, type Connection } from '../../sandbox'
import { cutStream, pushUrl, restoreStream, viewersOf } from '../../sandbox/services/streams'

const tag = (track: Tag['track'], kind: Tag['kind'], id: number, seconds = 0): Tag => ({
  track,
  kind,
  seconds,
  data: Uint8Array.of(id),
})
afterEach(() => vi.unstubAllGlobals())

test('a tag keeps its time beyond the 4.6 hours that fit into three bytes', () => {
  const late = tag('video', 'delta', 7, 20_000.5)
  expect(readTag(writeTag(late))).toEqual(late)
  // 20,000.5 s are 20,000,500 ms, or 0x01312ef4. The low three bytes come first and the highest
  // byte follows them, so the 01 stands last.
  expect([...writeTag(late).slice(4, 8)]).toEqual([0x31, 0x2e, 0xf4, 0x01])
})

describe('pushing through the relay', () => {
  // Grows with each connection and is not emptied between tests, so the newest socket is the last
  // one.
  const sockets: RelaySocket[] = []
  class RelaySocket {
    bufferedAmount = 0
    onopen?: () => void
    onclose?: () => void
    onmessage?: (event: { data: string }) => void
    private connection: Connection = {
      path: '/relay',
      send: frame => this.onmessage?.({ data: JSON.stringify(frame) }),
      // Closing waits for a timer, so the sandbox finishes the call in which it closes before it
      // hears that the connection is closed.
      close: () => void setTimeout(() => this.close()),
    }
    constructor() {
      sockets.push(this)
      // The opening is put off because the creator can set onopen only after the constructor has
      // returned.
      setTimeout(() => this.onopen?.())
    }
    send = (data: string | Uint8Array) => receive(this.connection, data)
    close() {
      closed(this.connection)
      this.onclose?.()
    }
  }

  // The address comes as a function so that it is made after resetState, from the state that the
  // sandbox then has.
  async function push(url: () => string) {
    resetState()
    vi.useFakeTimers()
    vi.stubGlobal('WebSocket', RelaySocket)
    const onLost = vi.fn()
    const onResumed = vi.fn()
    const uplink = openUplink('ws://relay', url(), { onLost, onResumed })
    await vi.advanceTimersByTimeAsync(10)
    const configs = [tag('video', 'config', 1), tag('audio', 'config', 2)]
    // send is passed on without its object, here and through the spread below, so it must not
    // depend on `this`.
    configs.forEach(uplink.send)
    return { ...uplink, onLost, onResumed, configs }
  }

  /** What a viewer gets who joins now. */
  async function join() {
    // Reads one chunk and then cancels, so the viewer is gone again when this returns; the viewer
    // count of 0 further down relies on it.
    const reader = (await app.request('/streams/room.flv')).body!.getReader()
    const { value } = await reader.read()
    await reader.cancel()
    return [...value!]
  }
  const flvOf = (...tags: Tag[]) => [flvHeader, ...tags.map(writeTag)].flatMap(bytes => [...bytes])

  test("another stream's key is refused", async () => {
    // Only the first "other" is replaced, so the rest of the address is still the one issued for
    // the other stream.
    const uplink = await push(() => pushUrl('other').replace('other', 'room'))
    expect(await uplink.accepted).toBe(false)
    expect((await app.request('/streams/room.flv')).status).toBe(404)
  })

  test('a viewer starts at the last key frame, also after the pusher has reconnected', async () => {
    const uplink = await push(() => pushUrl('room'))
    const [key, sound] = [tag('video', 'key', 5, 1), tag('audio', 'key', 6, 1)]
    // Tags 3 and 4 precede the last video key frame and must be dropped. Tag 6 is an audio tag
    // marked as key; it must not count as a new start, or key frame 5 would be missing.
    for (const one of [tag('video', 'key', 3), tag('video', 'delta', 4), key, sound]) uplink.send(one)
    expect(await join()).toEqual(flvOf(...uplink.configs, key, sound))
    expect(viewersOf('room')).toBe(0)

    // The gap of 10 s stays below the 15 s after which the push would be lost. The configs are not
    // sent again by the test, yet the next viewer must get them.
    cutStream('room')
    await vi.advanceTimersByTimeAsync(10_000)
    restoreStream('room')
    await vi.advanceTimersByTimeAsync(10_000)
    uplink.send(key)
    expect(await join()).toEqual(flvOf(...uplink.configs, key))
    expect(uplink.onLost).not.toHaveBeenCalled()
  })

  test('a connection that hangs, as after a change of the network, is replaced before the push is given up', async () => {
    const uplink = await push(() => pushUrl('room'))
    // Nothing lowers this number on the fake, so the socket looks open while its data no longer
    // drains. A replacement starts at 0 again.
    sockets.at(-1)!.bufferedAmount = 1e6
    await vi.advanceTimersByTimeAsync(30_000)
    const key = tag('video', 'key', 5, 1)
    uplink.send(key)
    expect(await join()).toEqual(flvOf(...uplink.configs, key))
    expect(uplink.onLost).not.toHaveBeenCalled()
  })

  test('a stream that a sleeping phone has stopped tells when it flows again, if its players have given up', async () => {
    const uplink = await push(() => pushUrl('room'))
    const key = tag('video', 'key', 5, 1)
    const now = vi.spyOn(performance, 'now')
    // The gaps are 14 s and 16 s, and only the second exceeds 15 s. The counts are running totals,
    // hence 0, 0, 1.
    const calls = [0, 14_000, 30_000].map(ms => {
      now.mockReturnValue(ms) // no timer runs meanwhile
      uplink.send(key)
      return uplink.onResumed.mock.calls.length
    })
    expect(calls).toEqual([0, 0, 1])
  })

  test('after 15 s without the relay the push is reported lost, once', async () => {
    const uplink = await push(() => pushUrl('room'))
    cutStream('room')
    await vi.advanceTimersByTimeAsync(14_000)
    expect(uplink.onLost).not.toHaveBeenCalled()
    // 44 s have passed by now, so a report repeated after every 15 s would show up as a second
    // call.
    await vi.advanceTimersByTimeAsync(30_000)
    expect(uplink.onLost).toHaveBeenCalledOnce()
  })
})

test.each([
  ['a browser', ['MediaSource'], 'a.flv'],
  ['an iPhone', ['ManagedMediaSource'], 'a.flv'],
  ['an iPhone before iOS 17.1', [], 'a.m3u8'],
])('%s gets the stream that it can play', async (_, has, played) => {
  for (const name of has) vi.stubGlobal(name, class {})
  const sources = { src: 'https://cdn.invalid/a.flv', fallback: 'https://cdn.invalid/a.m3u8' }
  expect((await chooseSource(sources.src, sources))?.url).toBe(`https://cdn.invalid/${played}`)
})

describe('the player', () => {
  async function play(src: string) {
    // importActual loads the real player even where the module is mocked.
    const { playStream } = await vi.importActual<typeof import('@/kit/live/player')>('@/kit/live/player')
    vi.useFakeTimers()
    const video = document.createElement('video')
    const options = { src, resume: vi.fn(), onLost: vi.fn() }
    playStream(video, options)
    await vi.advanceTimersByTimeAsync(0)
    return { video, ...options }
  }

  test('only web addresses are played', async () =>
    expect((await play('file:///etc/passwd')).video.getAttribute('src')).toBeNull())

  test('it holds on while data comes, and lets go after 15 s without', async () => {
    const { video, onLost } = await play('https://cdn.invalid/a.mp4')
    let end = 0
    // The test's video element loads nothing, so its buffer is replaced by one whose end follows
    // the variable. It grows by one each second for 30 s, twice the limit, and then stands still:
    // 14 s later the player still holds on, 44 s later it has let go.
    Object.defineProperty(video, 'buffered', { value: { length: 1, end: () => end } })
    for (; end < 30; end++) await vi.advanceTimersByTimeAsync(1000)
    await vi.advanceTimersByTimeAsync(14_000)
    expect([onLost.mock.calls.length, video.getAttribute('src')]).toEqual([0, 'https://cdn.invalid/a.mp4'])
    await vi.advanceTimersByTimeAsync(30_000)
    expect([onLost.mock.calls.length, video.getAttribute('src')]).toEqual([1, null])
  })
})
