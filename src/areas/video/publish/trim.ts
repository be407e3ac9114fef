/** In seconds. */
export type Range = [start: number, end: number]

const shortestClip = 1
const isSameTime = (one: number, other: number) => Math.abs(one - other) < 0.005

/**
 * The range after one handle has moved, and where that handle stands; undefined if none has. A handle stops
 * `shortestClip` before the other. The slider sorts `handles`, so one that has passed the other comes in its place.
 */
export function moveHandle([start, end]: Range, [left, right]: Range, duration: number) {
  if (isSameTime(left, start) && isSameTime(right, end)) return undefined
  if (isSameTime(left, start) || isSameTime(right, start)) {
    const seconds = Math.min(duration, Math.max(right, start + shortestClip))
    return { range: [start, seconds] satisfies Range, seconds }
  }
  const seconds = Math.max(0, Math.min(left, end - shortestClip))
  return { range: [seconds, end] satisfies Range, seconds }
}
