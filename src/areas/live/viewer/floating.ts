import { useDocumentVisibility, useEventListener } from '@vueuse/core'
import { computed, onScopeDispose, ref, watch } from 'vue'
import { mayCloseAbove } from '@/common/data/unsaved'
import { floatVideo, isVoiceOn, lacksOverlayPermission, openOverlaySettings } from '@/kit/device'
import { modal } from '@/kit/dialogs'
import { layers } from '@/kit/layers'
import { phone } from '@/kit/native'
import { closePage, ownPage, stack, topPage } from '@/kit/pages'
import type { Route } from '@/routes'

/** Their microphone would pick the sound up. */
const recordingRoutes: (Route | undefined)[] = ['pages/Live/index', 'pages/Live/screenPush']

const isTopPagePlaying = () =>
  [...document.querySelectorAll<HTMLMediaElement>('.page:not(.under) :is(video, audio)')].some(media => !media.paused)

/**
 * Keeps a stream in sight while its room is not: in a window over the pages that cover it, and through the shell over
 * other apps. Of several rooms only the uppermost floats. `src` is empty when there is nothing to play.
 */
export function useFloatingWindow(src: () => string) {
  const page = ownPage()!
  const visibility = useDocumentVisibility()
  const mayFloat = computed(() => !!src() && stack.findLast(({ route }) => route === page.route)?.id === page.id)
  const isCovered = computed(() => topPage.value?.id !== page.id)

  /** Closed by the viewer, until the room is covered again. */
  const isDismissed = ref(false)
  watch(isCovered, () => (isDismissed.value = false))

  const isOverApps = computed(() => mayFloat.value && !isDismissed.value && visibility.value === 'hidden')
  // The room plays on without the window, so a shell's failure isn't worth a word.
  const showOverApps = (isOn: boolean) => floatVideo(isOn ? src() : '').catch(() => {})
  watch(isOverApps, showOverApps, { flush: 'sync' })
  onScopeDispose(() => isOverApps.value && showOverApps(false))

  /** Something is open on the page that the window would cover, such as the keypad of a payment. */
  const isInTheWay = computed(() => layers.some(({ page: id }) => id === undefined || id === topPage.value?.id))

  const isRecording = computed(() => recordingRoutes.includes(topPage.value?.route))
  const isOutplayed = ref(false)
  const checkSound = () => (isOutplayed.value = isRecording.value || isTopPagePlaying())
  useEventListener(document, ['play', 'pause', 'emptied'], checkSound, { capture: true })
  watch(topPage, checkSound, { flush: 'post' })

  async function check_overlays() {
    if (phone.platform === 'ios' || !(await lacksOverlayPermission().catch(() => false)) || isCovered.value) return
    if (await modal({ title: '温馨提示', content: '请先打开悬浮窗权限，不开启将会影响浮窗功能' }))
      await openOverlaySettings()
  }
  void check_overlays()

  return {
    isOverPages: computed(() => mayFloat.value && isCovered.value && !isDismissed.value && !isOverApps.value),
    isInTheWay,
    /** The viewer is on another page, and nothing there tells him of the room, or he prepares a live of his own. */
    isForgotten: computed(() => isCovered.value && (!mayFloat.value || isDismissed.value || isRecording.value)),
    isMuted: computed(() => isOutplayed.value || isVoiceOn.value),
    dismiss: () => (isDismissed.value = true),
    returnToRoom: async () => (await mayCloseAbove(page)) && closePage(page, 0),
  }
}
