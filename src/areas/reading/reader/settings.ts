/*
 * Keeps the reader's font size and day or night theme in refs that start from storage. Each change
 * that is accepted goes to the ref and to storage together, and the colours follow the theme.
 */
import { computed, reactive, ref } from 'vue'
import { storage } from '@/kit/storage'

declare module '@/kit/storage' {
  interface Stored {
    bookFontSize: number
    /** The reader's theme: day or night. */
    bookBgcTag: 'white' | 'black'
  }
}

/**
 * Bounds both the stored size and each step: at 25 a step up gives 26, so neither the ref nor
 * storage changes.
 */
const isFontSize = (size: unknown) => typeof size === 'number' && Number.isInteger(size) && size >= 12 && size <= 25

const themes = {
  day: { '--page': '#F9E7C3', '--text': '#333', '--brown': '#8c591f' },
  night: { '--page': '#4a4a49', '--text': '#F9E7C3', '--brown': '#dcb27a' },
}

export type ReaderSettings = ReturnType<typeof useReaderSettings>

/** The font size and the theme, which the phone remembers for all books. */
export function useReaderSettings() {
  const fontSize = ref(storage.get('bookFontSize', isFontSize) ?? 19)
  // Day unless "black" is stored, so also on first use.
  const isNight = ref(storage.get('bookBgcTag') === 'black')

  function fontSizeSet(step: 1 | -1) {
    if (isFontSize(fontSize.value + step)) storage.set('bookFontSize', (fontSize.value += step))
  }
  function bgcToggle() {
    isNight.value = !isNight.value
    storage.set('bookBgcTag', isNight.value ? 'black' : 'white')
  }
  const colors = computed(() => themes[isNight.value ? 'night' : 'day'])
  return reactive({ fontSize, isNight, colors, fontSizeSet, bgcToggle })
}
