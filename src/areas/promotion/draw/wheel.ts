import { reactive, ref } from 'vue'
import { useWait } from '@/common/app/timers'

export interface Sector {
  id: string | number
  name: string
  image: string
}

/** Whole turns added by each draw. */
const runNum = 6

/** Sectors run clockwise from the top. */
export const sectorCentre = (index: number, count: number) => ((index + 0.5) * 360) / count

/**
 * The pointer's total turn after a draw that starts at `runDeg`. It ends on the first sector with the prize's id. For a
 * prize that is on no sector it ends on the line between two, so that it points at no other prize.
 */
export function nextAngle(runDeg: number, sectors: Pick<Sector, 'id'>[], prize: Sector['id']) {
  const index = sectors.findIndex(({ id }) => String(id) === String(prize))
  const wholeTurns = runDeg + (360 - (runDeg % 360)) + 360 * runNum
  return wholeTurns + (index < 0 ? 0 : sectorCentre(index, sectors.length))
}

/** The turn of a `<PrizeWheel>`, which takes `duration` ms. */
export function useWheel(duration: number) {
  const wait = useWait()
  const runDeg = ref(0)
  function turnTo(sectors: Sector[], prize: Sector['id']) {
    runDeg.value = nextAngle(runDeg.value, sectors, prize)
    return wait(duration)
  }
  return reactive({ runDeg, duration, turnTo })
}
