import { reactive, type ShallowRef } from 'vue'
import { app } from '@/common/app'
import { onScroll } from '@/kit/pages'

type Part = Readonly<ShallowRef<HTMLElement | null>>

/**
 * Two pages, one above the other. Only a finger that pulls down from the very top of the lower one reaches the upper
 * one: it takes a long pull, since a short one is how people make sure that they are at the top.
 */
export function usePager(upper: Part, lower: Part) {
  const pager = reactive({
    /** The upper page has come to rest. */
    up: false,
    /** A finger or its end moves the pages. */
    moving: false,
    down: () => settle(false),
    touchstart,
    touchmove,
    touchend,
  })
  let scrolled = 0
  onScroll(top => (scrolled = top))

  /** How far both stand below their place when the lower one is seen. */
  let y = 0
  const place = (to: number, duration = 0, easing = 'ease-out') => {
    y = to
    const moves = [upper.value!, lower.value!].map(part =>
      part.animate({ transform: `translateY(${to}px)` }, { duration, easing, fill: 'forwards' }),
    )
    return Promise.all(moves.map(move => move.finished))
  }
  async function settle(up: boolean) {
    pager.moving = true
    const height = upper.value!.offsetHeight
    if (up === pager.up) await place(up ? height : 0, 250)
    else await place(up ? height : 0, 1000, 'cubic-bezier(0.32, 0, 0.67, 0)')
    // At rest the lower page is as if there were no other.
    if (!up) for (const part of [upper.value!, lower.value!]) for (const move of part.getAnimations()) move.cancel()
    pager.up = up
    pager.moving = false
  }

  let [x0, y0, from] = [0, 0, 0]
  let may = false
  function touchstart({ touches }: TouchEvent) {
    if (pager.moving) return
    may = !!upper.value && touches.length === 1 && (pager.up || scrolled <= 0)
    ;[x0, y0, from] = [touches[0]!.clientX, touches[0]!.clientY, y]
  }
  function touchmove(event: TouchEvent) {
    if (!may) return
    const x = event.touches[0]!.clientX - x0
    const pulled = event.touches[0]!.clientY - y0
    if (!pager.moving) {
      const away = pager.up ? -pulled : pulled
      if (!x && !pulled) return
      if (away <= Math.abs(x)) return void (may = false)
      pager.moving = true
    }
    event.preventDefault()
    const resisted = (pulled / app.fontPercent) * (pager.up ? 100 : 60)
    void place(Math.min(Math.max(0, from + resisted), upper.value!.offsetHeight))
  }
  function touchend() {
    if (!may || !pager.moving) return
    may = false
    void settle(Math.abs(y - from) > 100 ? !pager.up : pager.up)
  }
  return pager
}
