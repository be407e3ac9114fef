// Whole-app tests have no camera and no decoder: the player and the pusher of `kit/live` are replaced by these.
import { beforeEach, vi } from 'vitest'
import type { PlayOptions } from '@/kit/live/player'
import type { Pusher, PusherOptions } from '@/kit/live/pusher'

const players = new Set<PlayOptions>()
const idle = {
  /** The address being pushed to. */
  url: '',
  camera: '' as '' | 'front' | 'back',
  screen: false,
  music: '',
}
const made: (typeof idle & PusherOptions)[] = []
const working = { camera: true, screen: true, relay: true }

/** Set one to false to make it fail. */
export const devices = { ...working }
/** The addresses being played. */
export const playing = () => [...players].map(player => player.src)
/** The same streams' addresses for a phone without Media Source. */
export const fallbacks = () => [...players].map(player => player.fallback?.())
/** Every pusher that the test's pages have made, with what it holds now. */
export const pushers = () => made

/** As after 15 s without data. */
export function losePlayer(src: string) {
  for (const player of [...players].filter(player => player.src === src)) {
    players.delete(player)
    player.onLost()
  }
}

function playStream(video: HTMLVideoElement, options: PlayOptions) {
  players.add(options)
  queueMicrotask(() => video.dispatchEvent(new Event('playing')))
  return () => void players.delete(options)
}

function createPusher(options: PusherOptions): Pusher {
  const state = { ...idle, ...options }
  made.push(state)
  return {
    canvas: document.createElement('canvas'),
    openCamera: async front => !!(state.camera = devices.camera ? (front ? 'front' : 'back') : ''),
    closeCamera: () => void (state.camera = ''),
    openScreen: async () => (state.screen = devices.screen),
    closeScreen: () => void (state.screen = false),
    playMusic: async path => void (state.music = path),
    stopMusic: () => void (state.music = ''),
    start: async url => !!(state.url = devices.relay ? url : ''),
    stop: () => void Object.assign(state, idle),
  }
}

/** The recordings that are loaded, by address. A test ends one with an "ended" event on its `video`. */
export const recordings = new Map<string, { video: HTMLVideoElement; fail: () => void }>()
function loadRecording(video: HTMLVideoElement, src: string, fail: () => void, onAttached?: () => void) {
  const stopped = new AbortController()
  recordings.set(src, { video, fail })
  video.addEventListener('error', fail, { signal: stopped.signal })
  queueMicrotask(() => {
    video.src = src
    video.dispatchEvent(new Event('loadedmetadata'))
    onAttached?.()
  })
  return () => {
    stopped.abort()
    recordings.delete(src)
  }
}

vi.mock('@/kit/live/recording', () => ({ loadRecording }))
vi.mock('@/kit/live/player', () => ({ playStream }))
vi.mock('@/kit/live/pusher', () => ({ createPusher }))

beforeEach(() => {
  players.clear()
  recordings.clear()
  made.length = 0
  Object.assign(devices, working)
})
