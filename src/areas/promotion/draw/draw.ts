import type { Rereadable } from '@/common/data/reread'
import { useSubmit } from '@/common/data/submit'
import { Unanswered } from '@/config/request'

/** What differs between the draws. The host picks the prize; the app only moves to it. */
interface DrawKind<Prize> {
  /** Holds the tries, the points or the prizes. It is read again after a draw that got no reply. */
  record: Rereadable
  ask: () => Promise<{ code: number; msg: string; data: Prize | null }>
  /** Moves to the prize. A timer must settle it: a covered page may never get the animation's events. */
  move: (prize: Prize) => Promise<unknown>
  show: (prize: Prize) => unknown
  onRefused: (msg: string) => unknown
  /** Ends a movement that began with the tap. It runs whenever no prize came. */
  halt?: () => void
}

/** A draw is asked for, moves and is shown, and however that ends, it is at rest again. One runs at a time. */
export function useDraw<Prize>({ record, ask, move, show, onRefused, halt }: DrawKind<Prize>) {
  async function askForPrize() {
    let prize: Prize | null = null
    try {
      const { code, msg, data } = await ask()
      if (code !== 200) return { refusal: msg }
      prize = data
      if (!prize) throw new Unanswered('failed') // drawn, but the prize isn't named
      return { prize }
    } finally {
      if (!prize) halt?.()
    }
  }

  const { submit: start, busy } = useSubmit(
    async () => {
      const { prize, refusal } = await askForPrize()
      if (!prize) return void (await onRefused(refusal ?? ''))
      await move(prize)
      await show(prize)
    },
    { reread: record },
  )
  return { start, isBusy: busy }
}
