import { nextTick } from 'vue'
import { motion } from './pages'

/** In ms. Leaving is quicker: the user already knows the page that comes back. */
const durations = { in: 220, out: 180 }
const slides = new WeakMap<Element, Animation>()
let latest: Promise<void> | undefined

/** Settles when no page is sliding. What is heavy to draw waits for it, so that the slide stays smooth. */
export async function slideEnd() {
  await nextTick() // called from a page's setup, its slide hasn't begun yet
  await latest
}

const isStill = () =>
  motion.value === 'none' || document.hidden || matchMedia('(prefers-reduced-motion: reduce)').matches

/** `from` and `to` say how far the page stands to the right, or below: 0 is in its place, 1 is out of sight. */
function slide(page: Element, from: number, to: number, done: () => void) {
  if (isStill()) return done()
  page.classList.add('sliding')
  const translate = page.classList.contains('rises') ? 'translateY' : 'translateX'
  // A CSS transition would lay the page out twice and wait two frames before it moves.
  const animation = page.animate(
    { transform: [from, to].map(part => `${translate}(${part * 100}%)`) },
    {
      duration: to ? durations.out : durations.in,
      easing: 'cubic-bezier(0.2, 0.8, 0.2, 1)',
      fill: to ? 'forwards' : 'none',
    },
  )
  slides.set(page, animation)
  const end = () => {
    if (slides.get(page) !== animation) return // it has turned round
    slides.delete(page)
    page.classList.remove('sliding')
    done()
  }
  latest = animation.finished.then(end, end)
}

export const slideIn = (page: Element, done: () => void) => slide(page, 1, 0, done)

/** A page that is still sliding in turns round where it is. */
export function slideOut(page: Element, done: () => void) {
  const incoming = slides.get(page)
  const progress = incoming?.effect!.getComputedTiming().progress ?? 1
  incoming?.cancel()
  slide(page, 1 - progress, 1, done)
}
