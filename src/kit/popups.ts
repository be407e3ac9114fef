import { Popup } from 'vant/es/popup'
import { watch, type Ref } from 'vue'
import { focusedField, returnFocus, takeFocus } from './focus'
import { useLayer } from './pageLayers'

interface ShownPopup {
  show?: boolean
  overlay: boolean
  closeOnPopstate: boolean
  popupRef: Ref<HTMLElement | undefined>
  $attrs: Record<string, unknown>
  $emit: (event: 'update:show', show: boolean) => void
}

/** Vant writes the titles of its own popups without a heading. A popup without a title begins with its question. */
const titleOf = (popup: HTMLElement) =>
  popup.querySelector('h1, h2, h3, .van-picker__title, .van-calendar__header-title') ?? popup.querySelector('p')

/** A screen reader hears of a popup by its title. Who is typing goes on typing. */
function announce({ overlay, popupRef, $attrs }: ShownPopup) {
  const popup = popupRef.value
  if (!popup || focusedField()) return undefined
  popup.ariaModal = String(overlay)
  popup.ariaLabel = String($attrs['aria-label'] ?? titleOf(popup)?.textContent?.trim() ?? '')
  takeFocus(popup)
  return () => returnFocus(popup)
}

// A popup stays inside its page and goes with it, so give it no `teleport`. Vant's popover, back-top and floating
// bubble have one by default: turn it off with `:teleport="null"`.
//
// Vant would close only dialogs and sheets on a back press, and all of them at once, also those of the pages below.
Object.assign((Popup as unknown as { props: object }).props, { closeOnPopstate: { type: Boolean, default: true } })
Object.assign(Popup, {
  mixins: [
    {
      created(this: ShownPopup) {
        useLayer(
          () => !!this.show,
          () => this.closeOnPopstate && this.$emit('update:show', false),
        )
      },
      mounted(this: ShownPopup) {
        // Its buttons can still be hit while it fades or slides away, and would act twice, or after all.
        const ignoreIfClosing = (tap: Event) => {
          if (this.show) return
          tap.stopPropagation()
          tap.preventDefault()
        }
        watch(
          () => this.show,
          (show, _, onCleanup) => {
            this.popupRef.value?.addEventListener('click', ignoreIfClosing, { capture: true })
            const end = show && announce(this)
            if (end) onCleanup(end)
          },
          { immediate: true, flush: 'post' },
        )
      },
    },
  ],
})
