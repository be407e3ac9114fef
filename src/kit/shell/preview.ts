import type { PreviewChoice } from '../device'
import { openDarkOverlay } from '../overlay'
import PictureViewer from './PictureViewer.vue'

const menuRules = document.head.appendChild(document.createElement('style'))

/** A browser has no menu for a picture that the finger can't hit. The viewer's gestures work on the box around it. */
function turnOffBrowserMenus(menus: (string[] | null)[]) {
  const slides = menus.flatMap((menu, index) => (menu ? `:nth-child(${index + 1})` : []))
  menuRules.textContent = `.van-image-preview__swipe-item:is(${slides.join()}) img { pointer-events: none; -webkit-touch-callout: none }`
}

/** Settles at once if no picture has a menu. */
export async function preview(images: string[], at: number, menus: (string[] | null)[]) {
  turnOffBrowserMenus(menus)
  const choice = openDarkOverlay<PreviewChoice>(PictureViewer, { images, at, menus })
  return menus.some(Boolean) ? choice : undefined
}
