import { ref, type Ref } from 'vue'
import { useDelay } from '@/common/app/timers'
import { swipeThreshold, useDrag, type Gesture, type Travel } from './drag'
import type { VideoList } from './list'

/** In px: how far the last video is lifted to show the list's foot. */
export const footHeight = 50
/** In px: from here on a drag has a direction. */
const directionThreshold = 5
const easeOutExpo = 'cubic-bezier(0.16, 1, 0.3, 1)'
/** In ms. After half of it the page has all but arrived, and the next drag may take over. */
const snapTime = 300
const ignored: Gesture = { move() {}, end() {} }

interface PagerOptions {
  area: Readonly<Ref<HTMLElement | null>>
  /** Holds the lists side by side, one column for each. */
  track: Readonly<Ref<HTMLElement | null>>
  lists: VideoList[]
  /** The position of the list that is shown. */
  shown: Ref<number>
  /** A swipe has chosen the video to play. */
  onSwipe: () => void
}

/**
 * The gestures of `<VideoPager>`. Rows and lists are laid out around the current one, so all offsets are relative to
 * it. A drag writes the transform directly and the browser runs the snap: nothing is rendered per frame.
 */
export function usePager({ area, track, lists, shown, onSwipe }: PagerOptions) {
  const delay = useDelay()
  /** How far the first row is being pulled down, in px. */
  const pulled = ref(0)
  const isRefresh = ref(false)
  /** Where each list rests: 0, or lifted by its foot. */
  const restOffsets = lists.map(() => 0)
  /** The running snaps, with the times at which they began. */
  const snaps = new Map<Animation, number>()

  const translation = (axis: 'X' | 'Y', offset: number) => `translate${axis}(${offset}px)`
  async function snap(element: HTMLElement, axis: 'X' | 'Y', from: number, to: number) {
    const transform = [from, to].map(offset => translation(axis, offset))
    element.style.transform = transform[1]!
    const running = element.animate({ transform }, { duration: snapTime, easing: easeOutExpo })
    snaps.set(running, performance.now())
    await Promise.allSettled([running.finished])
    snaps.delete(running)
  }

  async function refresh(list: VideoList) {
    isRefresh.value = true
    if (await list.reload()) isRefresh.value = false
    else delay(1000, () => (isRefresh.value = false))
  }

  function verticalDrag(at: number): Gesture {
    const list = lists[at]!
    const column = track.value!.children[at] as HTMLElement
    const rest = restOffsets[at]!
    const pullOf = (y: number) => (list.index === 0 ? Math.max(0, rest + y) : 0)
    const offsetOf = (y: number) => rest + y - pullOf(y)
    const settle = (from: number, to: number) => void snap(column, 'Y', from, (restOffsets[at] = to))

    return {
      move({ y }) {
        pulled.value = pullOf(y)
        column.style.transform = translation('Y', offsetOf(y))
      },
      end({ y }) {
        pulled.value = 0
        if (Math.abs(y) <= swipeThreshold) return settle(offsetOf(y), rest)
        if (pullOf(y)) {
          settle(0, 0)
          return void refresh(list)
        }
        if (!list.rows.length) return settle(offsetOf(y), 0)
        const step = y < 0 ? 1 : -1
        const hasRow = !!list.rows[list.index + step]
        if (hasRow) settle(offsetOf(y) + step * column.offsetHeight, 0)
        else settle(offsetOf(y), step > 0 ? -footHeight : 0)
        // At once rather than after the snap, so that the video is already running as it arrives.
        void list.moveTo(list.index + (hasRow ? step : 0))
        onSwipe()
      },
    }
  }

  /** Shows a list, which slides into place from the offset `from`. */
  async function showList(at: number, from: number) {
    shown.value = at
    await snap(track.value!, 'X', from, 0)
    onSwipe()
  }

  /** `step` is -1 towards the list on the left, 1 towards that on the right. */
  function horizontalDrag(step: number): Gesture {
    const offsetOf = (x: number) => (x * step < 0 ? x : 0)
    return {
      move: ({ x }) => (track.value!.style.transform = translation('X', offsetOf(x))),
      end({ x }) {
        const offset = offsetOf(x)
        if (Math.abs(offset) <= swipeThreshold) void snap(track.value!, 'X', offset, 0)
        else void showList(shown.value + step, offset + step * track.value!.offsetWidth)
      },
    }
  }

  function recognise({ x, y }: Travel, origin: Element) {
    const step = -Math.sign(x)
    const isVertical = Math.abs(y) > directionThreshold
    if (!isVertical && Math.abs(x) <= directionThreshold) return undefined
    if (isRefresh.value) return ignored
    if ([...snaps.values()].some(began => performance.now() - began < snapTime / 2)) return undefined
    for (const snap of snaps.keys()) snap.finish()
    if (isVertical) return verticalDrag(shown.value)
    if (origin.closest('.van-swipe')) return ignored // the goods carousel takes it
    return lists[shown.value + step] && horizontalDrag(step)
  }
  useDrag(area, recognise)

  return { pulled, isRefresh, showList }
}
