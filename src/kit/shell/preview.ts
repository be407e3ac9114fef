import { showImagePreview, type ImagePreviewOptions } from 'vant/es/image-preview'
import 'vant/es/image-preview/style'
import type { PreviewChoice } from '../device'
import { actionSheet } from '../dialogs'
import { hasDarkOverlay } from '../statusBar'

const menuRules = document.head.appendChild(document.createElement('style'))

/** A browser has no menu for a picture that the finger can't hit. The viewer's gestures work on the box around it. */
function turnOffBrowserMenus(menus: (string[] | null)[]) {
  const slides = menus.flatMap((menu, index) => (menu ? `:nth-child(${index + 1})` : []))
  menuRules.textContent = `.van-image-preview__swipe-item:is(${slides.join()}) img { pointer-events: none; -webkit-touch-callout: none }`
}

export const preview = (images: string[], startPosition: number, menus: (string[] | null)[]) =>
  new Promise<PreviewChoice | undefined>(settle => {
    turnOffBrowserMenus(menus)
    async function onLongPress({ index }: { index: number }) {
      const menu = menus[index]
      const entry = menu ? await actionSheet(menu) : undefined
      if (entry === undefined) return
      settle({ entry, at: index })
      ;(viewer as unknown as { close(): void }).close()
    }
    function onClose() {
      hasDarkOverlay.value = false
      settle(undefined)
    }
    hasDarkOverlay.value = true
    const options: ImagePreviewOptions = { images, startPosition, teleport: '#app', closeable: true }
    // Vant hands every option to its component, and keeps it for the next call unless that replaces it.
    const listeners = { onLongPress, onClose }
    const viewer = showImagePreview({ ...options, ...listeners, overlayStyle: { background: '#000' } })
    if (!menus.some(Boolean)) settle(undefined)
  })
