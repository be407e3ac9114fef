import { expect, vi } from 'vitest'
import { settle } from '../../support/app'
import { owned } from '../../support/balances'

/** Call it before a draw. Time then runs as usual, and `skip` jumps ahead. */
export const controlTime = () => void vi.useFakeTimers({ shouldAdvanceTime: true })
export async function skip(ms: number) {
  await settle()
  await vi.advanceTimersByTimeAsync(ms)
}

export const pointsOf = (id: number) => owned(id, 'points')

/** The name in the sector under the pointer, worked out from the drawn angles. Undefined on a line between two. */
export function pointedAt() {
  const angleOf = (text: string | null) => Number(/rotate\((-?[\d.]+)/.exec(text ?? '')?.[1] ?? 0)
  const turnOf = (part: string) => angleOf(document.querySelector(part)!.getAttribute('style'))
  const angle = (turnOf('.wheel-pointer') - turnOf('.wheel-disc')) % 360
  const sectors = [...document.querySelectorAll('.wheel-disc g')]
  expect(sectors).not.toHaveLength(0)
  const isUnder = (sector: Element) =>
    Math.abs(angleOf(sector.getAttribute('transform')) - angle) < 180 / sectors.length
  return sectors.find(isUnder)?.textContent.trim()
}
