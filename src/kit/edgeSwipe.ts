/*
 * Lets a finger that starts at the app's left edge drag the top two pages of the stack. The touch
 * start picks the pages, each move drops the gesture or draws it, and the end completes or reverts
 * the slide. While `pages` is empty, moves are ignored.
 */
import { closeTopLayer } from './layers'
import { pressBack, stack, swipe, topPage } from './pages'

/** Swiping from the left edge closes a panel, or else pulls the page away and goes back. */
export function edgeSwipe(signal: AbortSignal) {
  let pages: HTMLElement[] = []
  let [x0, y0, t0, x, width] = [0, 0, 0, 0, 0]
  let moving = false
  // The lower page trails at 30%: with a width of 400, `to` = 100 puts it at -90 px, and 400 at 0.
  const place = (to: number, ms = 0) =>
    [(to - width) * 0.3, to].map((left, i) =>
      pages[i]!.animate({ transform: `translateX(${left}px)` }, { duration: ms, easing: 'ease-out', fill: 'forwards' }),
    )

  addEventListener(
    'touchstart',
    ({ touches, target }) => {
      const { clientX, clientY } = touches[0]!
      const left = document.querySelector('#app')?.getBoundingClientRect().left ?? 0
      moving = false
      const canSwipe =
        clientX - left < 24 &&
        touches.length === 1 &&
        stack.length > 1 &&
        !topPage.value!.window.noSwipe &&
        !!(target as Element).closest('.page') &&
        !(target as Element).closest('.van-popup, .van-overlay, .over')
      pages = canSwipe
        ? stack.slice(-2).map(page => document.querySelector<HTMLElement>(`[data-page="${page.id}"]`)!)
        : []
      ;[x0, y0, t0, x] = [clientX, clientY, performance.now(), 0]
    },
    { passive: true, signal },
  )
  addEventListener(
    'touchmove',
    event => {
      if (!pages.length) return
      const { clientX, clientY } = event.touches[0]!
      if (!moving && Math.abs(clientY - y0) > Math.abs(clientX - x0)) return void (pages = [])
      // A layer that closes uses up the whole touch, so the page stays.
      if (!moving && closeTopLayer(topPage.value!.id)) return void (pages = [])
      moving = true
      width = pages[1]!.offsetWidth
      event.preventDefault()
      pages[0]!.classList.add('peek')
      place((x = Math.max(0, clientX - x0)))
    },
    { passive: false, signal },
  )
  const end = async () => {
    if (!moving) return
    moving = false
    // A new touch may replace `pages` during the waits below.
    const moved = pages
    // Past half the width, or fast enough on average: 60 px in 100 ms is 0.6.
    const away = x > width / 2 || x / (performance.now() - t0) > 0.5
    await Promise.all(place(away ? width : 0, 200).map(animation => animation.finished))
    if (away) {
      swipe.drawn = true
      await pressBack() // if an `onBack` hook keeps the page, it slides back in
      swipe.drawn = false
    }
    moved[0]!.classList.remove('peek')
    // `fill: 'forwards'` would otherwise keep the pages at their last offsets.
    for (const page of moved) for (const animation of page.getAnimations()) animation.cancel()
  }
  addEventListener('touchend', end, { signal })
  addEventListener('touchcancel', end, { signal })
}
