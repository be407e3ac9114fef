import { captureScreen, isScanning, isVoiceOn } from '../device'
import { toast } from '../dialogs'
import { createCapture, createFrameSource, startFrameTimer } from './capture'
import type { Encoder } from './encoder'
import { createPicture, type Beauty } from './picture'
import { createSound } from './sound'
import { pushLost } from './timeouts'
import { openUplink, type Uplink } from './uplink'

/** What is pushed. The pusher reads it for every frame. */
export interface PushSettings extends Beauty {
  isMute: boolean
  /** The pause picture and silence go out. */
  isPaused: boolean
}
export interface PusherOptions {
  /** The relay's websocket address. Without one no push starts. */
  relay: string
  pauseImage: string
  settings: PushSettings
  /** The push has stopped by then. */
  onLost(code: typeof pushLost): void
  /** The stream flows again, after a gap in which its players have given up. */
  onResumed?(): void
  /** The user has stopped sharing in the system's own controls. */
  onScreenEnded(): void
}
export type Pusher = ReturnType<typeof createPusher>

const frameRate = 20

export function createPusher({ relay, pauseImage, settings, onLost, onResumed, onScreenEnded }: PusherOptions) {
  const picture = createPicture()
  const pausePicture = Object.assign(new Image(), { src: pauseImage })
  const cameraFrames = createFrameSource()
  const screenFrames = createFrameSource()
  let sound: ReturnType<typeof createSound> | undefined
  const mixer = () => (sound ??= createSound())

  const camera = createCapture(cameraFrames.show)
  const microphone = createCapture(stream => (stream ? mixer() : sound)?.setMicrophone(stream))
  const screen = createCapture(stream => {
    screenFrames.show(stream)
    ;(stream ? mixer() : sound)?.setScreen(stream)
  })

  let uplink: Uplink | undefined
  let encoder: Encoder | undefined
  let stopFrames: (() => void) | undefined
  function startFrames() {
    if (stopFrames) return
    const stopTimer = startFrameTimer(drawFrame, frameRate)
    const watchdog = setInterval(recover, 2000)
    stopFrames = () => {
      stopTimer()
      clearInterval(watchdog)
    }
  }

  function drawFrame() {
    sound?.setLevels(settings)
    if (encoder && !encoder.wantsFrame()) return
    if (settings.isPaused) picture.drawImage(pausePicture)
    else if (screen.isOpen()) picture.drawScreen(screenFrames.video)
    else if (camera.isOpen()) picture.drawCamera(cameraFrames.video, settings)
    else picture.drawDark()
    encoder?.addFrame().catch(() => {}) // `recover` sees it
  }

  let isRetaking = false
  let isToldOfLoss = false
  /** A phone call, or another app, takes camera and microphone. They are hers again once she is back. */
  async function recover() {
    if (document.hidden || isRetaking) return
    // An iPhone lends them to the scanner and to a voice message, which would break off if they were taken back.
    const lent = [isScanning.value && camera, isVoiceOn.value && microphone]
    const taken = [camera, microphone].filter(device => device.isTaken() && !lent.includes(device))
    if (!taken.length) return void (encoder?.isBroken() && renewEncoder())
    isRetaking = true
    await Promise.all(taken.map(device => device.retake()))
    isRetaking = false
    if (!stopFrames) return
    sound?.resume()
    const isBack = !taken.some(device => device.isTaken())
    if (isBack) toast('摄像头或麦克风曾被占用，现已恢复')
    else if (!isToldOfLoss) toast('摄像头或麦克风被其他应用占用，空出后会自动恢复', { ms: 4000 })
    isToldOfLoss = !isBack
  }

  function lose() {
    stop()
    onLost(pushLost)
  }

  /** False: the camera can't be had. */
  async function openCamera(front: boolean) {
    startFrames()
    // The push follows the preview, so its code is loaded meanwhile.
    import('./encoder').then(({ prepareEncoder }) => prepareEncoder()).catch(() => {})
    const video = { facingMode: front ? 'user' : 'environment', width: 1280, height: 720, frameRate }
    return !!(await camera.open(async () => navigator.mediaDevices.getUserMedia({ video })))
  }

  /** False: declined, or this phone can't. */
  async function openScreen() {
    const stream = await screen.open(captureScreen)
    if (!stream) return false
    startFrames()
    stream.getVideoTracks()[0]?.addEventListener('ended', () => {
      screen.close()
      onScreenEnded()
    })
    return true
  }

  /** True once the first frame is encoded for this connection, if it is still wanted. */
  async function encodeFor(mine: Uplink) {
    const { startEncoder } = await import('./encoder')
    mixer().resume()
    const started = await startEncoder(picture.canvas, mixer().track, mine.send)
    if (uplink === mine) {
      encoder = started
      await started.addFrame()
    } else started.stop()
    return uplink === mine
  }
  async function renewEncoder() {
    const mine = uplink!
    encoder?.stop()
    encoder = undefined
    mine.restart()
    try {
      await encodeFor(mine)
    } catch {
      if (uplink === mine) lose()
    }
  }

  /** True once the relay has accepted the address and the first frame is encoded. */
  async function start(url: string) {
    if (!relay) return false
    stopPush()
    const mine = (uplink = openUplink(relay, url, { onLost: lose, onResumed }))
    try {
      const audio = { echoCancellation: true, noiseSuppression: true }
      const [accepted, voice] = await Promise.all([
        mine.accepted,
        microphone.open(async () => navigator.mediaDevices.getUserMedia({ audio })),
        import('./encoder'),
      ])
      if (accepted && voice && uplink === mine && (await encodeFor(mine))) {
        startFrames()
        return true
      }
    } catch (error) {
      console.warn('The push did not start', error)
    }
    if (uplink === mine) stopPush()
    return false
  }

  function stopPush() {
    uplink?.close()
    encoder?.stop()
    microphone.close()
    uplink = encoder = undefined
  }

  /** Ends the push and releases camera, microphone and screen. The pusher can be used again. */
  function stop() {
    stopPush()
    camera.close()
    screen.close()
    sound?.close()
    stopFrames?.()
    sound = stopFrames = undefined
    picture.drawDark()
  }

  return {
    canvas: picture.canvas,
    openCamera,
    closeCamera: camera.close,
    openScreen,
    closeScreen: screen.close,
    playMusic: (path: string) => mixer().playMusic(path),
    stopMusic: () => sound?.stopMusic(),
    start,
    stop,
  }
}
