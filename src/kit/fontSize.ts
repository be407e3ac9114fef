import { computed, ref } from 'vue'
import { isNumber } from './shape'
import { storage } from './storage'

/** The zoom of every page and dialog, from 100 to 130. */
export const fontPercent = ref(Math.min(130, Math.max(100, storage.get('fontPercent', isNumber) ?? 100)))

/** The style of what follows the font size. */
export const fontZoom = computed(() => {
  const zoom = fontPercent.value / 100
  return zoom === 1 ? undefined : { zoom, '--zoom': zoom, '--unzoom': 1 / zoom }
})
