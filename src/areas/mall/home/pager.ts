import { reactive, type ShallowRef } from 'vue'
import { onScroll } from '@/kit/pages'
import { zoomOf } from '@/kit/zoom'

type Part = Readonly<ShallowRef<HTMLElement | null>>

/**
 * Two stacked pages. The upper one is reached by pulling down from the very top of the lower one. It takes a long pull,
 * because people use a short one to check that they are at the top.
 */
export function usePager(upper: Part, lower: Part) {
  const pager = reactive({
    /** The upper page is fully shown. */
    up: false,
    /** The pages are being dragged or are animating. */
    moving: false,
    down: () => settle(false),
    touchstart,
    touchmove,
    touchend,
  })
  let scrolled = 0
  onScroll(top => (scrolled = top))

  /** The pages' offset from the position in which the lower one is shown. */
  let y = 0
  const moveTo = (to: number, duration = 0, easing = 'ease-out') => {
    y = to
    const moves = [upper.value!, lower.value!].map(part =>
      part.animate({ transform: `translateY(${to}px)` }, { duration, easing, fill: 'forwards' }),
    )
    return Promise.all(moves.map(move => move.finished))
  }
  async function settle(up: boolean) {
    pager.moving = true
    const height = upper.value!.offsetHeight
    if (up === pager.up) await moveTo(up ? height : 0, 250)
    else await moveTo(up ? height : 0, 1000, 'cubic-bezier(0.32, 0, 0.67, 0)')
    // Remove the transforms, so that the lower page lays out as an ordinary page.
    if (!up) for (const part of [upper.value!, lower.value!]) for (const move of part.getAnimations()) move.cancel()
    pager.up = up
    pager.moving = false
  }

  let [x0, y0, from] = [0, 0, 0]
  let canDrag = false
  function touchstart({ touches }: TouchEvent) {
    if (pager.moving) return
    canDrag = !!upper.value && touches.length === 1 && (pager.up || scrolled <= 0)
    ;[x0, y0, from] = [touches[0]!.clientX, touches[0]!.clientY, y]
  }
  function touchmove(event: TouchEvent) {
    if (!canDrag) return
    const x = event.touches[0]!.clientX - x0
    const pulled = event.touches[0]!.clientY - y0
    if (!pager.moving) {
      const away = pager.up ? -pulled : pulled
      if (!x && !pulled) return
      if (away <= Math.abs(x)) return void (canDrag = false)
      pager.moving = true
    }
    event.preventDefault()
    const resisted = (pulled / zoomOf(upper.value!)) * (pager.up ? 1 : 0.6)
    void moveTo(Math.min(Math.max(0, from + resisted), upper.value!.offsetHeight))
  }
  function touchend() {
    if (!canDrag || !pager.moving) return
    canDrag = false
    void settle(Math.abs(y - from) > 100 ? !pager.up : pager.up)
  }
  return pager
}
