import { ref } from 'vue'
import { storage } from './storage'

/** 100 to 130: every page zooms by it. */
export const fontPercent = ref(storage.get('fontPercent') ?? 100)
