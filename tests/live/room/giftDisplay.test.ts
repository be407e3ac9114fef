import { beforeEach, expect, onTestFinished, test, vi } from 'vitest'
import { effectScope, watch } from 'vue'
import { useGiftEffects, useGiftStreak } from '@/areas/live/room/giftDisplay'

const gift = (account: string, count: number, giftName = '送出玫瑰') =>
  ({ account, count, giftName, giftImage: '', nickname: '', avatar: '' }) as const

function inPage<T>(use: () => T) {
  const scope = effectScope()
  onTestFinished(() => scope.stop())
  return scope.run(use)!
}
beforeEach(() => void vi.useFakeTimers({ now: 0 }))

test("one sender's gifts add up to a streak, which ends before the next sender's begins", async () => {
  const { add, giftData, giftNum } = inPage(useGiftStreak)
  const shown: string[] = []
  watch([giftData, giftNum], ([data, count]) => shown.push(`${Date.now()} ${data ? `${data.account}x${count}` : '-'}`))
  for (const line of [gift('a', 1), gift('b', 2), gift('a', 1), gift('a', 5)]) add(line)
  await vi.advanceTimersByTimeAsync(20_000)
  expect(shown).toEqual(['2500 ax1', '3000 ax2', '3500 ax7', '6500 -', '9000 bx2', '12000 -'])
})

test('effects play one at a tick, and wait while the screen is clean', async () => {
  let isVisible = false
  const { add, picture, onBalloon } = inPage(() => useGiftEffects(() => isVisible))
  const played: string[] = []
  onBalloon(launcher => played.push(`${Date.now()} ${launcher}`))
  watch(picture, name => played.push(`${Date.now()} ${name ?? '-'}`))
  for (const name of ['送出气球', '送出玫瑰', '送出么么哒']) add(gift('a', 1, name))
  await vi.advanceTimersByTimeAsync(5000)
  isVisible = true
  await vi.advanceTimersByTimeAsync(20_000)
  expect(played.slice(1)).toEqual(['9300 0', '9300 1', '10000 1', '10000 2', '10300 2', '13500 kissPop', '17500 -'])
  expect(played[0]).toMatch(/^900\d 0$/)
})
