import { computed, ref, toValue, type MaybeRefOrGetter } from 'vue'
import { isText, recordWith } from '@/kit/shape'
import { storage } from '@/kit/storage'

declare module '@/kit/storage' {
  interface Stored {
    /** Comments, moments and stories that were typed and not sent, by their subject. */
    keptTexts: Record<string, string>
  }
}

const changes = ref(0)
const readTexts = () => storage.get('keptTexts', recordWith()) ?? {}

/**
 * What is typed into the field of a comment, a moment or a story. Each subject, such as "moment 12", has a text of its
 * own, which outlasts the field, its page and the app until the field is emptied.
 */
export const keptText = (subject: MaybeRefOrGetter<string>) =>
  computed({
    get() {
      void changes.value
      const text = readTexts()[toValue(subject)]
      return isText(text) ? text! : ''
    },
    set(text) {
      const { [toValue(subject)]: _, ...others } = readTexts()
      storage.set('keptTexts', text ? { ...others, [toValue(subject)]: text } : others)
      changes.value++
    },
  })
