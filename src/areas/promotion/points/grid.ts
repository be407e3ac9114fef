/*
 * Runs a lottery on a grid whose prizes are circled by a mark. A tap starts the draw: the mark
 * spins while the host is asked, slows down to the cell of the prize that the reply names, and
 * then the result and the new balance are shown. `useMark` moves the mark and knows nothing of
 * prizes; `useGridLottery` translates a prize's key into the cell index that it stops on.
 */
import { computed, ref, shallowRef } from 'vue'
import { useIntervalFn } from '@vueuse/core'
import { useWait } from '@/common/app/timers'
import { useRecord } from '@/common/data/record'
import { request } from '@/config/request'
import { toast } from '@/kit/dialogs'
import { recordWith } from '@/kit/shape'
import { useDraw } from '../draw/draw'
import type { GridPrize } from './api'
import { cellCount, nextCell, slowdownWaits, spinInterval } from './gridSteps'

/** The mark that circles the grid. */
function useMark() {
  const wait = useWait()
  const current = ref<number>()
  const step = () => void (current.value = nextCell(current.value ?? 0))
  const spinner = useIntervalFn(step, spinInterval, { immediate: false })
  let minimumSpin: Promise<void> | undefined

  function spin() {
    // A whole number from 0 to 1500 ms: a random 0.5 gives 750. `stopOn` awaits it, so a quick
    // reply doesn't end the spin at once.
    minimumSpin = wait(Math.floor(Math.random() * 1501))
    spinner.resume()
  }
  function clear() {
    spinner.pause()
    current.value = undefined
  }
  /** Without a target the mark goes out at the end, so that it stands on no other prize. */
  async function stopOn(target: number | undefined) {
    await minimumSpin
    // The interval must stop before the slow steps are counted from `current`; a further tick
    // would carry the mark past its target.
    spinner.pause()
    for (const ms of slowdownWaits(current.value ?? 0, target)) {
      await wait(ms)
      step()
    }
    if (target === undefined) clear()
  }
  return { current, spin, stopOn, clear }
}

export function useGridLottery() {
  const wait = useWait()
  const lottery = useRecord(() => request('user_draw/drawAward'), { once: true, shape: recordWith() })
  // `Object.entries` takes both forms of the config and gives keys as strings: an array yields
  // "0", "1" and so on. Entries beyond `cellCount` are dropped.
  const cells = computed(() =>
    Object.entries(lottery.data?.draw_award_config ?? [])
      .slice(0, cellCount)
      .map(([key, award]) => ({ ...award, key })),
  )
  const money = computed(() => Number(lottery.data?.money_integral) || 0)
  const mark = useMark()
  const prize = shallowRef<GridPrize>()
  const showsResult = ref(false)

  const { start, isBusy } = useDraw({
    record: lottery,
    ask() {
      mark.spin()
      return request('user_draw/startDraw', {}, { movesMoney: true })
    },
    move({ key }) {
      // Compared as text, since the reply's key may be a number: 3 finds the cell with the key
      // "3". A key that no cell has gives -1, which is passed on as no target.
      const index = cells.value.findIndex(cell => cell.key === String(key))
      return mark.stopOn(index < 0 ? undefined : index)
    },
    async show(won) {
      // Takes the balance from the draw's own reply, so `money` and `canDraw` are up to date
      // without another load.
      lottery.data = { ...lottery.data!, money_integral: won.money_integral }
      await wait(500)
      prize.value = won
      showsResult.value = true
      mark.clear()
    },
    onRefused: msg => toast(msg, { ms: 1500 }),
    halt: mark.clear,
  })
  // A balance that is missing or isn't a number counts as 0 and prevents a draw.
  const canDraw = computed(() => !isBusy.value && money.value > 0)

  function clickLucks() {
    showsResult.value = false
    if (canDraw.value) void start()
  }
  return { lottery, cells, money, current: mark.current, prize, showsResult, canDraw, clickLucks }
}
