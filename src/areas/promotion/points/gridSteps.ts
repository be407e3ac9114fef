export const cellCount = 8
/** Between two steps of the mark while the host draws, in ms. */
export const spinInterval = 100

export const nextCell = (cell: number) => (cell + 1) % cellCount

/**
 * The waits before each step of the slowdown, in ms: one round, and then on to `target`, nine to sixteen steps in all.
 * Without a target it is the shortest slowdown.
 */
export function slowdownWaits(from: number, target?: number) {
  const rest = target === undefined ? 0 : (target - nextCell(from) + cellCount) % cellCount
  return Array.from({ length: cellCount + 1 + rest }, (_, step) => spinInterval + 25 * step)
}
