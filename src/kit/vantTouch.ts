import { useTouch as useVantTouch } from 'vant/es/composables/use-touch'
import { zoomOf } from './zoom'

/**
 * Stands in for Vant's own `useTouch` (build/vantTouch.ts), which moves wheels and swipes by the finger's way on the
 * screen: in a zoomed page they would run ahead of it.
 */
export function useTouch(): ReturnType<typeof useVantTouch> {
  const touch = useVantTouch()
  let zoom = 1
  const inOwnPx = ({ touches: [{ clientX, clientY }] }: any) =>
    ({ touches: [{ clientX: clientX / zoom, clientY: clientY / zoom }] }) as any
  return {
    ...touch,
    start(event) {
      zoom = zoomOf(event.target as Element)
      touch.start(inOwnPx(event))
    },
    move: event => touch.move(inOwnPx(event)),
  }
}
