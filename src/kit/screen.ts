import { ref } from 'vue'
import { isNumber } from './shape'
import { storage } from './storage'

/** 100 to 130: every page zooms by it. */
export const fontPercent = ref(Math.min(130, Math.max(100, storage.get('fontPercent', isNumber) ?? 100)))
