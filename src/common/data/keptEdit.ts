import { computed, ref } from 'vue'
import { keptText } from './keptText'

/** Tells one text from another without a copy of it. */
const fingerprint = (text: string) =>
  Array.from(text).reduce((sum, letter) => (Math.imul(sum, 31) + letter.codePointAt(0)!) | 0, 0)

/**
 * The field for a text that the host already has. What the user makes of it outlasts the page and the app, until the
 * field holds the `original` again. Over another original it starts anew.
 */
export function keptEdit(subject: string, original: () => string | undefined) {
  const typed = keptText(() => {
    const text = original()
    return text === undefined ? undefined : `${subject} ${fingerprint(text)}`
  })
  const isEmptied = ref(false)
  return computed({
    get: () => typed.value || (isEmptied.value ? '' : (original() ?? '')),
    set(text) {
      isEmptied.value = !text && !!original()
      typed.value = text === original() ? '' : text
    },
  })
}
