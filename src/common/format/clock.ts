import { createSharedComposable, useTimestamp } from '@vueuse/core'
import dayjs from 'dayjs'
import { computed } from 'vue'
import { twoDigits } from './numbers'

/** 3725 → "01:02:05". Hours aren't folded into days: 100 hours read "100:00:00". */
export const formatClock = (seconds: number, separator = ':') =>
  [seconds / 3600, (seconds / 60) % 60, seconds % 60].map(twoDigits).join(separator)

/** Whole seconds until a Unix time, updated every second; negative once it has passed. */
export function useSecondsLeft(until: () => number) {
  const now = useTimestamp({ interval: 1000 })
  return computed(() => until() - Math.floor(now.value / 1000))
}

/** The phone's date, such as "2026-03-05". For texts that leave out today's date: a page can stay open for days. */
export const useToday = createSharedComposable(() => {
  const now = useTimestamp({ interval: 1000 })
  return computed(() => dayjs(now.value).format('YYYY-MM-DD'))
})
