import { reactive, ref } from 'vue'
import { isText, listOf } from '@/kit/shape'
import { storage, type Stored } from '@/kit/storage'

export type HistoryKey = { [K in keyof Stored]: string[] extends Stored[K] ? K : never }[keyof Stored]

/** The words that were searched for, the newest first and each once. */
export function useSearchHistory(key: HistoryKey) {
  const read = (): string[] => storage.get(key, listOf(isText)) ?? []
  const words = ref(read())
  const write = (list: string[]) => storage.set(key, (words.value = list))
  return reactive({
    words,
    /** Starts from what is stored, since another page may have added words. */
    add: (word: string) => write([word, ...read().filter(other => other !== word)]),
    clear: () => write([]),
    refresh: () => void (words.value = read()),
  })
}
