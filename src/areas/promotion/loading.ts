import { refDebounced } from '@vueuse/core'
import { computed } from 'vue'

/** Whether `<Loading>` covers a programme's home: until a second after its record has come, or until that fails. */
export function useLoadingCover(record: { data: unknown; failed: boolean }) {
  const isLoaded = refDebounced(
    computed(() => record.data !== undefined),
    1000,
  )
  return computed(() => !isLoaded.value && !record.failed)
}
