import { ref } from 'vue'
import { useIntervalFn } from '@vueuse/core'
import { useDelay } from '@/common/app/timers'
import { storage } from '@/kit/storage'
import type { PayFlag } from './kinds'

const pollInterval = 2000
const patience = 10_000

/** Waits for a payment's flag to turn 1. It goes on waiting when the confirmation is overdue. */
export function useConfirmation(flag: PayFlag, on: { confirmed: () => unknown; overdue: () => unknown }) {
  const state = ref<'waiting' | 'overdue' | 'confirmed'>('waiting')

  function poll() {
    if (state.value === 'confirmed' || Number(storage.get(flag)) !== 1) return
    state.value = 'confirmed'
    pause()
    on.confirmed()
  }
  const { pause } = useIntervalFn(poll, pollInterval)

  useDelay()(patience, () => {
    poll() // the poll that is due at the same moment may run after this timer
    if (state.value !== 'waiting') return
    state.value = 'overdue'
    on.overdue()
  })
  return { state, stop: pause }
}
