import { ref } from 'vue'
import { isNumber } from './shape'
import { storage } from './storage'

/** The zoom of every page, from 100 to 130. */
export const fontPercent = ref(Math.min(130, Math.max(100, storage.get('fontPercent', isNumber) ?? 100)))
