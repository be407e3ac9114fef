import { until, useDocumentVisibility } from '@vueuse/core'
import { computed, onScopeDispose, reactive, shallowRef, toRefs } from 'vue'
import { isVoiceOn } from '../device'
import { toast } from '../dialogs'
import { onAir } from './onAir'
import { createPusher, type Pusher, type PusherOptions } from './pusher'

export type LivePusher = ReturnType<typeof usePusher>

/** A page's pusher with its switches. Whatever closes the page releases camera, microphone and screen. */
export function usePusher(
  options: Pick<PusherOptions, 'relay' | 'pauseImage' | 'onLost' | 'onResumed'> & { onScreenEnded?(): void },
) {
  const state = reactive({
    beauty: 5,
    whiteness: 5,
    isMute: false,
    isPaused: false,
    frontCamera: true,
    isPreviewing: false,
    isScreen: false,
    isPlayBgm: false,
  })
  /** A voice message, recorded or played, is not for the audience. */
  const settings = reactive({ ...toRefs(state), isMute: computed(() => state.isMute || isVoiceOn.value) })
  const visibility = useDocumentVisibility()
  // Made on first use: most viewers never go on the air.
  const pusher = shallowRef<Pusher>()
  let isDisposed = false
  function engine() {
    if (isDisposed) return undefined
    return (pusher.value ??= createPusher({
      ...options,
      settings,
      onLost(code) {
        stop()
        options.onLost(code)
      },
      async onScreenEnded() {
        options.onScreenEnded?.()
        // She may be in another app, where a phone refuses the camera, and she wouldn't know that she is seen.
        await until(visibility).toBe('visible')
        if (!state.isScreen) return
        await stopScreen()
        if (state.isPreviewing) toast('屏幕共享已结束，观众现在看到您的摄像头', { ms: 4000 })
      },
    }))
  }

  let latestPreview = 0
  /** False: the camera can't be had. */
  async function startPreview() {
    const mine = ++latestPreview
    state.isPreviewing = true
    const isOpen = !!(await engine()?.openCamera(state.frontCamera))
    if (!isOpen && mine === latestPreview) state.isPreviewing = false
    return isOpen
  }
  function stopPreview() {
    state.isPreviewing = false
    pusher.value?.closeCamera()
  }
  function switchCamera() {
    state.frontCamera = !state.frontCamera
    // Also after a camera that failed to open: the other one may work.
    if (latestPreview && !state.isScreen) void startPreview()
  }

  /** The screen takes the camera's place. False: declined, or this phone can't; the camera then stays. */
  async function startScreen() {
    state.isScreen = !!(await engine()?.openScreen())
    if (state.isScreen) pusher.value?.closeCamera()
    return state.isScreen
  }
  async function stopScreen() {
    if (!state.isScreen) return
    state.isScreen = false
    pusher.value?.closeScreen()
    if (state.isPreviewing) await startPreview()
  }

  /** Rejects if the file can't be played. */
  async function playBgm(path: string) {
    await engine()?.playMusic(path)
    state.isPlayBgm = true
  }
  function stopBgm() {
    state.isPlayBgm = false
    pusher.value?.stopMusic()
  }

  async function start(url: string) {
    const hasStarted = !!(await engine()?.start(url))
    if (hasStarted) onAir.add(state)
    return hasStarted
  }
  function stop() {
    onAir.delete(state)
    pusher.value?.stop()
    Object.assign(state, { isMute: false, isPaused: false, isPreviewing: false, isScreen: false, isPlayBgm: false })
  }
  onScopeDispose(() => {
    isDisposed = true
    stop()
  })

  return {
    state,
    canvas: () => pusher.value?.canvas,
    startPreview,
    stopPreview,
    switchCamera,
    startScreen,
    stopScreen,
    playBgm,
    stopBgm,
    /** True once the stream is going out. */
    start,
    stop,
  }
}
